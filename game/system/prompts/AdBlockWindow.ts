/*
 * Reminds players whose browser blocks ads, with a pause of three days between showings and only
 * while `classify` puts their payments in `BRACKET_NONE`. The placement's filter tests these two
 * conditions; its action then asks `connector.ads`, whose answer comes through a callback, and
 * requests the window if a blocker was found. The constructor saves the time that the filter reads
 * at a later trigger, so the pause runs from the showing.
 */
import { Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { hasPassed } from '../../core/intervals';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { shape } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import { TYPES } from '../../player/store/storageKeys';
import { column, createParagraph } from '../../scenes/windows/parts';
import { VandrelWindow } from '../../scenes/windows/VandrelWindow';
import type { Persons } from '../../scenes/windows/WindowPersons';
import { PaymentsHistory } from '../../shop/purchases/PaymentsHistory';
import { forMode } from '../../ui/layout/forMode';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';

const STYLE = defineStyles('AdBlockWindow', {
  margin: 40,
  text: { width: [520, 600, 600], height: 220 },
  button: { width: 340, height: 100 },
});

const PAUSE = '3 days';

/** Asks a player whose browser blocks ads to let them through. */
export class AdBlockWindow extends VandrelWindow<[]> {
  static CanBeShown(): boolean {
    const { dataLoader, paymentsHistory } = vandrel;
    // Compared with the current time: shown on day 0, the window is refused at day 2.9 and allowed
    // again at day 3.1.
    const lastShown = dataLoader.read(TYPES.AD_BLOCK_WINDOW_LAST_SHOWN, shape.amount(0));
    return hasPassed(PAUSE, lastShown) && paymentsHistory.classify() === PaymentsHistory.BRACKET_NONE;
  }

  constructor() {
    super();
    // Saved on building, so the pause starts even if the app is left with the window still open.
    vandrel.dataLoader.save(TYPES.AD_BLOCK_WINDOW_LAST_SHOWN, Date.now());
    vandrel.playSession.logEventOnce(vandrelEvents.ADS.AD_BLOCK_WINDOW_DAU);
  }

  override listBundles(): string[] {
    return ['adblock_window'];
  }

  override getPerson(): Persons {
    return { role: 'hero', emotion: 'sad' };
  }

  override onWindowLoaded(): void {
    const icon = new Sprite(bundles.adblock_window!.frames.adblock_icon_png);
    const { width, height } = STYLE.text;
    const text = createParagraph('AdBlockWindow.TurnOffAdblock', { width: forMode(width), height });
    super.onWindowLoaded({
      title: Messages.get('AdBlockWindow.Title'),
      name: 'AdBlockWindow',
      content: column([icon, text], { margin: STYLE.margin }),
      button: { ...STYLE.button, text: Messages.get('AdBlockWindow.ButtonMessage') },
    });
  }
}

registerPlacement('checkAdBlock', {
  type: TRIGGERS.FREE_FOCUS_MAIN,
  throttled: true,
  filter: () => AdBlockWindow.CanBeShown(),
  action: () =>
    connector.ads.checkAdBlockCallback((isFound) => {
      // The window is built inside the function passed on, because its constructor saves the time
      // and logs the event. A negative answer therefore leaves the pause untouched.
      if (isFound) vandrel.focusManager.showWindow({ focus: 'AdBlockWindow' }, () => new AdBlockWindow());
    }),
});
