import { vandrel } from '../../vandrel';
import { countFullDays, createButton, createCancel, DeletionStep, type Page } from './DeletionStep';

const DOUBLE_TAP_MS = 700;

/** "Delete" does not stand where "Continue" was, and a double tap on that one ends before this window listens. */
export class DeleteAccountConfirmationWindow extends DeletionStep {
  private isReady = false;

  override onWindowLoaded(): void {
    super.onWindowLoaded();
    vandrel.timeouts.setTimeout(() => {
      this.isReady = true;
    }, DOUBLE_TAP_MS);
  }

  protected describe(): Page {
    const whenReady = (act: () => void) => () => {
      if (this.isReady) act();
    };
    return {
      title: 'DeleteAccountConfirmationWindow.title',
      texts: [
        'DeleteAccountConfirmationWindow.text1',
        'DeleteAccountConfirmationWindow.text2',
        'DeleteAccountConfirmationWindow.text3',
      ],
      days: countFullDays(),
      buttons: [
        createCancel(whenReady(() => this.close())),
        createButton(
          'Delete',
          'button_red',
          whenReady(() => vandrel.userDelete.startDeletion()),
        ),
      ],
    };
  }
}
