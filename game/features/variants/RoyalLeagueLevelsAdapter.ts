import { readAs, shape } from '../../core/shapes';
import { Level } from '../../levels/model/Level';
import type { Mission } from '../../missions';
import type { MissionViewSource } from '../../missions/model/MissionConfig';
import { showView } from '../../missions/model/missionWindows';
import { levels, vandrel } from '../../vandrel';
import { findEvent, onOutcome } from './events';

const NAME = 'RoyalLeague';
const DETAILS = shape.record({ round: shape.count(0) });

interface LeagueLogic {
  earnPoints(points: number): void;
}

const getRound = ({ details }: Mission) => readAs(DETAILS, details).round;

/** A league of rounds: each is a level of its own, which the play button starts in place of the map's. */
export const RoyalLeagueLevelsAdapter = {
  /** For a won level, by its reward tag. */
  POINTS: { hard: 10, default: 5 },
  /** Each so many rounds the level is a hard one. */
  HARD_ROUND: 5,
  MIN_MOVES_TO_REDUCE: 10,

  SubscribeToEvents(): void {
    onOutcome((isWon, { level }) => {
      if (isWon && !level.isBonus()) countVictory(level);
    });
    bindPlayButton();
  },

  /** The same one for as long as the round lasts. */
  pickLevel(league: Mission): Level {
    const round = getRound(league);
    const isHard = (round + 1) % RoyalLeagueLevelsAdapter.HARD_ROUND === 0;
    const seed = league.started + round;
    const level = levels.user.getRandomLevel({ seed, tag: isHard ? Level.TAGS.HARD : undefined });
    level.setMissionTag(league.name.toLowerCase());
    return level;
  },

  /** A borrowed level is a little tighter than at its own place. */
  reduceMoves(moves: number): number {
    return moves > RoyalLeagueLevelsAdapter.MIN_MOVES_TO_REDUCE ? moves - 1 : moves;
  },
};

function countVictory(level: Level): void {
  const { POINTS } = RoyalLeagueLevelsAdapter;
  const points = level.getRewardTag() === Level.TAGS.HARD ? POINTS.hard : POINTS.default;
  vandrel.personalBest.addPoint('royal_league', points);
  const league = findEvent(NAME);
  if (!league) return;
  (league.logic as unknown as LeagueLogic).earnPoints(points);
  league.increaseResult(0, { ...league.details, round: getRound(league) + 1 });
}

function bindPlayButton(): void {
  const { missionManager } = vandrel;
  const playButton = vandrel.playButton!;
  playButton.royalLeague = {
    canStart: () => findEvent(NAME) !== undefined,
    getRound: () => getRound(findEvent(NAME)!) + 1,
    start(done) {
      const league = findEvent(NAME)!;
      showView(league.startWindow as MissionViewSource<never>, league, () => done());
    },
  };
  const onChange = (mission: Mission) => mission.name === NAME && playButton.reset();
  const follow = (mission: Mission) => {
    onChange(mission);
    // With a new tier come other levels.
    if (mission.name === NAME) mission.on('changed', () => playButton.update());
  };
  missionManager.missions.forEach(follow);
  missionManager.on('add', follow);
  missionManager.on('complete', onChange);
  missionManager.on('remove', onChange);
}
