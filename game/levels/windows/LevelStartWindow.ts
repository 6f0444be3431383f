import { type Node, type PlaceRule, type Size, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import type { VirtualJson } from '../../bundles/VirtualJson';
import type { VirtualResource } from '../../bundles/VirtualResource';
import type { PaddingLike } from '../../core/geometry';
import { createLoop } from '../../media/animations/skeletons';
import { getRunningScene } from '../../media/runningScene';
import { Spine } from '../../media/Spine';
import { CENTER } from '../../scenes/components/alignments';
import { HardLevelWindowIcon } from '../../scenes/windows/HardLevelWindowIcon';
import { VandrelWindow } from '../../scenes/windows/VandrelWindow';
import { WindowComponent } from '../../scenes/windows/WindowComponent';
import type { WindowParams } from '../../scenes/windows/windowParams';
import { createScale9Sprite, Scale9Rect } from '../../ui/images';
import { VERTICAL } from '../../ui/layout/fitting';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { BUTTON_STYLE } from '../../ui/widgets/buttonStyles';
import { Layout } from '../../ui/widgets/Layout';
import { TextWithIcon } from '../../ui/widgets/TextWithIcon';
import { levels, vandrel } from '../../vandrel';
import type { HoseLocation } from '../../words/map/HoseLocation';
import { GameRewards } from '../game/GameRewards';
import type { PlayWish } from '../game/roadToPlay';
import type { Level } from '../model/Level';

const STYLE = defineStyles('LevelStartWindow', {
  Button: { width: 300, height: 100 },
  margin: 40,
  padding: { top: 0, bottom: 40, x: 0 } as PaddingLike,
  coinsRain: { x: { align: 'center' }, y: { align: 'top' } } as PlaceRule,
  coinBadge: { size: 60 },
  /** A panel behind the picture, for skins whose pictures need one. */
  coinsBackground: undefined as Size | undefined,
  /** Where the frame has the badge of a hard level, in skins that show one. */
  hardLevel: undefined as PlaceRule | undefined,
});

/** Shown while the player thinks about it. */
const GOLD_ITEM = 'MenuBarGoldItem';

/** Greets the special levels, and leads into them. All others begin at once. */
export class LevelStartWindow extends VandrelWindow<[wish: PlayWish]> {
  private level!: Level;
  private isHardLevel = false;
  private coinsRain?: Spine;

  static isAvailable(level: Level): boolean {
    return level.isHard() || level.isBonus() || level.isDanger();
  }

  override listBundles(): string[] {
    return ['level_start_window', ...(STYLE.hardLevel ? [HardLevelWindowIcon.BUNDLE] : [])];
  }

  override getPerson(): string {
    return 'hero';
  }

  override onWindowLoaded({ level, danger }: PlayWish): void {
    this.level = level!;
    this.isHardLevel = this.level.isHard();
    const { margin, padding } = STYLE;
    super.onWindowLoaded({
      name: 'levelstartwindow',
      title: { text: this.getTitleMessage(), font: FONTS.WINDOW_TITLE_TEXT },
      content: new Layout(danger ? [this.createCoinBadge(), this.setCoinsView()] : this.listContent(), {
        direction: VERTICAL,
        reversed: true,
        margin,
        padding,
      }),
      button: this.getButton(),
      level,
      closeButton: !vandrel.environment.isGameScene(),
      openSound: this.getShowSound(),
    });
    if (this.isHardLevel) HardLevelWindowIcon.mark(this.window, STYLE.hardLevel);
    this.setCoinsRain();
  }

  private getTitleText(): string {
    const { level } = this;
    if (level.isDailyCup()) return 'Cups.daily.title';
    if (this.isHardLevel) return 'message.hardLevel';
    if (level.isBonus()) return 'message.bonusLevel';
    if (level.isTricky()) return 'message.trickyLevel';
    // Only other games greet plain levels.
    const map = vandrel.meta.getSelectedLocation() as Partial<HoseLocation> | undefined;
    return map?.isLocationCompleted?.() ? 'LevelStartWindow.ComingSoonTitle' : 'LevelStartWindow.title';
  }

  private getTitleMessage(): string {
    const levelNo = this.level.isRegular() ? levels.user.getVirtualLevel() : '';
    return Messages.get(this.getTitleText(), { levelNo });
  }

  private listContent(): Node[] {
    const { hard_animation, bonus_animation } = bundles.level_start_window!.jsons;
    if (this.isHardLevel) return hard_animation ? [this.setCoinsView(hard_animation)] : [];
    return this.level.isBonus() ? [this.setCoinsView(bonus_animation)] : [];
  }

  /** The picture of the level's kind. */
  private setCoinsView(skeleton?: VirtualJson, backgroundSize = STYLE.coinsBackground): Node {
    const { pot_coins_png, coins_bg_png } = bundles.level_start_window!.frames;
    const picture = skeleton ? createLoop(skeleton) : new Sprite(pot_coins_png!);
    if (!backgroundSize) return picture;
    const background = createScale9Sprite(coins_bg_png!, Scale9Rect.TwoPixelXY);
    background.setContentSize(backgroundSize);
    background.addChild(picture);
    picture.setAlignment(CENTER);
    return background;
  }

  /** What a dangerous level pays beside the usual. */
  private createCoinBadge(): Node {
    return new TextWithIcon(`+${GameRewards.DANGER_REWARD}$$`, {
      font: { ...FONTS.WINDOW_TEXT!, ...STYLE.coinBadge },
    });
  }

  private getButton(): WindowParams['button'] {
    const { button_red, button_blue, button_green } = BUTTON_STYLE.Images;
    return {
      ...STYLE.Button,
      type: this.isHardLevel ? button_red : this.level.isBonus() ? button_blue : button_green,
      text: Messages.get<string>('Play').toUpperCase(),
      onPressed: () => this.play(),
    };
  }

  /** The wish to play has ended with this window; nothing of it may go on beside the level. */
  private play(): void {
    this.close();
    vandrel.focusManager.distract({
      focus: 'LevelStartFromLevelStartWindow',
      action: (next) => this.level.play(next, { afterStartActions: [] }),
    });
  }

  private getShowSound(): VirtualResource | undefined {
    const kind = this.isHardLevel ? 'hard' : this.level.isBonus() && 'bonus';
    return kind ? bundles.main?.urls[`levelstartwindow_open_${kind}_effect`] : undefined;
  }

  /** Behind the window, on the scene. */
  private setCoinsRain(): void {
    const skeleton = bundles.level_start_window!.jsons.coinsRain;
    if (!STYLE.coinsRain || !skeleton || !this.level.isBonus()) return;
    this.coinsRain = new Spine(skeleton);
    this.coinsRain.setAnimationAndIdleAfter('animation', 'idle');
    getRunningScene()!.addChild(this.coinsRain, WindowComponent.WINDOWS_ZORDER - 1);
    this.coinsRain.setAlignment(STYLE.coinsRain);
  }

  override onClose(): void {
    vandrel.focusManager.hideControlsWhileFocused(GOLD_ITEM);
    this.coinsRain?.removeFromParent();
  }
}
