import { BundleLoader } from '../bundles/BundleLoader';
import { attempt } from '../core/callbacks';
import { EventEmitter } from '../core/EventEmitter';
import { InitByFeature, InitByType } from '../core/startHooks';
import { Timeouts } from '../core/Timeouts';
import { Aims } from '../hud/aims/Aims';
import { MenuBar } from '../hud/menubar';
import { Exclamation, Notification, TooltipManager } from '../hud/notices';
import { Persist } from '../hud/Persist';
import { CenterHint, PersonsLibrary } from '../hud/persons';
import { SideBar } from '../hud/sidebar';
import { SkinManager } from '../hud/skins/SkinManager';
import { Toolbar } from '../hud/toolbar';
import { Boosters } from '../levels/boosters/Boosters';
import { AvailableMove } from '../levels/game/AvailableMove';
import { ServerFlags } from '../levels/model/ServerFlags';
import { User } from '../levels/model/User';
import { UserStatus } from '../levels/model/UserStatus';
import { Audio } from '../media/Audio';
import { GameManager } from '../media/GameManager';
import { Haptics } from '../media/Haptics';
import { ResolutionManager } from '../media/ResolutionManager';
import { EventManager } from '../missions/calendar/EventManager';
import { Bots } from '../missions/competition/Bots';
import { CompetitionStatistics } from '../missions/competition/CompetitionStatistics';
import { Mission } from '../missions/model/Mission';
import { MissionManager } from '../missions/model/MissionManager';
import { Placements } from '../missions/placements/Placements';
import { NewVersionChecker } from '../missions/version/NewVersionChecker';
import { ConsoleStream } from '../network/ConsoleStream';
import { Country } from '../player/account/Country';
import { ExpHelper } from '../player/account/ExpHelper';
import { Settings } from '../player/account/Settings';
import { Flags } from '../player/Flags';
import { GameModes } from '../player/GameModes';
import { Meta } from '../player/locations/Meta';
import { ABExperiments } from '../player/stats/ABExperiments';
import { Information } from '../player/stats/Information';
import { KpiLogger } from '../player/stats/KpiLogger';
import { MetricsLogger } from '../player/stats/MetricsLogger';
import { PersonalBest } from '../player/stats/PersonalBest';
import { PlaySession } from '../player/stats/PlaySession';
import { Scoring } from '../player/stats/Scoring';
import { UserIdsHistory } from '../player/stats/UserIdsHistory';
import { DataSlots } from '../player/store/DataSlots';
import { SyncedStorage } from '../player/store/SyncedStorage';
import { FocusManager } from '../scenes/focus/FocusManager';
import { LazyAssets } from '../scenes/lazy/LazyAssets';
import { LoadingModel } from '../scenes/loader/LoadingModel';
import { Scenes } from '../scenes/stage/Scenes';
import { AdsLimits, RewardedAdOverlay, RewardedAdsManager, VipAdsAdapter } from '../shop/ads';
import { OfferManager, Offers } from '../shop/offers';
import { Products } from '../shop/products/Products';
import { VirtualProducts } from '../shop/products/VirtualProducts';
import { PaymentsHistory } from '../shop/purchases/PaymentsHistory';
import { PaymentsLogic } from '../shop/purchases/PaymentsLogic';
import { Subscription } from '../shop/subscription';
import { Chat } from '../social/chat/Chat';
import { CrossPromo } from '../social/crosspromo/CrossPromo';
import { FriendRequests } from '../social/friends/FriendRequests';
import { FriendSorter } from '../social/friends/FriendSorter';
import { Friends } from '../social/friends/Friends';
import { Requests } from '../social/friends/Requests';
import { Activities } from '../social/platform/Activities';
import { AppTracking } from '../social/platform/AppTracking';
import { InstantTournament } from '../social/platform/InstantTournament';
import { ScoreTracker } from '../social/platform/ScoreTracker';
import { UserPermissions } from '../social/platform/UserPermissions';
import { RestoreProgress } from '../system/progress/RestoreProgress';
import { UserDelete } from '../system/progress/UserDelete';
import { PlayInTwoTabs } from '../system/twotabs/PlayInTwoTabs';
import { Forces, Tutorial } from '../tutorials';
import { Environment } from '../ui/Environment';
import { InputDispatcher } from '../ui/input/InputDispatcher';
import { PointerManager } from '../ui/input/PointerManager';
import { ShadowModel } from '../ui/ShadowModel';
import { levels, type Services, vandrel } from '../vandrel';
import { ButtonBoosterTutorial } from '../words/tutorials/ButtonBoosterTutorial';
import { applyLaunchConfig } from './applyLaunchConfig';

