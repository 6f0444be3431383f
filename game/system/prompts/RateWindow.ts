/*
 * Asks for a rating after a won level, or on free focus in merge games. Both ways go through
 * `CanRate`, which refuses once the `RATED` mark is stored. The button requests a review or opens
 * the store's address and then closes the window. `onClose` stores the mark whether or not the
 * button was pressed, so dismissing the window also ends the asking. Showing, pressing and the
 * review's result are each logged.
 */
import type { Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import type { Next } from '../../core/ActionPlayer';
import { isMergeGame } from '../../core/gameType';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { vandrelEvents } from '../../core/vandrelEvents';
import type { GameBase } from '../../levels/game/GameBase';
import { OUTCOMES } from '../../levels/outcome/outcomes';
import { createOrnament } from '../../media/animations/skeletons';
import { TYPES } from '../../player/store/storageKeys';
import { windowStep } from '../../scenes/focus/windowStep';
import { column, createParagraph } from '../../scenes/windows/parts';
import { VandrelWindow } from '../../scenes/windows/VandrelWindow';
import type { Persons } from '../../scenes/windows/WindowPersons';
import { createScale9Sprite } from '../../ui/images';
import { forMode } from '../../ui/layout/forMode';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';

declare module '../../core/config' {
  interface Availables {
    RATE_WINDOW: Availability;
  }
}

declare module '../../ui/styles/fonts' {
  interface Fonts {
    /** The skin may bring it. */
    RATE_WINDOW_TEXT?: FontStyle;
  }
}

const STYLE = defineStyles('RateWindow', {
  margin: 20,
  text: { width: [520, 610, 610], height: 200 },
  textBackground: { width: 580, height: 260 },
  button: { width: 300, height: 100 },
});

const { STATS } = vandrelEvents;

/** Asks for a rating, once in the life of an installation. */
export class RateWindow extends VandrelWindow<[]> {
  static CanRate(): boolean {
    const { dataLoader, flags, user, config } = vandrel;
    // Read with the same `raw` option with which `onClose` saves it; the two have to agree.
    if (dataLoader.load(TYPES.RATED, { raw: true }) || flags.norest) return false;
    if (!user.checkAvailable(config.availables.RATE_WINDOW)) return false;
    // With neither a review nor an address the button could do nothing, so the window is not
    // offered.
    return connector.platform.canReview() || Boolean(connector.platform.getRateUrl());
  }

  constructor() {
    super();
    vandrel.metrics.logEvent(STATS.RATE_WINDOW);
  }

  override listBundles(): string[] {
    return ['rate_window'];
  }

  override getPerson(): Persons {
    return 'hero';
  }

  override onWindowLoaded(): void {
    const stars = createOrnament(bundles.rate_window!.jsons.stars_json);
    const text = createParagraph('RateWindow.text', {
      width: forMode(STYLE.text.width),
      height: STYLE.text.height,
      font: FONTS.RATE_WINDOW_TEXT,
      values: { gameTitle: Messages.get(vandrel.config.name) },
    });
    // The request goes out before the closing, which then stores the mark.
    const onPressed = () => {
      this.openRateUrl();
      this.close();
    };
    super.onWindowLoaded({
      title: Messages.get('RateWindow.title'),
      name: 'ratewindow',
      content: column([stars, onBackground(text)], { margin: STYLE.margin }),
      button: { ...STYLE.button, text: Messages.get('RateUs'), onPressed },
    });
  }

  openRateUrl(): void {
    const { metrics } = vandrel;
    const { platform, ANDROID, MICROSOFT } = connector;
    // Logged before the ways part, so it counts presses and not finished reviews.
    metrics.logEvent(STATS.RATE_SEND);
    if (platform.canReview()) {
      const event = platform.oneOf(ANDROID, MICROSOFT) ? STATS.NATIVE_REVIEW : STATS.SOCIAL_REVIEW;
      // The result's code becomes part of the event's name: code 0 from a native review gives
      // `native_review_0`.
      platform.requestReviewCallback((code) => metrics.logEvent(event + code));
      // The address is a fallback, so a player who got the review request is not sent to the store
      // as well.
      return;
    }
    const address = platform.getRateUrl();
    if (address) platform.openUrl(address);
  }

  override onClose(): void {
    // Saved on closing and not on pressing, or a player who declined would be asked again after
    // the next win.
    vandrel.dataLoader.save(TYPES.RATED, true, { raw: true });
  }
}

/** Where the bundle has one. */
function onBackground(text: Node): Node {
  const frame = bundles.rate_window!.frames.text_bg_png;
  if (!frame) return text;
  const background = createScale9Sprite(frame);
  // The size has to be set before the text is centred, since its position is half of it: 290 and
  // 130 for a box of 580 by 260.
  background.setContentSize(STYLE.textBackground);
  text.setPosition(background.width / 2, background.height / 2);
  background.addChild(text);
  return background;
}

/** A step of the chain after a level. */
export function RateWindowAction(game: GameBase, next: Next): void {
  // Both branches must hand `next` on, or the chain would stop here. With the window, `windowStep`
  // receives it; without, it is called at once.
  if (game.outcome === OUTCOMES.VICTORY && RateWindow.CanRate()) windowStep(() => new RateWindow())(next);
  else next();
}

/** Games without an end of a level, after which this one asks. */
registerPlacement('mergeRateWindow', {
  type: TRIGGERS.FREE_FOCUS,
  throttled: true,
  // Limited to merge games, because the others already ask through the chain after a victory.
  filter: () => isMergeGame() && RateWindow.CanRate(),
  action: () => vandrel.focusManager.showWindow({ focus: 'RateWindow' }, () => new RateWindow()),
});
