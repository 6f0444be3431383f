import { atOnce, type Next } from '../../core/ActionPlayer';
import { wait } from '../../core/callbacks';
import { isKnockoutGame } from '../../core/texts';
import { COMICSES, ComicsScene } from '../../hud/comics/ComicsScene';
import type { TapToSkip } from '../../hud/TapToSkip';
import type { Mission } from '../../missions';
import type { ControlName } from '../../scenes/focus/HudControls';
import { windowStep } from '../../scenes/focus/windowStep';
import { Plot } from '../../scenes/stage/Plot';
import { bringNear } from '../../scenes/windows/bringNear';
import { vandrel } from '../../vandrel';
import type { HoseLocation } from '../../words/map/HoseLocation';
import type { GameBase } from '../game/GameBase';
import type { GameSceneComponent } from '../scene/GameSceneComponent';
import { OUTCOME_FOCUS, VictoryWindowRewards } from '../windows/VictoryWindowRewards';
import { OUTCOMES } from './outcomes';
import { postActivity, ReportLevelOutcomeAction } from './ReportLevelOutcomeAction';
import { SaveFinalResultsAction } from './SaveFinalResultsAction';
import { ShowOutcomeWindow } from './ShowOutcomeWindow';

const CONGRATULATION_MS = 650;

/**
 * From the last letter to the map: the level counts, its window shows, and what was won flies to the counters. All under
 * one focus, also while the scenes change, so that nothing of the next scene begins before this has ended.
 */
export function animateOutcome(component: GameSceneComponent): void {
  const { focusManager, missionManager } = vandrel;
  if (focusManager.isFocused()) return;
  const { game } = component;
  const { HideAnimations, RateWindowAction } = vandrel;
  const isVictory = game.outcome === OUTCOMES.VICTORY;
  const hasWindow = isVictory && !game.shouldSkipVictoryWindow();
  const missions = missionManager.getRunningMissions();
  let rewards: VictoryWindowRewards | undefined;
  let controls: ControlName[] = [];
  let tapToSkip: TapToSkip | undefined;
  const payLeftMoves = (next: Next) => {
    tapToSkip = component.createTapToSkip(next);
    game.bonusByLeftMoves(next);
  };
  const steps = [
    hasWindow && ((next: Next) => VictoryMessageAction(game, next)),
    isVictory && game.needBonusByLeftMoves() && payLeftMoves,
    atOnce(() => tapToSkip?.hide()),
    atOnce(() => game.stop()),
    (next: Next) => SaveFinalResultsAction(game, next),
    // In the same moment: an app that is killed from here on has both the level and its rewards.
    hasWindow &&
      atOnce(() => {
        rewards = new VictoryWindowRewards();
      }),
    (next: Next) => HideAnimations(component, next),
    !isKnockoutGame() && atOnce(() => missionManager.run()),
    (next: Next) => ReportLevelOutcomeAction(game, next),
    isVictory && atOnce(() => postActivity(game)),
    (next: Next) => ShowOutcomeWindow(game, rewards, next),
    (next: Next) => game.boatswain.playIntent(next),
    atOnce(() => {
      controls = component.getMainSceneSideBarControls();
      focusManager.showControlsWhileFocused(controls);
    }),
    (next: Next) => receiveRewards(rewards, missions, next),
    atOnce(() => focusManager.hideControlsTemporary(controls)),
    atOnce(() => rewards?.removeFromParent()),
    isVictory && ComicsAction,
    isVictory && ((next: Next) => Plot.finishLevelDialogue(next, game.level)),
    isVictory && ((next: Next) => RateWindowAction(game, next)),
    LeaguesUpgradeAction,
    StickersRewardAction,
  ];
  const actions = steps.filter((step) => step !== false);
  focusManager.display({ focus: OUTCOME_FOCUS, actions });
}

function VictoryMessageAction(game: GameBase, next: Next): void {
  vandrel.effects.fire('game.victory.congratulate');
  // The clock of a bonus level and the last hint end a level at once.
  bringNear(['victory_window', 'fireworks']);
  game.counter.setTimeout(next, CONGRATULATION_MS);
}

/** Goes on when the level's rewards and those of the missions that it counted for have landed. */
function receiveRewards(
  rewards: VictoryWindowRewards | undefined,
  missions: readonly Mission[],
  next: Next,
): void {
  const collecting = missions.flatMap(({ logic }) => (logic?.receiveRewards ? [logic] : []));
  const landed = wait(1 + collecting.length, next)!;
  // The pack opens when all has landed: no spinner should come between.
  if (vandrel.stickersBook?.newStickers?.length) vandrel.StickersRewardWindow.preload();
  vandrel.eventBus.trigger('victoryRewardsReceive');
  if (rewards && !rewards.isReceived()) rewards.receiveRewards(landed);
  else landed();
  for (const logic of collecting) logic.receiveRewards!(landed);
}

/** After the last level of a page, unless that was the last page. */
function ComicsAction(next: Next): void {
  const { meta, focusManager } = vandrel;
  const map = meta.getSelectedLocation() as Partial<HoseLocation> | undefined;
  const isPageOver = map?.isCompleted?.() && !map.isLocationCompleted?.();
  const comics = isPageOver && (COMICSES[`finishEpisode${map?.stage}`] ?? COMICSES.finishEpisode);
  if (!comics) {
    next();
    return;
  }
  focusManager.compound(next, [
    (told) => ComicsScene.showComics(told, comics),
    (back) => meta.gotoMainLocation(back),
  ]);
}

function LeaguesUpgradeAction(next: Next): void {
  const { leagues } = vandrel;
  if (leagues?.wantsLeaguesUpgradeWindow) leagues.onChangeLeague(next);
  else next();
}

function StickersRewardAction(next: Next): void {
  const { stickersBook, StickersRewardWindow } = vandrel;
  if (!stickersBook?.newStickers?.length) {
    next();
    return;
  }
  windowStep(() => new StickersRewardWindow())(next);
}
