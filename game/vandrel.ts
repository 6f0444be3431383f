/**
 * The one namespace of the game: what every service is called, and where its class lives.
 *
 * Modules import classes and functions from each other directly. A *service* (an object that start-up makes)
 * is read from here, inside a function, when it is needed: while a module loads there are none.
 */

import type { Connector } from '#connector';
import type * as engine from '#engine';
import type { ResourceProcessor } from './boot/ResourceProcessor';
import type * as bundlesRoom from './bundles';
import type { BundleLoader } from './bundles/BundleLoader';
import type * as coreRoom from './core';
import type { BootConfig } from './core/config';
import type { EventEmitter } from './core/EventEmitter';
import type { GameEvents } from './core/GameEvents';
import type { Timeouts } from './core/Timeouts';
import type * as featuresRoom from './features';
import type { PlayButton } from './features/playbutton/PlayButton';
import type * as hudRoom from './hud';
import type { Aims } from './hud/aims/Aims';
import type { MenuBar } from './hud/menubar';
import type { Exclamation, Notification, TooltipManager } from './hud/notices';
import type { Persist } from './hud/Persist';
import type { CenterHint, PersonsLibrary } from './hud/persons';
import type { SideBar } from './hud/sidebar';
import type { SkinManager } from './hud/skins/SkinManager';
import type { Toolbar } from './hud/toolbar';
import type * as levelsRoom from './levels';
import type { Boosters } from './levels/boosters/Boosters';
import type { AvailableMove } from './levels/game/AvailableMove';
import type { LevelSave } from './levels/game/GameBase';
import type { LevelType } from './levels/model/Level';
import type { ServerFlags } from './levels/model/ServerFlags';
import type { User as LevelsUser } from './levels/model/User';
import type { UserStatus } from './levels/model/UserStatus';
import type * as mediaRoom from './media';
import type { Audio } from './media/Audio';
import type { Effects } from './media/Effects';
import type { GameManager } from './media/GameManager';
import type { Haptics } from './media/Haptics';
import type { ResolutionManager } from './media/ResolutionManager';
import type * as missionsRoom from './missions';
import type { EventManager } from './missions/calendar/EventManager';
import type { Placements } from './missions/placements/Placements';
import type * as networkRoom from './network';
import type { ConsoleStream } from './network/ConsoleStream';
import type * as playerRoom from './player';
import type { Country } from './player/account/Country';
import type { Exp } from './player/account/Exp';
import type { Settings } from './player/account/Settings';
import type { Flags } from './player/Flags';
import type { GameModes } from './player/GameModes';
import type { Meta } from './player/locations/Meta';
import type { ABExperiments } from './player/stats/ABExperiments';
import type { FraudDetector } from './player/stats/FraudDetector';
import type { Information } from './player/stats/Information';
import type { KpiLogger } from './player/stats/KpiLogger';
import type { MetricsLogger } from './player/stats/MetricsLogger';
import type { PersonalBest } from './player/stats/PersonalBest';
import type { PlaySession } from './player/stats/PlaySession';
import type { Scoring } from './player/stats/Scoring';
import type { UserIdsHistory } from './player/stats/UserIdsHistory';
import type { DataLoader } from './player/store/DataLoader';
import type { DataSlots } from './player/store/DataSlots';
import type { SyncedStorage } from './player/store/SyncedStorage';
import type { SyncTable } from './player/sync/SyncAdapters';
import type * as scenesRoom from './scenes';
import type { FocusManager } from './scenes/focus/FocusManager';
import type { LazyAssets } from './scenes/lazy/LazyAssets';
import type { LoadingModel } from './scenes/loader/LoadingModel';
import type { Scenes } from './scenes/stage/Scenes';
import type * as shopRoom from './shop';
import type { AdsLimits, BannerAd, RewardedAdsManager, VipAdsAdapter } from './shop/ads';
import type { NoAds } from './shop/noads';
import type { PaymentsHistory } from './shop/purchases/PaymentsHistory';
import type { PaymentsLogic } from './shop/purchases/PaymentsLogic';
import type * as socialRoom from './social';
import type { FriendRequests } from './social/friends/FriendRequests';
import type { FriendSorter } from './social/friends/FriendSorter';
import type { Friends } from './social/friends/Friends';
import type { Requests } from './social/friends/Requests';
import type { Activities } from './social/platform/Activities';
import type { AppTracking } from './social/platform/AppTracking';
import type { PlatformLogic } from './social/platform/PlatformLogic';
import type { UserPermissions } from './social/platform/UserPermissions';
import type * as systemRoom from './system';
import type { PlayInTwoTabs } from './system/twotabs/PlayInTwoTabs';
import type * as tutorialsRoom from './tutorials';
import type { Forces, Tutorial, TutorialInfo } from './tutorials';
import type * as uiRoom from './ui';
import type { Environment } from './ui/Environment';
import type { InputDispatcher } from './ui/input/InputDispatcher';
import type { PointerManager } from './ui/input/PointerManager';
import type { ShadowModel } from './ui/ShadowModel';
import type * as wordsRoom from './words';
import type { CookieJar } from './words/jar/CookieJar';