declare module '../vandrel' {
  interface Optionals {
    /** For games of blocks, which think on a second thread. */
    WebWorker?: { IsAvailable(): boolean; Build(): Worker };
    webWorker?: Worker;
  }
}

/** These types of game have boosters that are taught otherwise. */
const TYPES_WITH_OWN_BOOSTERS = new Set(['merge', 'merge2', 'match3', 'solitaire']);

/** Makes one service, or does what belongs between two of them. */
// biome-ignore lint/suspicious/noConfusingVoidType: some entries only do something
type Entry = [make: () => Partial<Services> | void, when?: () => boolean];

let isNewPlayer = false;

/**
 * The order matters: constructors read what was made before them. The device store comes before whatever loads from it,
 * the focus manager holds the screen from its first moment, and the features' hooks run when all that they use exists.
 */
const ORDER: Entry[] = [
  [() => ({ bundleLoader: new BundleLoader() })],
  [() => ({ timeouts: new Timeouts() })],
  [() => ({ flags: new Flags() })],
  [() => ({ gameModes: new GameModes() })],
  [() => ({ eventBus: new EventEmitter() })],
  [() => ({ notification: new Notification() })],
  [() => ({ centerHint: new CenterHint() })],
  [() => ({ aims: new Aims() })],
  [() => ({ resolution: new ResolutionManager() })],
  [() => ({ metrics: new MetricsLogger() })],
  [() => vandrel.dataLoader.initialize()],
  [() => vandrel.metrics.load()],
  [() => ({ scoring: new Scoring() })],
  [() => vandrel.dataVersion.onLoad()],
  [() => ({ syncedStorage: new SyncedStorage() })],
  [() => ({ dataSlots: new DataSlots() })],
  [() => vandrel.gameModes.load()],
  [() => ({ instantTournament: new InstantTournament() })],
  [() => ({ scoreTracker: new ScoreTracker() })],
  [() => ({ gameManager: new GameManager() })],
  [() => ({ country: new Country() })],
  [() => ({ permissions: new UserPermissions() })],
  [() => ({ abExperiments: new ABExperiments() })],
  [() => ({ userDelete: new UserDelete() })],
  [() => Products.initialize()],
  [() => Mission.initialize()],
  [() => Offers.initialize()],
  [() => VirtualProducts.initialize()],
  [() => RewardedAdOverlay.initialize()],
  [applyLaunchConfig, () => vandrel.config.launch],
  [() => connector.synchronizer.disable(), isSyncForbidden],
  [() => ({ playInTwoTabs: new PlayInTwoTabs() })],
  [() => ({ newVersionChecker: new NewVersionChecker() })],
  [() => ({ kpi: new KpiLogger() })],
  [() => ({ focusManager: new FocusManager() })],
  [() => ({ playSession: new PlaySession() })],
  [() => ({ persons: new PersonsLibrary() })],
  [() => ({ info: new Information() })],
  [() => ExpHelper.Initialize()],
  [greetNewPlayer],
  [() => ({ paymentsLogic: new PaymentsLogic() })],
  [() => ({ settings: new Settings() })],
  [makeUser],
  [() => ({ environment: new Environment() })],
  [() => ({ meta: new Meta() })],
  [() => vandrel.meta.load()],
  [() => ({ consoleStream: new ConsoleStream() })],
  [() => ({ lazyAssets: new LazyAssets() })],
  [() => ({ userStatus: new UserStatus() })],
  [() => ({ scenes: new Scenes() })],
  [() => ({ skins: new SkinManager() })],
  [() => ({ shadow: new ShadowModel() })],
  [() => ({ loading: new LoadingModel() })],
  [() => ({ persist: new Persist() })],
  [() => ({ audio: new Audio() })],
  [() => ({ haptics: new Haptics() })],
  [reportDevice],
  [() => ({ crossPromo: new CrossPromo() })],
  [() => ({ friends: new Friends() })],
  [() => ({ requests: new Requests() })],
  [() => ({ activities: new Activities() })],
  [() => ({ paymentsHistory: new PaymentsHistory() })],
  [() => ({ userIdsHistory: new UserIdsHistory() })],
  [() => ({ serverFlags: new ServerFlags() })],
  [() => ({ boosters: new Boosters(isNewPlayer) })],
  [() => ({ forces: new Forces() })],
  [makeFriendsOfLevels],
  [() => ({ eventManager: new EventManager() })],
  [() => ({ missionManager: new MissionManager() })],
  [() => ({ personalBest: new PersonalBest() })],
  [() => ({ competitionStatistics: new CompetitionStatistics() })],
  [() => ({ rewardedAdsManager: new RewardedAdsManager() })],
  [() => ({ offerManager: new OfferManager() })],
  [startWebWorker, () => Boolean(vandrel.WebWorker?.IsAvailable())],
  [() => ({ exclamation: new Exclamation() })],
  [() => ({ pointerManager: new PointerManager() })],
  [() => ({ inputDispatcher: new InputDispatcher() })],
  [() => ({ tooltipManager: new TooltipManager() })],
  [() => ({ appTracking: new AppTracking() })],
  [() => ({ tutorial: new Tutorial() })],
  [checkBannerAfterTutorials, () => connector.info.source === connector.CRAZY],
  [() => vandrel.tutorial.register(ButtonBoosterTutorial()), teachesBoosters],
  [() => InitByType[vandrel.config.type]?.(isNewPlayer)],
  [() => vandrel.user.initializeNewPlayer(), () => isNewPlayer],
  [startExternalLinks],
  [runFeatureHooks],
  [() => ({ subscription: new Subscription() })],
  [() => ({ vipAdsAdapter: new VipAdsAdapter() })],
  [() => ({ adsLimits: new AdsLimits() })],
  [() => ({ toolbar: new Toolbar() })],
  [() => ({ sideBar: new SideBar() })],
  [() => ({ menuBar: new MenuBar() })],
  [() => ({ bots: new Bots() })],
  [() => vandrel.missionManager.init()],
  [() => vandrel.offerManager.initialize()],
  [() => ({ chat: new Chat() })],
  [() => vandrel.chat.init()],
  [() => ({ availableMove: new AvailableMove() })],
  [() => ({ placements: new Placements() })],
  [() => ({ restoreProgress: new RestoreProgress() })],
];

