import { Level } from '../../levels/model/Level';
import { OUTCOMES } from '../../levels/outcome/outcomes';
import { Mission } from '../../missions';
import { vandrel } from '../../vandrel';
import { WordGame } from '../../words/WordGame';

declare module '../../missions/model/MissionManager' {
  interface MissionManagerEvents {
    /** The start window's button was pressed. */
    kingsCupStart: [mission: Mission];
  }
}

/** In the other kinds of game a victory is one point. */
const TYPES_WITH_MARKS = ['board', 'match3'];

const findCup = () => vandrel.missionManager.findRunningMission(Mission.TYPE_KINGSCUP);

/** Turns what happens in levels into points of the kings cup. */
export const KingsCupLevelsAdapter = {
  SubscribeToEvents(): void {
    const { config, eventBus, missionManager } = vandrel;
    if (!config.features.includes('kingscup')) return;
    eventBus.on('outcome', (outcome) => {
      if (outcome === OUTCOMES.VICTORY) countVictory();
    });
    eventBus.on('collectKingsCupMark', countMarks);
    missionManager.on('kingsCupStart', ({ type }) => {
      if (type === Mission.TYPE_KINGSCUP) startPlay();
    });
  },

  calcVictoryPoints(): number {
    return TYPES_WITH_MARKS.includes(vandrel.config.type) ? (WordGame.currentGame?.rewards.kingsCup ?? 0) : 1;
  },
};

function countVictory(): void {
  const points = KingsCupLevelsAdapter.calcVictoryPoints();
  if (points > 0) vandrel.personalBest.addPoint('kingscup', points);
  const logic = findCup()?.logic;
  if (!logic) return;
  if (!logic.isUnlocked()) logic.readyToUnlock = true;
  else if (points > 0) logic.earnPoints(points);
}

function countMarks(amount: number): void {
  const rewards = WordGame.currentGame?.rewards;
  if (rewards && findCup()) rewards.kingsCup = (rewards.kingsCup ?? 0) + amount;
}

function startPlay(): void {
  vandrel.focusManager.displayWhenFreeFocus({
    focus: 'KingsCupStartWindow_play',
    action: (next) => Level.WantsToPlay(next),
  });
}
