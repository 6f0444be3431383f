import { createExit, DeletionStep, type Page } from './DeletionStep';

/** All is erased: the player can only leave. */
export class DeleteAccountRestartWindow extends DeletionStep {
  protected describe(): Page {
    return {
      title: 'DeleteAccountRestartWindow.title',
      texts: ['DeleteAccountRestartWindow.text1'],
      buttons: [createExit()],
      closeButton: false,
    };
  }
}
