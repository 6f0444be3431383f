import type { Node } from '#engine';
import { Messages } from '../../bundles/Messages';
import { getRunningScene } from '../../media/runningScene';
import { TurningWindow } from '../../scenes/windows/TurningWindow';
import type { Persons } from '../../scenes/windows/WindowPersons';
import { HORIZONTAL, VERTICAL } from '../../ui/layout/fitting';
import { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';
import { Boatswain } from '../game/Boatswain';
import { PictureComponent } from '../rewards/PictureComponent';
import { VICTORY_STYLE, type VictoryWindowRewards } from './VictoryWindowRewards';

const HERO = { role: 'hero', emotion: 'happy' };

/** Praise for a won level, around the rewards that the player has got for it. */
export class VictoryWindow extends TurningWindow<[rewards: VictoryWindowRewards]> {
  private rewards!: VictoryWindowRewards;
  private picture?: PictureComponent;

  override listBundles(rewards: VictoryWindowRewards): string[] {
    return ['victory_window', ...rewards.rewards.listBundles()];
  }

  override getPreferredBundles(): string[] {
    return ['game'];
  }

  /** There is one of her on a screen. */
  override getPerson(): Persons | undefined {
    return this.picture && !vandrel.Game.currentGame!.level.isHard() ? undefined : HERO;
  }

  /** The clock of a bonus level ends it too, with whatever has been found by then. */
  getTitleText(): string {
    const { level, board } = vandrel.Game.currentGame!;
    const isCutShort = level.isBonus() && !board.isComplete();
    return Messages.get(isCutShort ? 'VictoryWindow.Bonus' : 'VictoryWindow.Victory');
  }

  override onWindowLoaded(rewards: VictoryWindowRewards): void {
    this.rewards = rewards;
    vandrel.Game.currentGame!.boatswain.setIntent(Boatswain.RETURN_INTENT);
    super.onWindowLoaded({
      name: 'victorywindow',
      title: this.getTitleText(),
      content: this.createContent(),
      shareId: vandrel.instantTournament.isInTournament() ? undefined : 'victory',
      fireworks: true,
      noBackground: true,
      enlarged: true,
      belowNotices: true,
      closeButtonManual: true,
      styles: VICTORY_STYLE,
    });
  }

  protected override createContent(): Node {
    const { padding, margin } = VICTORY_STYLE;
    // After a turn the same rewards go on in the new content.
    if (this.rewards.parent) this.rewards.removeTemporarily(false);
    // A phone held sideways has no height for a column.
    const direction = vandrel.resolution.isHorizontal() ? HORIZONTAL : VERTICAL;
    return new Layout(this.listComponents(), { direction, padding, margin });
  }

  override rebuildWindow(content: Node): void {
    super.rebuildWindow(content);
    this.shareCheckBox?.updateState();
    this.picture?.showAtOnce();
  }

  private listComponents(): Node[] {
    const { level } = vandrel.Game.currentGame!;
    const wantsPicture = level.isHard() || !(this.isHeroBeside() || this.rewards.bonusChest);
    this.picture =
      wantsPicture && PictureComponent.findSkeleton(level) ? new PictureComponent(level) : undefined;
    return this.picture ? [this.picture, this.rewards] : [this.rewards];
  }

  /** On an upright screen there is no room for her beside the window, so she cheers in the middle of it. */
  private isHeroBeside(): boolean {
    return !vandrel.resolution.isVertical() && vandrel.persons.getRole(HERO.role) !== undefined;
  }

  override onShow(): void {
    super.onShow();
    vandrel.effects.fire('victory.window.show', this);
    this.rewards.showUp(this.createListener(() => this.delayedShowUp()));
    this.picture?.showUp();
  }

  /** The rewards stay where they are, and come along to the map. */
  override onClose(): void {
    this.rewards.replaceParentSamePlace(getRunningScene()!, { keepScale: true });
  }
}
