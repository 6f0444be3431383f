import { type Node, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { createLoop } from '../../media/animations/skeletons';
import { defineStyles } from '../../ui/styles/styles';
import { BaseButtonBooster, type ButtonBoosterStyles } from './BaseButtonBooster';
import type { HintBooster } from './HintBooster';
import type { ChoiceViews } from './OpenLetterButtonBooster';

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
    private readonly views: Pick<ChoiceViews, 'boardView' | 'keypadView'>,
  ) {
    super(booster, STYLE, createHintIcon);
  }

  override getForceHighlights(): Node[] {
    return [this.views.boardView];
  }

  /** Not the whole board: the box may lie over the water around its cells, and leaves the wheel to be seen. */
  override getForceImportantNodes(): Node[] {
    const { boardView, keypadView } = this.views;
    return [this.face.layout, boardView.grid, keypadView];
  }
}

function createHintIcon(): Node {
  const { jsons, frames } = bundles.game!;
  return jsons.hint_icon_json ? createLoop(jsons.hint_icon_json, 'idle') : new Sprite(frames.hint_icon_png);
}
