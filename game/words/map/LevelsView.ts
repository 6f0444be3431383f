import { Node, type Point } from '#engine';
import { rangeArray } from '../../core/lists';
import { defineStyles } from '../../ui/styles/styles';
import { HoseLevel } from './HoseLevel';
import { findLocation, HoseLocation } from './HoseLocation';
import { LevelView } from './LevelView';
import type { Page } from './Page';

const COLUMNS = [-170, 0, 170];
const ROWS = [330, 175, 20, -135, -290];

interface LevelsStyle {
  /** Places of the levels on a page, from its middle. */
  levels_1: Point[];
  /** For every second page, when those look different. */
  levels_2?: Point[];
}

const STYLE = defineStyles<LevelsStyle>('LevelsView', {
  levels_1: ROWS.flatMap((y) => COLUMNS.map((x) => ({ x, y }))),
});

/** The level buttons of one page. */
export class LevelsView extends Node {
  constructor(readonly page: Page) {
    super();
    findLocation().on('updateProgress', () => this.renewLevels(), this);
  }

  onLoad(): void {
    for (const add of this.listParts()) add();
  }

  /** One step for each button. Where two overlap, the earlier level lies on top. */
  listParts(): (() => void)[] {
    if (this.page.isComingSoon()) return [];
    const numbers = rangeArray(0, HoseLocation.LEVELS_PER_LOCATION - 1).reverse();
    return numbers.map((levelNo) => () => this.addLevel(levelNo));
  }

  private addLevel(levelNo: number, level = new HoseLevel(this.page.pageNo, levelNo)): void {
    const places = (this.page.pageNo % 2 && STYLE.levels_2) || STYLE.levels_1;
    const view = new LevelView(level);
    view.setPosition(places[levelNo]!);
    this.addChild(view);
  }

  /** Levels may be given while the player looks at the page. */
  private renewLevels(): void {
    for (const view of [...this.children] as LevelView[]) {
      const { progress: levelNo, type } = view.level;
      const level = new HoseLevel(this.page.pageNo, levelNo);
      if (level.type === type) continue;
      view.removeFromParent();
      this.addLevel(levelNo, level);
    }
  }
}
