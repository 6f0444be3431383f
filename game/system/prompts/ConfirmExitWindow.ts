/*
 * Asks for confirmation before leaving, with a red button to leave and another to stay. Both close
 * the window, but the red one first sets a flag, and `onClose` runs the caller's `action` only if
 * that flag is set. A closing by the hardware back button therefore counts as staying. The options
 * choose the picture, the question and the reward at stake, while `source` selects style
 * overrides.
 */
import type { AlignmentRule, Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import type { VirtualJson } from '../../bundles/VirtualJson';
import type { PaddingLike } from '../../core/geometry';
import { RewardsListComponent } from '../../levels/rewards/RewardsListComponent';
import { Spine } from '../../media/Spine';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { column, createParagraph, NARROW_FRAME, row } from '../../scenes/windows/parts';
import { VandrelWindow } from '../../scenes/windows/VandrelWindow';
import type { Persons } from '../../scenes/windows/WindowPersons';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { Button } from '../../ui/widgets/Button';
import { IMAGES } from '../../ui/widgets/buttonStyles';

export interface ConfirmExitOptions {
  /** Runs when the window has closed, if the player wants to leave. */
  action?: () => void;
  /** One of `SOURCES`. */
  source?: number;
  /**
   * Replaces the skeleton of the window's own bundle.
   */
  spine?: VirtualJson;
  /**
   * Loops when given. Without it the skeleton plays `open` and then `idle` if it has `open`, else
   * it loops `sad`.
   */
  animationName?: string;
  /** What the player would lose. */
  reward?: RewardRecord;
  /** Key of the question. */
  text?: string;
  /**
   * Wins over the padding of the style.
   */
  padding?: PaddingLike;
}

const SOURCES = { EVENT_HUNT: 1, EXIT_APP: 2 } as const;

const STYLE = defineStyles('ConfirmExitWindow', {
  margin: 20,
  padding: { bottom: 40 } as PaddingLike,
  animation: { width: 548, height: 308, dy: 0 },
  text: { width: 500 },
  button: { width: 300, height: 100 },
  rewards: { margin: { x: 100 } },
  minSize: {} as { minWidth?: number; minHeight?: number },
  window: {} as { margin?: number },
  /** Places of the buttons to leave and to stay. */
  places: [] as AlignmentRule[],
});

/**
 * Spread over `STYLE` one level deep, so a nested object replaces the shared one whole. That is
 * why `animation` copies the shared values before it changes `dy`. `EXIT_APP` has no entry and
 * keeps the shared style.
 */
const OWN_STYLES: Record<number, Partial<typeof STYLE>> = {
  [SOURCES.EVENT_HUNT]: {
    margin: 49,
    animation: { ...STYLE.animation, dy: 6 },
    button: { width: 295, height: 95 },
    minSize: { minWidth: 915, minHeight: 960 },
    window: { margin: 70 },
    places: [
      { x: { align: 'right', dx: -51 }, y: { align: 'bottom', dy: 10 } },
      { x: { align: 'left', dx: 51 }, y: { align: 'bottom', dy: 10 } },
    ],
  },
};

/** Asks before the app is closed, or a level is lost by leaving it. */
export class ConfirmExitWindow extends VandrelWindow<[options?: ConfirmExitOptions]> {
  static readonly SOURCES = SOURCES;

  private isConfirmed = false;

  override listBundles(): string[] {
    return ['confirmexit_window'];
  }

  override getPerson(): Persons {
    return { role: 'hero', emotion: 'sad' };
  }

  override onWindowLoaded(): void {
    // The window may be opened without any options: the outer default stands in for the missing
    // argument, and source 0 matches no entry of `OWN_STYLES`, so the shared style remains.
    const [{ source = 0, spine, animationName, reward, text = 'AreYouSure', padding } = {}] =
      this._windowArgs;
    const style = { ...STYLE, ...OWN_STYLES[source] };
    const skeleton = spine ?? bundles.confirmexit_window!.jsons.confirmexit_window_json;
    const parts = [
      skeleton && createAnimation(skeleton, style.animation, animationName),
      createParagraph(text, style.text),
      reward && new RewardsListComponent(reward, { ...style.rewards, font: FONTS.WINDOW_TEXT }),
    ];
    super.onWindowLoaded({
      ...style.minSize,
      title: Messages.get('ConfirmExitWindow.title'),
      name: 'confirmexitwindow',
      content: column(parts, { margin: style.margin, padding: padding ?? style.padding }),
      closeByHardwareBackButton: true,
      styles: { ...NARROW_FRAME, ...style.window },
      buttons: [
        new Button({
          ...style.button,
          type: IMAGES.button_red,
          text: Messages.get('Exit'),
          onClicked: () => this.confirm(),
        }),
        new Button({ ...style.button, text: Messages.get('PlayOn'), onClicked: () => this.close() }),
      ],
    });
    // The buttons exist once the base class has loaded the window, so their places are set
    // afterwards and the layout is run again. The rules follow the order of `buttons`: for
    // `EVENT_HUNT` leaving goes to the right and staying to the left.
    this.buttons!.places = style.places;
    this.buttons!.arrange();
  }

  confirm(): void {
    // Set before `close`, since `onClose` reads it to tell leaving from staying.
    this.isConfirmed = true;
    this.close();
  }

  override onClose(): void {
    if (this.isConfirmed) this._windowArgs[0]?.action?.();
  }
}

function createAnimation(
  json: VirtualJson,
  { dy, ...dimensions }: typeof STYLE.animation,
  name?: string,
): Node {
  const spine = new Spine(json);
  if (!name && spine.hasAnimation('open')) spine.setAnimationAndIdleAfter('open', 'idle');
  else spine.setAnimation(0, name ?? 'sad', true);
  const holder = row([spine], { dimensions });
  // Added after `row` has taken the spine in, so `dy` shifts it from its place in the holder: by 6
  // for `EVENT_HUNT`, by 0 in the shared style.
  spine.y += dy;
  return holder;
}
