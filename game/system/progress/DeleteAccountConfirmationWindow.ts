import { vandrel } from '../../vandrel';
import { countFullDays, createButton, createCancel, DeletionStep, type Page } from './DeletionStep';

export class DeleteAccountConfirmationWindow extends DeletionStep {
  protected describe(): Page {
    return {
      title: 'DeleteAccountConfirmationWindow.title',
      texts: [
        'DeleteAccountConfirmationWindow.text1',
        'DeleteAccountConfirmationWindow.text2',
        'DeleteAccountConfirmationWindow.text3',
      ],
      days: countFullDays(),
      buttons: [
        createButton('Delete', 'button_red', () => vandrel.userDelete.startDeletion()),
        createCancel(() => this.close()),
      ],
    };
  }
}