/** Made by start-up in a fixed order (`boot/services.ts`), in which later ones may use earlier ones. */
export interface Services {
  dataLoader: DataLoader;
  dataVersion: playerRoom.DataVersion;
  backwardCompatibility: playerRoom.BackwardCompatibility;
  platformLogic: PlatformLogic;

  bundleLoader: BundleLoader;
  timeouts: Timeouts;
  flags: Flags;
  gameModes: GameModes;
  eventBus: EventEmitter<GameEvents>;
  notification: Notification;
  gameManager: GameManager;
  country: Country;
  permissions: UserPermissions;
  activities: Activities;
  exclamation: Exclamation;
  tooltipManager: TooltipManager;
  menuBar: MenuBar;
  sideBar: SideBar;
  toolbar: Toolbar;
  persist: Persist;
  centerHint: CenterHint;
  aims: Aims;
  resolution: ResolutionManager;
  metrics: MetricsLogger;
  scoring: Scoring;
  syncedStorage: SyncedStorage;
  dataSlots: DataSlots;
  abExperiments: ABExperiments;
  userDelete: systemRoom.UserDelete;
  playInTwoTabs: PlayInTwoTabs;
  newVersionChecker: missionsRoom.NewVersionChecker;
  kpi: KpiLogger;
  focusManager: FocusManager;
  playSession: PlaySession;
  persons: PersonsLibrary;
  info: Information;
  userIdsHistory: UserIdsHistory;
  personalBest: PersonalBest;
  fraudDetector: FraudDetector;
  paymentsLogic: PaymentsLogic;
  paymentsHistory: PaymentsHistory;
  rewardedAdsManager: RewardedAdsManager;
  adsLimits: AdsLimits;
  offerManager: shopRoom.OfferManager;
  subscription: shopRoom.Subscription;
  vipAdsAdapter: VipAdsAdapter;
  appTracking: AppTracking;
  promoCodes: shopRoom.PromoCodes;
  bannerAd: BannerAd;
  restoreProgress: systemRoom.RestoreProgress;
  settings: Settings;
  user: LevelsUser;
  environment: Environment;
  meta: Meta;
  consoleStream: ConsoleStream;
  lazyAssets: LazyAssets;
  scenes: Scenes;
  skins: SkinManager;
  shadow: ShadowModel;
  loading: LoadingModel;
  audio: Audio;
  effects: Effects;
  haptics: Haptics;
  boosters: Boosters;
  eventManager: EventManager;
  missionManager: missionsRoom.MissionManager;
  competitionStatistics: missionsRoom.CompetitionStatistics;
  bots: missionsRoom.Bots;
  friends: Friends;
  requests: Requests;
  scoreTracker: socialRoom.ScoreTracker;
  crossPromo: socialRoom.CrossPromo;
  instantTournament: socialRoom.InstantTournament;
  chat: socialRoom.Chat;
  exp: Exp;
  userStatus: UserStatus;
  serverFlags: ServerFlags;
  availableMove: AvailableMove;
  inputDispatcher: InputDispatcher;
  pointerManager: PointerManager;
  tutorial: Tutorial;
  forces: Forces;
  placements: Placements;
}

