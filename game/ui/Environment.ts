import { EventEmitter } from '../core/EventEmitter';
import { toArray } from '../core/lists';
import { levels, vandrel } from '../vandrel';

/**
 * Where the player is: scene, episode, level, location and window. Raises "changeScene" with the scene's name, and
 * "update" for each of the others.
 */
export class Environment extends EventEmitter<{ changeScene: [scene: string]; update: [] }> {
  static readonly SCENE_LOADER = 'loaderScene';
  static readonly SCENE_MAIN = 'main';
  static readonly SCENE_GAME = 'game';
  static readonly SCENE_DAILY_CUP = 'dailycup';
  static readonly SCENE_CHAT = 'chat';
  static readonly SCENE_EDITOR = 'editor';
  static readonly SCENE_ADMINISTRATOR = 'administrator';
  static readonly SCENE_ATLAS_ANALYZER = 'atlasanalyzer';
  static readonly SCENE_COMICS = 'comics';
  static readonly SCENE_BONUS_WORLD = 'bonusworld';
  static readonly SCENE_SLOT_MACHINE = 'slotmachine';
  static readonly SCENE_MINE = 'mine';
  static readonly SCENE_PINBALL = 'pinball';
  static readonly SCENE_EVENT_HUNT = 'eventHunt';
  static readonly SCENE_WEEKLY_TOURNAMENT = 'weeklyTournament';

  scene?: string;
  /** The scene of a cup gives the type of its levels. */
  episodeNo: number | string;
  levelNo: number;
  /** "main" for the main location. */
  locationId?: string;

  constructor() {
    super();
    const { episode, level } = levels.user.currentPhysicalLevel;
    this.episodeNo = episode;
    this.levelNo = level;
  }

  setScene(scene: string): void {
    this.scene = scene;
    this.trigger('changeScene', scene);
  }

  setLevel(levelNo: number): void {
    this.levelNo = levelNo;
    this.trigger('update');
  }

  setEpisode(episodeNo: number | string): void {
    this.episodeNo = episodeNo;
    this.trigger('update');
  }

  setLocationId(locationId: string): void {
    this.locationId = locationId;
    this.trigger('update');
  }

  getScene(): string | undefined {
    return this.scene;
  }

  getActiveWindow(): string | undefined {
    return vandrel.focusManager?.currentWindow()?.name || undefined;
  }

  /** What error reports and telemetry call the player's screen. */
  getScreen(): string | undefined {
    return this.getActiveWindow() ?? this.scene;
  }

  hasScene(scenes: readonly string[]): boolean {
    return scenes.includes(this.scene as string);
  }

  /** Episodes are listed as texts. */
  hasEpisode(episodes: string | readonly string[]): boolean {
    return toArray(episodes as string | string[]).includes(String(this.episodeNo));
  }

  isLoaderScene(): boolean {
    return this.scene === Environment.SCENE_LOADER;
  }
  isMainScene(): boolean {
    return this.scene === Environment.SCENE_MAIN;
  }
  isGameScene(): boolean {
    return this.scene === Environment.SCENE_GAME;
  }
  isDailyCupScene(): boolean {
    return this.scene === Environment.SCENE_DAILY_CUP;
  }
  isChatScene(): boolean {
    return this.scene === Environment.SCENE_CHAT;
  }
  isEditorScene(): boolean {
    return this.scene === Environment.SCENE_EDITOR;
  }
  isAdministratorScene(): boolean {
    return this.scene === Environment.SCENE_ADMINISTRATOR;
  }
  isAtlasAnalyzerScene(): boolean {
    return this.scene === Environment.SCENE_ATLAS_ANALYZER;
  }
  isComicsScene(): boolean {
    return this.scene === Environment.SCENE_COMICS;
  }
  isBonusWorldScene(): boolean {
    return this.scene === Environment.SCENE_BONUS_WORLD;
  }
  isSlotMachineScene(): boolean {
    return this.scene === Environment.SCENE_SLOT_MACHINE;
  }
  isMineScene(): boolean {
    return this.scene === Environment.SCENE_MINE;
  }
  isPinballScene(): boolean {
    return this.scene === Environment.SCENE_PINBALL;
  }
  isEventHuntScene(): boolean {
    return this.scene === Environment.SCENE_EVENT_HUNT;
  }
  isSceneWithPreview(): boolean {
    return this.isEditorScene() || this.isAdministratorScene();
  }

  /** For projects that follow their windows here. */
  onOpenWindow(): void {}
  onCloseWindow(): void {}
}
