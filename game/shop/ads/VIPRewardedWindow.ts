import type { Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { parseInterval } from '../../core/intervals';
import { ScaledProgressBar } from '../../hud/bars/ScaledProgressBar';
import { CountDownView } from '../../hud/timers/CountDownView';
import { Spine } from '../../media/Spine';
import { CENTER } from '../../scenes/components/alignments';
import { column, row } from '../../scenes/windows/parts';
import { TurningWindow } from '../../scenes/windows/TurningWindow';
import type { Persons } from '../../scenes/windows/WindowPersons';
import { createBox } from '../../ui/layout/fitting';
import { forMode } from '../../ui/layout/forMode';
import { COLORS } from '../../ui/styles/colors';
import { DECORATORS } from '../../ui/styles/decorators';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { createBalancedText } from '../../ui/text/paragraphs';
import { Button, createButtonRow } from '../../ui/widgets/Button';
import { BUTTON_STYLE } from '../../ui/widgets/buttonStyles';
import { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';
import { createGoldPanel, PANEL_STYLES } from '../goldPanel';
import { type VipRewardCallback, VipWait } from './VipWait';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    VIPREWARDEDWINDOW_DESCRIPTION_TEXT: FontStyle;
    VIPREWARDEDWINDOW_TIMER_TEXT: FontStyle;
    VIPREWARDEDWINDOW_NOTE_TEXT: FontStyle;
  }
}

addEntries(FONTS, {
  VIPREWARDEDWINDOW_DESCRIPTION_TEXT: { size: 42, color: COLORS.WHITE, stroke: DECORATORS.IMAGE_FONT_STROKE },
  VIPREWARDEDWINDOW_TIMER_TEXT: { size: 60, color: COLORS.WHITE, stroke: DECORATORS.IMAGE_FONT_STROKE },
  VIPREWARDEDWINDOW_NOTE_TEXT: { size: 28, color: COLORS.WHITE },
});

const STYLE = defineStyles('VIPRewardedWindow', {
  // By layout: upright, square, wide.
  margin: [50, 30, 30],
  textWidth: [700, 860, 860],
  padding: { x: 40, top: 66, bottom: 48 },
  wide: { scale: 1.48 },
  icon: { width: 300, height: 300 },
  bar: { width: 600 },
  timer: { x: { align: 'center' }, y: { align: 'center', dy: 2 } } as const,
  button: { width: 300, height: 100 },
  buttons: { margin: 80 },
});

const FIRST_PERCENT = 10;
const MAX_DAYS = 30;

/** A VIP's countdown to a reward, which coins can cut short. */
export class VIPRewardedWindow extends TurningWindow<[onReward: VipRewardCallback]> {
  static readonly BASE_DURATION = '12 seconds';
  static readonly LEVEL_DURATION = '2 seconds';
  static readonly LEVEL_INTERVAL = '300 seconds';
  /** Coins for a second, in game types that have a second currency and in those that have none. */
  static readonly SKIP_SECOND_PRICE = 1 / 7;
  static readonly SKIP_WHEN_NO_SOFT_SECOND_PRICE = 1.25;

  private wait?: VipWait;

  override listBundles(): string[] {
    return ['vip_window'];
  }

  override getPerson(): Persons | undefined {
    const person = vandrel.persons.choose('king', 'hero');
    return person && { ...person, emotion: 'happy' };
  }

  override onWindowLoaded(onReward: VipRewardCallback): void {
    this.wait = new VipWait(VIPRewardedWindow, (price) => {
      // A cancelled window still counts down while it fades.
      if (this.closed) return;
      onReward(price);
      this.close();
    });
    super.onWindowLoaded({
      name: 'VIPRewardedWindow',
      title: Messages.get('VIPRewardedWindow.title'),
      content: this.createContent(),
      noBackground: true,
      styles: PANEL_STYLES,
      closeButton: false,
      closeByHardwareBackButton: true,
      notCloseByTouchInShadow: true,
    });
    vandrel.focusManager.showControlsWhileFocused('MenuBarGoldItem');
  }

