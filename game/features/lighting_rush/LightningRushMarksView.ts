import type { PlaceRule } from '#engine';
import { addEntries } from '../../core/addEntry';
import { MISSION_TYPES } from '../../core/missionTypes';
import { WideMode } from '../../media/WideMode';
import { createMarksStyle, MarksView } from '../../missions';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import { WordGame } from '../../words/WordGame';
import { KingsCupMarksView } from '../kingscup';
import { countStars } from './LightningRushLevelsAdapter';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    LIGHTNING_RUSH_MARKS_TEXT: FontStyle;
  }
}

declare module '../../scenes/focus/HudControls' {
  interface Controls {
    lightningRushMarksViewTooltip: true;
  }
}

addEntries(FONTS, { LIGHTNING_RUSH_MARKS_TEXT: { name: 'default', size: 40 } });

const STYLE = defineStyles('LightningRushMarksView', {
  ...createMarksStyle(),
  stackOffsetY: -120,
  /** Upright there is a button under the counter of the kings cup, so this one takes the other side. */
  oppositeX: { align: 'right', dx: -12 } as const,
  disabled: false,
});

/** The stars that were caught in this level. */
export class LightningRushMarksView extends MarksView {
  static isAvailable(): boolean {
    return !STYLE.disabled;
  }

  /** Under the counter of the kings cup, when the level has that too. */
  static getStackedPosition(): PlaceRule[] {
    if (!WordGame.currentGame?.kingsCupMission || !KingsCupMarksView.isAvailable()) return STYLE.position;
    return STYLE.position.map(({ x, y }, mode) => {
      if (mode === WideMode.VERTICAL) return { x: STYLE.oppositeX, y };
      const { dy, ...rule } = y as { align: 'bottom'; dy: number };
      return { x, y: { ...rule, dy: dy + STYLE.stackOffsetY } };
    });
  }

  constructor() {
    super({
      missionType: MISSION_TYPES.TYPE_LIGHTNING_RUSH,
      count: countStars(),
      style: STYLE,
      font: FONTS.LIGHTNING_RUSH_MARKS_TEXT,
      position: LightningRushMarksView.getStackedPosition(),
      control: 'rewardElementLightningRushMarks',
      tooltipControl: 'lightningRushMarksViewTooltip',
      avoidNode: 'LightningRushMarksView',
    });
    // After the end of the week a star still flies, but is not counted.
    const onArrived = (amount: number) =>
      this.runCollectAnimation(Math.min(amount, countStars() - this.count));
    vandrel.eventBus.on('markArrived', onArrived, this);
  }
}
