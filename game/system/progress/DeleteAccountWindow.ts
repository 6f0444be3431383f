import { vandrel } from '../../vandrel';
import { DeleteAccountConfirmationWindow } from './DeleteAccountConfirmationWindow';
import { countFullDays, createButton, createCancel, DeletionStep, type Page } from './DeletionStep';

export class DeleteAccountWindow extends DeletionStep {
  protected describe(): Page {
    const confirm = () => {
      this.close();
      vandrel.focusManager.showWindow(
        { focus: 'DeleteAccountConfirmationWindow', stack: true },
        () => new DeleteAccountConfirmationWindow(),
      );
    };
    return {
      title: 'DeleteAccountWindow.title',
      texts: ['DeleteAccountWindow.text1', 'DeleteAccountWindow.text2', 'DeleteAccountWindow.text3'],
      days: countFullDays(),
      buttons: [createButton('Continue', 'button_red', confirm), createCancel(() => this.close())],
    };
  }
}