  override onClose(): void {
    this.wait?.cancel();
  }

  protected override createContent(): Node {
    const wait = this.wait!;
    const description = createText(
      Messages.get('VIPRewardedWindow.description'),
      FONTS.VIPREWARDEDWINDOW_DESCRIPTION_TEXT,
    );
    const margin = forMode(STYLE.margin);
    const terms = [description, createBar(wait), this.createButtons(wait), createNote()];
    if (!vandrel.resolution.isHorizontal())
      return putOnPlate(column([createIcon(), ...terms], { margin, padding: STYLE.padding }));
    // A phone held sideways shows all so small that a column leaves no room to read the note.
    const parts = [createIcon(), column(terms, { margin })];
    const plate = putOnPlate(row(parts, { padding: STYLE.padding }));
    plate.setScale(STYLE.wide.scale);
    return new Layout([plate]);
  }

  private createButtons(wait: VipWait): Node {
    const skip = new Button({
      ...STYLE.button,
      type: BUTTON_STYLE.Images.button_green,
      text: `${Messages.get('Skip')} $$${wait.skipPrice}`,
      disabled: !vandrel.user.canTakeHard(wait.skipPrice),
      onClicked: () => wait.skip(),
    });
    skip.name = 'skip';
    const cancel = new Button({
      ...STYLE.button,
      type: BUTTON_STYLE.Images.button_red,
      text: Messages.get('Cancel'),
      onClicked: () => this.close(),
    });
    return createButtonRow([skip, cancel], STYLE.buttons.margin);
  }
}

function createIcon(): Node {
  const box = createBox(STYLE.icon);
  const icon = new Spine(bundles.vip_window!.jsons.vip_icon_json!);
  box.addChild(icon);
  icon.setAlignment(CENTER);
  const play = () => {
    vandrel.effects.fire('vip_window.ads.slapstick', icon);
    icon.setAnimation(0, 'animation', false);
  };
  icon.setCompleteListener(play);
  play();
  return box;
}

function createBar({ countDown, durationMs }: VipWait): Node {
  const { frames } = bundles.progress_bar!;
  const bar = new ScaledProgressBar({
    background: frames.bg_vip,
    progress: frames.bar_vip,
    from: FIRST_PERCENT,
  });
  bar.setLength(STYLE.bar.width);
  // By the countdown's own clock: an action would end with a turn of the screen, and stand still in the background.
  bar.schedule(() => bar.setProgress(100 - ((100 - FIRST_PERCENT) * countDown.getTimeLeft()) / durationMs));
  const timer = new CountDownView(countDown, { font: FONTS.VIPREWARDEDWINDOW_TIMER_TEXT, showHours: false });
  bar.addChild(timer, 1);
  timer.setAlignment(STYLE.timer);
  let ticks = 0;
  countDown.onTick = () =>
    vandrel.effects.fire(ticks++ % 2 ? 'vip_window.ads.timer.2' : 'vip_window.ads.timer.1', bar);
  return bar;
}

function createNote(): Node {
  const { vipAdsAdapter } = vandrel;
  const { end = Date.now() } = vipAdsAdapter.getVIPStatus();
  const remaining = Math.min(MAX_DAYS, Math.ceil((end - Date.now()) / parseInterval('1 day')));
  const text = Messages.get('VIPRewardedWindow.note', {
    price: vipAdsAdapter.calculateMinimalVipSum(),
    remaining,
  });
  return createText(text, FONTS.VIPREWARDEDWINDOW_NOTE_TEXT);
}

function putOnPlate(column: Node): Node {
  const { vip_plate_png, vip_light_png } = bundles.vip_window!.frames;
  const plate = createGoldPanel(vip_plate_png, vip_light_png, column);
  plate.addChild(column);
  column.setAlignment(CENTER);
  return plate;
}

function createText(text: string, font: FontStyle): Node {
  return createBalancedText(text, font, forMode(STYLE.textWidth));
}
