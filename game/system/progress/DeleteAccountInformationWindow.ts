import { vandrel } from '../../vandrel';
import { createCancel, createExit, DAY, DeletionStep, type Page } from './DeletionStep';

/** Stands in the place of the first scene for as long as a deletion is planned. */
export class DeleteAccountInformationWindow extends DeletionStep {
  protected describe(): Page {
    const { userDelete } = vandrel;
    const cancel = () => {
      this.close();
      userDelete.cancelDeletion();
    };
    return {
      title: 'DeleteAccountInformationWindow.title',
      texts: [
        'DeleteAccountInformationWindow.time',
        'DeleteAccountInformationWindow.text1',
        'DeleteAccountInformationWindow.text2',
      ],
      days: Math.floor((userDelete.getTimeLeft() - 1000) / DAY) + 1,
      buttons: [createCancel(cancel), createExit()],
      closeButton: false,
    };
  }
}
