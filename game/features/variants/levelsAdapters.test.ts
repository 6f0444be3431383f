/*
 * Drives the adapters through the global event bus and mission manager, and checks what reaches
 * missions, rewards and coins. Most tests start with meet, which adds a mission of the wanted
 * name, subscribes the adapter and opens the level, in that order. The name has to match exactly,
 * since adapters find their event by it.
 */
import { expect, test, vi } from 'vitest';
import { Node } from '#engine';
import { OUTCOMES } from '../../levels/outcome/outcomes';
import { type Mission, Missions } from '../../missions';
import { pass } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { Player } from '../../words/testing/Player';
import { LevelMasteryLevelsAdapter } from './LevelMasteryLevelsAdapter';
import {
  Merge2MissionLevelsAdapter,
  SpaceraceLevelsAdapter,
  StickersBook2LevelsAdapter,
} from './levelsAdapters';
import { RoyalLeagueLevelsAdapter } from './RoyalLeagueLevelsAdapter';
import { SoftFeastAdapter } from './spendingAdapters';

/** As much of each event as its adapter needs. */
class EventLogic {
  constructor(private readonly mission: Mission) {}

  earnPoints(points: number): void {
    this.mission.increaseResult(points);
  }
  getLevelRewards() {
    return { hard: 7, soft: 2 };
  }
  /**
   * The animation reports its end at once, so the reward window gets its turn without waiting for
   * a picture to move.
   */
  createBar() {
    return Object.assign(new Node(), { animateReward: (done: () => void) => done() });
  }
  getReward() {
    return { hard: 20 };
  }
  /**
   * The bar has a single stage here, so paying it also completes the mission, and that in turn
   * takes the bar away.
   */
  nextStage(): void {
    this.mission.complete();
  }
}

/**
 * The mission exists before the adapter subscribes, so the league's adapter meets it in its pass
 * over present missions, not through the 'add' event.
 */
function meet(name: string, { SubscribeToEvents }: { SubscribeToEvents(): void }) {
  const player = new Player({ level: 17 });
  const type = 901;
  Missions[type] = { type, name, manualFinish: true, logic: EventLogic as never };
  const mission = vandrel.missionManager.add(type);
  SubscribeToEvents();
  player.opens();
  const end = (outcome: number) => vandrel.eventBus.trigger('outcome', outcome as never);
  return { player, mission, end };
}

test('a streak grows with each victory, and ends with the first level that is not won', () => {
  const { mission, end } = meet('SpaceRace', SpaceraceLevelsAdapter);
  const streak = [OUTCOMES.VICTORY, OUTCOMES.VICTORY, OUTCOMES.LOST, OUTCOMES.VICTORY].map((outcome) => {
    end(outcome);
    return mission.result;
  });
  expect(streak).toEqual([1, 2, 0, 1]);
});

test('a round of the league pays by the level, keeps its own, and each fifth is hard', () => {
  const { player, mission, end } = meet('RoyalLeague', RoyalLeagueLevelsAdapter);
  const { playButton } = vandrel;
  const picked = Array.from({ length: 5 }, (_, round) => {
    // Points go by the level that was played, not by the one picked, so the played level has to
    // pass for a hard one in the fifth round.
    if (round === 4) vi.spyOn(player.game.level, 'getRewardTag').mockReturnValue('hard');
    const level = RoyalLeagueLevelsAdapter.pickLevel(mission);
    // The seed is the league's start plus the round, and neither changes between the two calls.
    expect(RoyalLeagueLevelsAdapter.pickLevel(mission).getHumanReadableNumber()).toBe(
      level.getHumanReadableNumber(),
    );
    expect(playButton!.getLevelNo()).toBe(round + 1);
    // A loss must leave both points and round alone; only the victory after it moves the league
    // on.
    end(OUTCOMES.LOST);
    end(OUTCOMES.VICTORY);
    return level;
  });
  expect([picked[4]!.isHard(), picked[4]!.getMissionTag()]).toEqual([true, 'royalleague']);
  // Four rounds at 5 points and a hard one at 10 make 30.
  expect([mission.result, mission.details]).toEqual([4 * 5 + 10, { round: 5 }]);
  // 11 is above the limit of 10 and loses a move; 10 is not, and stays.
  expect([11, 10].map(RoyalLeagueLevelsAdapter.reduceMoves)).toEqual([10, 10]);
});

test('a full bar pays its stage once, and goes with the last one', () => {
  const { mission } = meet('LevelMastery', LevelMasteryLevelsAdapter);
  const { missionManager, user } = vandrel;
  const coins = user.gold;
  missionManager.trigger('addLevelMasteryBar', mission);
  // Kept in a variable because the adapter clears logic.bar when the mission completes, and the
  // last check still asks for the bar's parent.
  const bar = Reflect.get(mission.logic!, 'bar') as Node;
  expect(bar.parent).toBeTruthy();
  vandrel.focusManager.whenFreeFocus(() => missionManager.trigger('levelMasteryRewardCollect', mission));
  pass(3000);
  expect([user.gold - coins, bar.parent, mission.isCompleted()]).toEqual([20, null, true]);
});

test("an event's rewards for a level are added to what the level has earned", () => {
  const { player, end } = meet('Merge2Mission', Merge2MissionLevelsAdapter);
  player.game.rewards.hard = 5;
  end(OUTCOMES.LOST);
  end(OUTCOMES.VICTORY);
  // 5 earned and 7 from the event make 12. Had the lost level paid too, it would be 19.
  expect(player.game.rewards).toMatchObject({ hard: 12, soft: 2 });
});

test('while a second book has replaced the first, a won level gives stickers for that one', () => {
  const player = new Player({ level: 21 });
  vandrel.stickersBook2 = { getLevelReward: () => 3 };
  StickersBook2LevelsAdapter.SubscribeToEvents();
  player.opens();
  vandrel.eventBus.trigger('outcome', OUTCOMES.VICTORY);
  expect([player.game.rewards.stickers, player.game.rewards.stickers2]).toEqual([undefined, 3]);
});

test('soft coins that are spent are points of the event that counts them, and refused ones are not', () => {
  const { mission } = meet('SoftFeast', SoftFeastAdapter);
  const { user } = vandrel;
  user.setSoft(50, false, { event: 'gift' });
  user.onCantTakeSoft = () => {};
  expect([30, 30].map((price) => user.spendSoft('hint', price, { source: new Node() }))).toEqual([
    true,
    false,
  ]);
  // The first 30 leave 20 of 50, too few for the second, so only 30 points are counted.
  expect([user.soft, mission.result]).toEqual([20, 30]);
});