export function createGlobalObjects(): void {
  for (const [make, when] of ORDER) {
    if (when && !when()) continue;
    Object.assign(vandrel, make());
  }
}

function isSyncForbidden(): boolean {
  const { flags, config } = vandrel;
  return connector.info.source === connector.PCSTORE || flags.norest || Boolean(config.importMode);
}

function greetNewPlayer(): void {
  const { dataLoader } = vandrel;
  isNewPlayer = !dataLoader.haveSavedData();
  if (isNewPlayer) console.log('Creating new user');
  // Also after an unreadable user record: in the old session its remains would overwrite the server's sound copy.
  if (!dataLoader.hadUserFromStart) connector.synchronizer.reset();
}

function makeUser(): Partial<Services> {
  levels.user = new User(isNewPlayer);
  return { user: levels.user };
}

function reportDevice(): void {
  vandrel.info.reportUserAgent();
  vandrel.info.reportMaxTextureSize();
  vandrel.info.reportSysLanguage();
}

function makeFriendsOfLevels(): void {
  levels.friendSorter = new FriendSorter();
  levels.friendRequests = new FriendRequests();
}

function startWebWorker(): void {
  vandrel.webWorker = vandrel.WebWorker!.Build();
}

function startExternalLinks(): void {
  const { syncedStorage, paymentsHistory, metrics } = vandrel;
  connector.externalURL.initialize(syncedStorage, () => paymentsHistory.classify(), metrics);
}

function teachesBoosters(): boolean {
  return !TYPES_WITH_OWN_BOOSTERS.has(vandrel.config.type);
}

/** That portal allows no banner during a tutorial. */
function checkBannerAfterTutorials(): void {
  vandrel.tutorial.on('finishTutorial', () => vandrel.bannerAd.check());
}

/** A feature that trips over a stored record is missing in this run. Only without a way into the levels is there no game. */
function runFeatureHooks(): void {
  for (const feature of vandrel.config.features) {
    const start = () => InitByFeature[feature]?.(isNewPlayer);
    if (feature === 'playbutton') start();
    else attempt(start);
  }
}
