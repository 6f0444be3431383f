import { pool } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import type { VirtualUrl } from '../../bundles/VirtualUrl';
import type { Next } from '../../core/ActionPlayer';
import { vandrelEvents } from '../../core/vandrelEvents';
import type { ScoreBarView } from '../../features/score_bar';
import { ExclamationView } from '../../hud/notices';
import { findSideBar } from '../../hud/sidebar';
import { TAP_TO_SKIP_STYLE, TapToSkip } from '../../hud/TapToSkip';
import { ScriptComponent } from '../../scenes/components/ScriptComponent';
import type { SceneMusic, SceneNode } from '../../scenes/components/sceneNode';
import type { ControlName } from '../../scenes/focus/HudControls';
import { PrefabBuilder } from '../../scenes/prefabs/PrefabBuilder';
import { registerComponent } from '../../scenes/prefabs/registry';
import { Environment } from '../../ui/Environment';
import { forMode } from '../../ui/layout/forMode';
import { levels, vandrel } from '../../vandrel';
import type { WordGame } from '../../words/WordGame';
import type { GameOptions } from '../game/roadToPlay';
import { Level } from '../model/Level';
import { animateOutcome } from '../outcome/animateOutcome';
import { GameMessageView } from './GameMessageView';
import { GAME_SCENE_STYLE, type GameStyling, getBackgroundStyles } from './gameSceneStyling';
import { fetchBackground } from './nextBackground';

declare module '../../hud/skins/SkinManager' {
  interface SkinSlots {
    gameAudio: VirtualUrl;
  }
}

/** What a level's scene is opened with. */
export interface GameSceneArguments {
  level: Level;
  gameOptions?: GameOptions;
  /** Look of the level before, when this one follows it without a window. */
  styling?: GameStyling;
}

const EXCLAMATION_ZORDER = 30;

/** The scene in which one level is played: makes the running game, and leads in and out of it. */
export class GameSceneComponent extends ScriptComponent<{ args: unknown }, SceneNode> {
  level!: Level;
  gameOptions?: GameOptions;
  styling!: GameStyling;
  audioStyles!: SceneMusic;
  bundles!: string[];
  game!: WordGame;
  scoreBarView?: ScoreBarView;
  exclamationView?: ExclamationView;

  override onCreate(): void {
    const [given] = PrefabBuilder.resolveProperty<[GameSceneArguments]>(this.options.args, this.context);
    this.level = given.level;
    this.gameOptions = given.gameOptions;
    this.styling = given.styling ?? getBackgroundStyles(given.level);
    this.audioStyles = this.getAudioStyles();
    this.bundles = this.listBundles();
  }

  override onAttach(): void {
    const scene = this.node.sceneComponent!;
    scene.setStyling(this.styling);
    scene.setAudioStyles(this.audioStyles);
    scene.setBundles(this.bundles);
    scene.setGameplay(true);
    const { episodeNo, levelNo } = this.level;
    if (episodeNo === 0 && levelNo === 0 && vandrel.user.isFirstSession()) scene.atlasPages = 1;
  }

  private getAudioStyles(): SceneMusic {
    const { delay, fadeIn } = GAME_SCENE_STYLE.sound;
    return { res: vandrel.skins.getSlot('gameAudio') ?? this.styling.music, delay, fadeIn };
  }

  private listBundles(): string[] {
    const { resolution, settings, missionManager } = vandrel;
    const ofLevel = [
      'game',
      `game_background_${resolution.isHorizontal() ? 'horizontal' : 'vertical'}`,
      this.styling.bundle,
      this.level.bundleId(),
      this.level.getImageBundle(),
    ].filter((name) => name !== undefined);
    const names = [
      ...withCellSkins(ofLevel, this.level.meta.cellSkins),
      `letters_${settings.language}`,
      `extra_${settings.language}`,
      ...missionManager.getRunningMissions().flatMap(({ levelBundles = [] }) => levelBundles),
    ];
    return names.filter((name) => name in bundles);
  }

  // The level

