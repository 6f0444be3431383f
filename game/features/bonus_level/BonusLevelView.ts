import { Node } from '#engine';
import { CENTER } from '../../scenes/components/alignments';
import { getEnlargement } from '../../scenes/windows/enlargement';
import type { Alignment } from '../../ui/layout/placement';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import { BonusLevelChest } from './BonusLevelChest';
import type { BonusLevelCounter } from './BonusLevelCounter';

/** The chest takes the first place that is free. */
const STYLE = defineStyles('BonusLevelView', {
  horizontal: { right: 220, below: 50 },
  vertical: [50, 100, 150, 250].map(
    (below): Alignment => ({ x: { align: 'center' }, y: { align: 'top', dy: -below } }),
  ),
});

/** Of the boosters beside it, which are enlarged on a low screen. */
const BOOSTER_WIDTH = 150;
const TARGETS = { horizontal: 'bonus_chest', vertical: 'bonus_chest_vertical' };

/** Has a chest for each way of holding the phone, and shows one of them. */
export class BonusLevelView extends Node {
  private readonly chests: Record<keyof typeof TARGETS, BonusLevelChest>;
  /** The level has ended, and its chest has gone for good. */
  private hasLeft = false;

  constructor(counter: BonusLevelCounter, timeLeft: number) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.chests = {
      horizontal: this.addChest('horizontal', timeLeft),
      vertical: this.addChest('vertical', timeLeft),
    };
    this.onResize();
    counter.on('onCollect', (amount) => this.openChest(amount), this);
  }

  /** Where the coins of the board fly. */
  static getTarget(): string {
    return TARGETS[findVariant()];
  }

  openChest(amount: number): void {
    this.chests[findVariant()].open(amount);
  }

  getOverlappingNodes(): Node[] {
    return [this.chests[findVariant()]];
  }

  onResize(): void {
    this.setContentSize(vandrel.resolution.getSceneSize());
    this.setAlignment(CENTER);
  }

  onAfterResize(): void {
    if (this.hasLeft) return;
    const variant = findVariant();
    for (const chest of Object.values(this.chests)) chest.hide();
    this.chests[variant].show(variant === 'horizontal' ? [placeBesideBoosters()] : STYLE.vertical);
  }

  hide(done: () => void): void {
    this.hasLeft = true;
    this.chests[findVariant()].remove(done);
  }

  private addChest(variant: keyof typeof TARGETS, timeLeft: number): BonusLevelChest {
    const chest = new BonusLevelChest({ isVertical: variant === 'vertical', timeLeft });
    chest.hide();
    this.addChild(chest);
    vandrel.aims.registerTarget(TARGETS[variant], chest.chest, { withoutDelta: true });
    return chest;
  }
}

function placeBesideBoosters(): Alignment {
  const { right, below } = STYLE.horizontal;
  const dx = -right - BOOSTER_WIDTH * (getEnlargement() - 1);
  return { x: { align: 'right', dx }, y: { align: 'bottom', dy: -below } };
}

function findVariant(): keyof typeof TARGETS {
  return vandrel.resolution.isHorizontal() ? 'horizontal' : 'vertical';
}
