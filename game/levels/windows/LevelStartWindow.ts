import { type Node, type PlaceRule, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import type { VirtualJson } from '../../bundles/VirtualJson';
import type { VirtualResource } from '../../bundles/VirtualResource';
import type { PaddingLike } from '../../core/geometry';
import { getRunningScene } from '../../media/runningScene';
import { Spine } from '../../media/Spine';
import { VandrelWindow } from '../../scenes/windows/VandrelWindow';
import { WindowComponent } from '../../scenes/windows/WindowComponent';
import type { WindowParams } from '../../scenes/windows/windowParams';
import { VERTICAL } from '../../ui/layout/fitting';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { BUTTON_STYLE } from '../../ui/widgets/buttonStyles';
import { Layout } from '../../ui/widgets/Layout';
import { levels, vandrel } from '../../vandrel';
import type { PlayWish } from '../game/roadToPlay';
import type { Level } from '../model/Level';

const STYLE = defineStyles('LevelStartWindow', {
  Button: { width: 300, height: 100 },
  margin: 40,
  padding: { top: 50, bottom: 90, left: 135, right: 135 } as PaddingLike,
  coinsRain: { x: { align: 'center' }, y: { align: 'top' } } as PlaceRule,
});

/** Shown while the player thinks about it. */
const GOLD_ITEM = 'MenuBarGoldItem';

/** Greets the special levels, and leads into them. All others begin at once. */
export class LevelStartWindow extends VandrelWindow<[wish: PlayWish]> {
  private level!: Level;
  private coinsRain?: Spine;

  static isAvailable(level: Level): boolean {
    return level.isHard() || level.isBonus();
  }

  override listBundles(): string[] {
    return ['level_start_window'];
  }

  override getPerson(): string {
    return 'hero';
  }

  override onWindowLoaded({ level }: PlayWish): void {
    this.level = level!;
    const { margin, padding } = STYLE;
    super.onWindowLoaded({
      name: 'levelstartwindow',
      title: { text: this.getTitleMessage(), font: FONTS.WINDOW_TITLE_TEXT },
      content: new Layout(this.listContent(), { direction: VERTICAL, reversed: true, margin, padding }),
      button: this.getButton(),
      level,
      closeButton: !vandrel.environment.isGameScene(),
      openSound: this.getShowSound(),
    });
    this.setCoinsRain();
  }

  private getTitleMessage(): string {
    const { level } = this;
    const levelNo = level.isRegular() ? levels.user.getVirtualLevel() : '';
    if (level.isDailyCup()) return Messages.get('Cups.daily.title', { levelNo });
    return Messages.get(level.isHard() ? 'message.hardLevel' : 'message.bonusLevel', { levelNo });
  }

  private listContent(): Node[] {
    const isHard = this.level.isHard();
    const { jsons, frames } = bundles.level_start_window!;
    const skeleton = jsons[isHard ? 'hard_animation' : 'bonus_animation'];
    if (skeleton) return [playLoop(skeleton)];
    return isHard ? [] : [new Sprite(frames.pot_coins_png!)];
  }

  private getButton(): WindowParams['button'] {
    const { button_red, button_blue } = BUTTON_STYLE.Images;
    return {
      ...STYLE.Button,
      type: this.level.isHard() ? button_red : button_blue,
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
    const kind = this.level.isHard() ? 'hard' : 'bonus';
    return bundles.main?.urls[`levelstartwindow_open_${kind}_effect`];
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

function playLoop(skeleton: VirtualJson): Spine {
  const spine = new Spine(skeleton);
  spine.setAnimation(0, 'animation', true);
  return spine;
}
