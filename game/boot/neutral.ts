/**
 * One stand-in for each global service that is still to be built. It answers "nothing there" and calls every call-back
 * that it is given, so that the rest of the game is written as if the service existed. A service is either real or
 * neutral; when the real one comes, its class leaves this file, and the file shrinks until it is gone.
 */
import { EMPTY_FUNCTION } from '../core/callbacks';
import { EventEmitter } from '../core/EventEmitter';
import type { RewardedMission } from '../player/rewards/missionType';

type Callback = () => void;
type Fields = Record<string, unknown>;

// What is stored of the player, and told about them

export class DataVersion {
  onLoad(): void {}
}

export class BackwardCompatibility {
  has(_key: string): boolean {
    return false;
  }
  save(_key: string, _silent?: boolean): void {}
  getInfo(_key: string): undefined {}
}

export class MetricsLogger {
  load(): void {}
  logEvent(_name: string, _fields?: Fields): void {}
  sendEvents(): void {}
  sendEventsNow(): void {}
  setPayer(_bracket: string): void {}
  getBaseParameters(): Fields {
    return {};
  }
}

export class KpiLogger {
  logEvent(_name: string, _fields?: Fields): void {}
}

export class Scoring {
  start(): void {}
}

export class ABExperiments {
  initialize(callback: Callback): void {
    callback();
  }
  updateGroups(): void {}
  whenGroupsUpdated(callback: Callback): void {
    callback();
  }
  getAB(_id: string): { getGroup(): string | undefined } | undefined {
    return undefined;
  }
  allLogEvent(_name: string, _fields?: Fields): void {}
}

export class UserDelete {
  checkDeletion(callback: Callback): void {
    callback();
  }
}

export class PlayInTwoTabs {}

export class ConsoleStream {
  sendLoadingTime(_text: string): void {}
}

export class UserIdsHistory {
  add(_id: string): void {}
}
export class PersonalBest {}
export class FraudDetector {}

// What hangs over the scene

export interface NotificationOptions {
  image?: unknown;
  defer?: boolean;
  noSound?: boolean;
  debugInfo?: string;
  progress?: { amount: number; total: number; newAmount?: number };
}

export class Notification {
  create(_message: string, _options?: NotificationOptions): void {}
  processQueue(): void {}
  clear(): void {}
}

export class CenterHint {
  createTextHint(_message: string, _position?: string): void {}
  finishCenterHint(): void {}
  show(_message: string): void {}
  hide(): void {}
  remove(): void {}
  destructor(): void {}
}

export class Exclamation {
  show(_message: string): void {}
  getCongratulations(): string[] {
    return ['congratulations'];
  }
  remove(): void {}
}

export class TooltipManager {
  active?: { text: { getString(): string; setString(text: string): void } };
  create(_node: object, _options?: object): void {}
  onClick(_node: object, _options?: object): void {}
  remove(_node: object): void {}
  clear(): void {}
  hide(): void {}
}

export class SideBar extends EventEmitter {
  resetOnFreeFocus(): void {}
  clearListeners(): void {}
}
export class Toolbar extends EventEmitter {}

export class PersonsLibrary {
  getPerson(_role: string): undefined {}
  getRole(_role: string): { bundle: string } | undefined {
    return undefined;
  }
}

/** Hands a live node from one view to the next. */
export class Persist {
  sendNode(_node: unknown, _name: string): void {}
  acceptNode(_name: string, _parent?: unknown): undefined {}
}

// What leads the player

export class Tutorial extends EventEmitter {
  active?: undefined;
  register(_scenario: unknown): void {}
  isActive(): boolean {
    return false;
  }
  onAfterResize(): void {}
  getActive(): { getCurrentStep(): { word?: string } | undefined } | undefined {
    return undefined;
  }
  getAvailableScenario(): undefined {}
  startScenario(_scenario?: unknown): void {}
  startNextStep(): void {}
  stop(_reason: string): void {}
  start(_name?: string, callback: Callback = EMPTY_FUNCTION): void {
    callback();
  }
}

export class Forces extends EventEmitter {
  isShown(_force: { id?: number }): boolean {
    return true;
  }
  isCompleted(_id: number): boolean {
    return true;
  }
  complete(_id: number): void {}
  /** For this node, and not shown yet. */
  isAvailable(_node: unknown, _force: object): boolean {
    return false;
  }
  isRunningForce(_force?: object): boolean {
    return false;
  }
  create(_node: unknown, _force: object, _options?: object): void {}
  onceForceClosed(callback: Callback): void {
    callback();
  }
  closeRunningForce(): void {}
  loadLocationForces(): void {}
}

/** Points at a move after a while without one. */
export class AvailableMove extends EventEmitter {
  pause(_reason?: string): void {}
  resume(_reason?: string): void {}
  clear(): void {}
  onAfterResize(): void {}
}

// What is bought, offered and watched

export class PaymentsLogic extends EventEmitter {
  pendingPurchaseToRestore?: object;
}

export class PaymentsHistory {
  onAddPaymentListeners: Record<string, Callback> = {};
  /** The payer bracket: none. */
  classify(): number {
    return 0;
  }
  isPayer(): boolean {
    return false;
  }
  getLastPaymentTime(): number | undefined {
    return undefined;
  }
}

export class RewardedAdsManager extends EventEmitter {
  adIsRunning = false;
  showInterstitial(_options: Fields, callback: Callback = EMPTY_FUNCTION): void {
    callback();
  }
  showPreroll(callback: Callback): void {
    callback();
  }
  playRewarded(_limit: string, _onSuccess: Callback, onFailure: Callback): void {
    onFailure();
  }
}

export class AdsLimits extends EventEmitter {
  /** Of a type of ads: unavailable. */
  state(_type: string): number {
    return 0;
  }
}
export class OfferManager extends EventEmitter {
  initialize(): void {}
  clearLocationOffers(_id: string | number): void {}
}
export class Subscription extends EventEmitter {}
export class VipAdsAdapter {}
export class AppTracking {}
export class PromoCodes {}
export class BannerAd {
  getSafePadding(): { bottom: number } | undefined {
    return undefined;
  }
  doResize(): void {}
  check(): void {}
  updateStablePadding(): void {}
}
export class RestoreProgress {
  isAvailable(): boolean {
    return false;
  }
  update(): void {}
}

// What runs beside the levels

export class MissionManager extends EventEmitter {
  init(): void {}
  run(): void {}
  clearLocationMissions(_id: string | number): void {}
  findRunningMission(_type: string | number): RewardedMission | undefined {
    return undefined;
  }
  dispatchEvent(_mission: unknown, _event: unknown): boolean {
    return false;
  }
  findByType(_type: number): { isRunning(): boolean; logic: Fields } | undefined {
    return undefined;
  }
  getRunningMissions(): { gamePlayed(game: unknown, level: unknown): void }[] {
    return [];
  }
}

export class CompetitionStatistics {
  onGameStop(_game: unknown): void {}
}
export class Bots {}

export class NewVersionChecker {
  check(): void {}
  processVersionChange(): void {}
}

// Other people

export class Friends extends EventEmitter {}
export class Requests extends EventEmitter {}
export class FriendSorter {}
export class FriendRequests extends EventEmitter {
  deleteFakeRequests(): void {}
}
export class ScoreTracker {}
export class CrossPromo extends EventEmitter {
  havePromotion(): boolean {
    return false;
  }
  hasMark(): boolean {
    return false;
  }
}
export class InstantTournament {}

export class Chat extends EventEmitter {
  hasUnread = false;
  init(): void {}
}

export const PushHelper = {
  start(): void {},
};