type Rooms = typeof coreRoom &
  typeof networkRoom &
  typeof bundlesRoom &
  typeof mediaRoom &
  typeof uiRoom &
  typeof scenesRoom &
  typeof playerRoom &
  typeof hudRoom &
  typeof tutorialsRoom &
  typeof levelsRoom &
  typeof wordsRoom &
  typeof shopRoom &
  typeof missionsRoom &
  typeof socialRoom &
  typeof systemRoom &
  typeof featuresRoom;

/** What only another build or a tool puts on `vandrel`. Whoever asks for one names it here from its own file. */
// biome-ignore lint/suspicious/noEmptyInterface: its members come from their users
export interface Optionals {}

/** What the rooms' `index.ts` export stands here too, for plugin scripts, the console and tests. */
export type Vandrel = Services &
  Rooms &
  Optionals &
  Omit<typeof engine, keyof Rooms | keyof Services> & {
    Base: typeof engine.Node;
    MIN_FRAME_SIZE: number;
    /** A frame that is smaller is one that the host has not finished yet. A platform's logic may raise it. */
    SETUP_RESOLUTION_MIN_FRAME_SIZE: number;
    SETUP_RESOLUTION_MIN_FRAME_SIZE_FS: number;
    ResourceProcessor: typeof ResourceProcessor;
    config: BootConfig;
    /** Pixels of the resource files for one unit of the scene: 1 until start-up has chosen the files. */
    resolutionScale: number;
    /** True from the end of start-up on. */
    allInitialized?: boolean;
    timeStart?: number;
    /** The first scene shows without its opening animation. */
    silentIntro?: boolean;
    /** Set in the console of a debug build: the servers answer as to a player of this country. */
    debugCountry?: string;
    playButton?: PlayButton;
    miniGame?: featuresRoom.MiniGame;
    flyingAd?: featuresRoom.FlyingAd;
    weeklyGoals?: featuresRoom.WeeklyGoals;
    noAds?: NoAds;
    rewardedPromoTracker?: featuresRoom.RewardedPromoTracker;
    chatPresents?: socialRoom.ChatPresents;
    dailyCup?: featuresRoom.Cup;
    leagues?: featuresRoom.Leagues;
    stickersBook?: featuresRoom.StickersBook;
    /** Takes the first one's place, in games that have it. */
    stickersBook2?: featuresRoom.SecondStickersBook;
    /** Set by a tool that has loaded a snapshot of a player's state. */
    loadedSnapshot?: {
      tutorial?: TutorialInfo;
      games?: LevelSave & { episode: number; level: number };
      scene?: { location: playerRoom.LocationId; episodeNo: number; levelNo: number; levelType?: LevelType };
      ads?: { running?: boolean };
    };
    wantsImportProgress?: systemRoom.PendingImport;
    gameLevel?: featuresRoom.GameLevel;
  };

/** The second namespace: what belongs to the player's way through the levels. */
export interface Levels {
  user: LevelsUser;
  cookieJar: CookieJar;
  friendSorter: FriendSorter;
  friendRequests: FriendRequests;
}

declare global {
  /** Loaded by the page after the game: read it inside functions only. */
  var connector: Connector<SyncTable>;
}

export const vandrel = {
  resolutionScale: 1,
  MIN_FRAME_SIZE: 100,
  SETUP_RESOLUTION_MIN_FRAME_SIZE: 150,
  SETUP_RESOLUTION_MIN_FRAME_SIZE_FS: 350,
} as Vandrel;
export const levels = {} as Levels;

// A plugin script's `import { vandrel } from '#game'` reads the member of that name.
Object.assign(vandrel, { vandrel, levels });
