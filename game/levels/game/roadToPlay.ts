import type { Next } from '../../core/ActionPlayer';
import { getRunningScene } from '../../media/runningScene';
import { doOrGiveUp } from '../../network/giveUp';
import type { SceneNode } from '../../scenes/components/sceneNode';
import { windowStep } from '../../scenes/focus/windowStep';
import { Prefab } from '../../scenes/prefabs/Prefab';
import { levels, vandrel } from '../../vandrel';
import type { Level } from '../model/Level';
import { LevelStartWindow } from '../windows/LevelStartWindow';
import { isEnoughLives, offerLives } from './lives';

/** What the start window gives on to the game. */
export interface GameOptions {
  /** Run when the intro has ended. */
  afterStartActions?: ((next: Next) => void)[];
  /** So many boosters of each kind were chosen in the start window, in games that let the player do so. */
  boostersBefore?: Readonly<Record<string, number>>;
}

export interface PlayWish {
  /** The player's current level if none is given. */
  level?: Level;
  /** It pays more, and is lost by leaving it. */
  danger?: boolean;
  /** False: no ad comes before. */
  interstitial?: boolean;
}

/** From the wish to play to the level on the screen: an ad, the start window of special levels, the game scene. */
export function wantsToPlay(done: Next, wish: PlayWish = {}): void {
  const { focusManager, rewardedAdsManager } = vandrel;
  const level = wish.level ?? levels.user.getCurrentLevel();
  if (!isEnoughLives(level)) {
    focusManager.compound(done, offerLives);
    return;
  }
  const showAd = (next: Next) => {
    if (wish.interstitial === false) next();
    else rewardedAdsManager.showInterstitial({ limit: 'interstitial', placement: 'inter_play' }, next);
  };
  const open = (next: Next) => {
    // The name of a special pack is no number, and never too high.
    if (Number(level.episodeNo) >= levels.user.getEpisodesAmount()) next();
    else if (LevelStartWindow.isAvailable(level)) {
      focusManager.showControlsWhileFocused('MenuBarGoldItem');
      windowStep(() => new LevelStartWindow(level.getStartWindowOptions()))(next);
    } else level.play(next);
  };
  focusManager.compound(done, [showAd, open]);
}

export function openGameScene(level: Level, done: Next, gameOptions?: GameOptions): void {
  const { playButton, meta } = vandrel;
  if (playButton && meta.selectedLocationId !== meta.getMainLocationId()) {
    playButton.playedFromLocationId = meta.selectedLocationId;
    meta.switchLocation(meta.getMainLocationId());
  }
  // Levels that follow each other without a window share one background.
  const isChained = vandrel.Game.currentGame?.shouldSkipVictoryWindow();
  const styling = isChained ? getRunningScene()?.sceneComponent?.styling : undefined;
  const args = [{ level, gameOptions, styling }];
  const scene = doOrGiveUp(() => Prefab.instantiate(vandrel.GameScene, { args }));
  vandrel.scenes.replaceScene(scene as unknown as SceneNode, done);
}