  override onBeforeSceneLoaded(): void {
    const { level, gameOptions } = this;
    const { environment } = vandrel;
    environment.setLevel(level.levelNo);
    environment.setEpisode(level.episodeNo);
    environment.setScene(Environment.SCENE_GAME);
    level.setupContent();
    this.game = new vandrel.Game(level, gameOptions);
  }

  override onSceneLoaded(): void {
    const { node, game, level } = this;
    const { cookieJar } = levels;
    vandrel.availableMove.pause('intro');
    if (cookieJar?.shouldBeVisible()) cookieJar.setVisible();
    if (game.scoreBar) {
      this.scoreBarView = new vandrel.ScoreBarView(game.scoreBar);
      node.addChild(this.scoreBarView);
    }
    game.on('haveOutcome', () => this.animateOutcome(), node);
    // What the level before has left in them may look different here.
    pool.drainAllPools();
    game.initPool();
    if (level.isRegular() || level.isBonusWorldLevel()) {
      vandrel.metrics.logEvent(vandrelEvents.STATS.LEVEL_START, game.getLevelStatsParams());
    }
    game.on('showMessage', (key: string) => this.onGameMessage(key), node);
    this.exclamationView = new ExclamationView();
    node.addChild(this.exclamationView, EXCLAMATION_ZORDER);
    this.exclamationView.setAlignment(GAME_SCENE_STYLE.exclamation);
    if (vandrel.flyingAd) node.addChild(new vandrel.FlyingAdView());
    // The next level keeps this background where no window comes between.
    if (level.isRegular() && !game.shouldSkipVictoryWindow()) {
      const next = Level.CreateByNumber(level.getHumanReadableNumber());
      vandrel.focusManager.whenFreeFocus(node.createListener(() => fetchBackground(next)));
    }
  }

  override onPlayIntro(done: Next, silent?: boolean): boolean {
    const { game } = this;
    game.introPlaying = true;
    const end = () => {
      game.introPlaying = false;
      vandrel.availableMove.resume('intro');
      done();
    };
    const actions = game.listIntroActions().map((action) => (next: Next) => action(next, silent));
    vandrel.focusManager.compound(end, actions);
    return true;
  }

  override onResize(): void {
    this.node.sceneComponent!.changeStyling(getBackgroundStyles(this.level));
  }

  onGameMessage(key: string): void {
    this.node.addChild(new GameMessageView(key));
  }

  // The way out

  animateOutcome(): void {
    animateOutcome(this);
  }

  /** Icons of the map, once the level has led back to it. */
  getMainSceneSideBarControls(): ControlName[] {
    if (!vandrel.environment.isMainScene()) return [];
    return findSideBar()?.getControls() ?? [];
  }

  /** For what the player need not watch to its end. */
  createTapToSkip(onSkip: () => void): TapToSkip {
    const prompt = new TapToSkip({ text: Messages.get('TapToSkip'), onSkip });
    this.node.addChild(prompt, EXCLAMATION_ZORDER);
    prompt.setAlignment(TAP_TO_SKIP_STYLE);
    prompt.y += forMode(GAME_SCENE_STYLE.tapToSkip.lift);
    prompt.show();
    return prompt;
  }

  override onCloseAction(): boolean {
    const { game } = this;
    if (game) {
      vandrel.focusManager.display({ focus: 'GameSceneCloseAction', action: (next) => game.leave(next) });
    }
    return true;
  }

  /** The music goes on when the next level follows at once. */
  override onTransitionAnimationDidStart(): boolean {
    return Boolean(this.game?.shouldSkipVictoryWindow());
  }

  override onDestroy(): void {
    this.game?.stop();
    if (vandrel.Game.currentGame === this.game) vandrel.Game.currentGame = undefined;
  }
}

/** A skin of cells, such as "cells_reskin_snow", takes the place of the bundle that it is made after. */
function withCellSkins(names: readonly string[], skins: readonly string[] = []): string[] {
  const list = [...names];
  for (const skin of skins.filter((name) => name in bundles)) {
    const place = list.indexOf(skin.split('_reskin')[0]!);
    if (place > 0) list[place] = skin;
    else if (place < 0) list.splice(-1, 0, skin);
  }
  return list;
}

registerComponent('GameSceneComponent', GameSceneComponent);
