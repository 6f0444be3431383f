import { addEntries } from '../../core/addEntry';
import { createMarksStyle, MarksView, Mission } from '../../missions';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import { WordGame } from '../../words/WordGame';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    KINGSCUP_MARKS_TEXT: FontStyle;
  }
}

declare module '../../scenes/focus/HudControls' {
  interface Controls {
    kingsCupMarksViewTooltip: true;
  }
}

addEntries(FONTS, { KINGSCUP_MARKS_TEXT: { name: 'default', size: 40 } });

const STYLE = defineStyles('KingsCupMarksView', createMarksStyle());

/** The butterflies that were caught in this level. */
export class KingsCupMarksView extends MarksView {
  static isAvailable(): boolean {
    return vandrel.config.type === 'board';
  }

  constructor() {
    super({
      missionType: Mission.TYPE_KINGSCUP,
      count: WordGame.currentGame!.rewards.kingsCup ?? 0,
      style: STYLE,
      font: FONTS.KINGSCUP_MARKS_TEXT,
      control: 'rewardElementKingsCupMarks',
      tooltipControl: 'kingsCupMarksViewTooltip',
      avoidNode: 'KingsCupMarksView',
    });
    vandrel.eventBus.on('kingsCupMarkArrived', (amount) => this.runCollectAnimation(amount), this);
  }
}
