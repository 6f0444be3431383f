import type { Node } from '#engine';
import { defineStyles } from '../../ui/styles/styles';
import { BaseButtonBooster, type ButtonBoosterStyles } from './BaseButtonBooster';
import type { HintBooster } from './HintBooster';

const aside = { x: { align: 'right', dx: -10 }, y: { align: 'bottom', dy: 300 } } as const;

const STYLE = defineStyles<ButtonBoosterStyles>('HintButtonBooster', {
  width: 150,
  height: 120,
  position: [{ x: { align: 'right', dx: -15 }, y: { align: 'bottom', dy: 350 } }, aside, aside],
  scale: [0.9, 1, 1],
  content: {
    margin: 2,
    layout: { x: { align: 'center' }, y: { align: 'center', dy: 15 } },
    freeBlock: { textWidth: 120 },
  },
});

/** Opens one cell. */
export class HintButtonBooster extends BaseButtonBooster {
  constructor(
    booster: HintBooster,
    private readonly views: { boardView: Node; keypadView: Node },
  ) {
    super(booster, STYLE);
  }

  override getForceHighlights(): Node[] {
    return [this.views.boardView];
  }

  /** The wheel is dark in the lesson, but the player has just learnt to look at it. */
  override getForceImportantNodes(): Node[] {
    return [...super.getForceImportantNodes(), this.views.keypadView];
  }
}
