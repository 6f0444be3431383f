/*
 * Sends the player onward once a level is over. Until setIntent is called, playIntent goes back,
 * and goBack tries in turn the location that play was started from, the scene of a contest, a
 * mission, and the main location. A later setIntent replaces the options too, so those of an
 * earlier call are dropped.
 */
import { bundles } from '../../bundles/catalogue';
import type { VirtualJson } from '../../bundles/VirtualJson';
import type { Next } from '../../core/ActionPlayer';
import { vandrel } from '../../vandrel';
import type { Level } from '../model/Level';
import { type PlayWish, wantsToPlay } from './roadToPlay';

type Intent = 0 | 1 | 2;

/** Knows where the player goes after the level. The windows of the outcome decide; the last word counts. */
export class Boatswain {
  static readonly RETURN_INTENT = 0;
  static readonly NEXT_INTENT = 1;
  static readonly REPLAY_INTENT = 2;

  intent: Intent = Boatswain.RETURN_INTENT;
  intentOptions: PlayWish = {};

  constructor(readonly level: Level) {}

  setIntent(intent: Intent, options: PlayWish = {}): void {
    this.intent = intent;
    this.intentOptions = options;
  }

  /** Calls back when the player is there. */
  playIntent(done: Next): void {
    // The options reach only this branch; a replay passes the level itself instead.
    if (this.intent === Boatswain.NEXT_INTENT) wantsToPlay(done, this.intentOptions);
    else if (this.intent === Boatswain.REPLAY_INTENT) wantsToPlay(done, { level: this.level });
    else this.goBack(done);
  }

  private goBack(done: Next): void {
    const { playButton, meta, scenes, missionManager } = vandrel;
    const origin = playButton?.playedFromLocationId;
    if (playButton && origin !== undefined) {
      // Cleared before the move, so an origin serves one return. Without this, the next level's
      // end would lead to the same place again.
      playButton.playedFromLocationId = undefined;
      vandrel.silentIntro = true;
      meta.switchLocation(origin);
      meta.gotoLocationScene(done);
      return;
    }
    const mission = missionManager.getMissionWithIntent();
    const ownScene = findOwnScene(this.level);
    if (ownScene) scenes.replaceScene(ownScene, done);
    else if (mission?.logic?.willUseIntent?.(this.level)) mission.useMissionIntent(done);
    else meta.gotoMainLocation(done);
  }
}

/** Levels of a contest lead back to its table. */
function findOwnScene(level: Level): VirtualJson | undefined {
  // Read before the level's kind is known, so even a plain level needs the main bundle here.
  const { dailycupscene_prefab_json, weeklytournamentscene_prefab_json } = bundles.main!.jsons;
  if (level.isDailyCup()) return dailycupscene_prefab_json;
  return level.isWeeklyTournamentLevel() ? weeklytournamentscene_prefab_json : undefined;
}
