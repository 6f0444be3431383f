/**
 * Classes, tables and features that the game already calls by name, and that are still to be built. When one comes, its
 * room exports it and its line leaves this file: the compiler then holds the callers to the real thing. A service that
 * must always answer has a stand-in in `neutral.ts` instead.
 */

import type { FrameHandle, Node } from '#engine';
import type { Next } from '../core/ActionPlayer';
import type { CollectIcon } from '../hud/skins/defaultSkin';
import type { BonusCoins, GameBase, LevelScoreBar } from '../levels/game/GameBase';
import type { BonusChest } from '../levels/windows/VictoryWindowRewards';
import type { LocationId } from '../player/locations/LocationConfig';
import type { MissionStatics } from '../player/rewards/missionType';
import type { RewardsList } from '../player/rewards/RewardsList';
import type { Dialogue } from '../scenes/Dialogue';
import type { PackStyle, PackView, ShareModel } from '../scenes/windows/companions';
import type { ShownPerson } from '../scenes/windows/WindowPersons';
import type { ScrollView, ZoomHandler } from '../ui/scroll/ScrollView';
import type { BonusView } from '../words/WordGameSceneComponent';

export interface ToCome {
  // What hangs over the scene, and leads the player
  CenterHintView?: new (
    hint: object,
  ) => Node;
  ExclamationView?: new () => Node;
  DialogueView?: new (dialogue: Dialogue) => object;
  Person?: {
    new (description: object): ShownPerson;
    ParseOptions(description: string | object): object;
  };
  FingerView?: {
    currentFinger?: Node;
    hintTap(node: Node, options: { delay: number; repeatDelay?: number; scale?: number }): Node;
    remove(finger: Node, instantly?: boolean): void;
  };
  Forces?: { METHA_PLAY_BUTTON: object };
  Fireworks?: new () => Node & { start(): void; stop(): void };
  ZoomHandler?: new (view: ScrollView, options: object) => ZoomHandler;
  CURRENCY_ICONS?: Record<string, FrameHandle>;

  // System windows
  SettingsWindow?: new () => unknown;
  LanguagesWindow?: new () => unknown;
  ProfileWindow?: { IsSelectionAvailable(): boolean };
  ConfirmExitWindow?: new (options: { action: () => void }) => object;
  RateWindowAction?: (game: GameBase, next: Next) => void;
  RestoreProgressButton?: new () => Node;

  // What is bought, offered and watched
  Product?: { HARD_TO_USD: number };
  Products?: Record<string, { reward?: unknown }>;
  VirtualProducts?: Record<string, { price: number } | undefined>;
  HardCurrencyShopWindow?: new () => unknown;
  SoftCurrencyShopWindow?: new () => unknown;
  PackOfferComponent?: {
    new (options: object): PackView;
    checkBundles(bundle?: string): boolean;
    getStyles(options: object): PackStyle;
  };
  OfferButtonComponent?: new (options: object) => Node & { show(): void };
  flyingAd?: { setGame(game: GameBase): void; onGameStop(): void; reset(): void };
  FlyingAdView?: new () => Node;

  // What runs beside the levels
  Mission?: MissionStatics;
  Missions?: Record<string | number, { collectIcon?: CollectIcon } | undefined>;
  MissionCollectDelta?: { showOver(missionType: number, amount: number, node: Node): void };
  ReplaceOldMissionWindow?: new (id: LocationId) => unknown;
  RewardWindow?: new (rewards: RewardsList) => object;
  TreasureBagIcon?: new () => Node;
  ScoreBar?: { new (): LevelScoreBar; isAvailable(): boolean };
  ScoreBarView?: new (scoreBar: LevelScoreBar) => Node;
  BonusLevelCounter?: new () => BonusCoins;
  BonusLevelComponent?: new (coins: number) => BonusChest;
  BonusLevelView?: { new (counter: unknown, timeLeft: number): BonusView; getTarget(): string };
  KingsCupButterfly?: new () => unknown;
  KingsCupMarksView?: new () => Node;
  LightningRushMarksView?: new () => Node;
  dailyCup?: { type: string; addAmount(stars: number): void; reload(force: boolean): void };
  leagues?: { wantsLeaguesUpgradeWindow?: boolean; onChangeLeague(done: Next): void };
  stickersBook?: {
    newStickers: readonly unknown[];
    isAvailable(): boolean;
    isCompleted(): boolean;
    getLevelReward(): number;
  };
  StickersRewardWindow?: new () => object;

  // Other people, and the server
  SocialManager?: {
    login(callback: (success: boolean) => void, options: { source: string }): void;
    onFailedLogin(): void;
    inviteFriends(kind: string, callback: (success: boolean) => void): void;
  };
  FBLoginOrInvite?: () => Node;
  ShareCheckBoxModel?: { new (id: string, window: Node): ShareModel; isAvailable(): boolean };
  ShareCheckBox?: new (model: ShareModel) => Node & { updateState(): void };
  PUSHES?: Record<string, object>;
  PushHelper?: { sendPush(push: object, delayMs: number): void };
  ConsoleStream?: {
    /** Nothing when a value is too big to be written down, such as a node. */
    serialize(values: readonly unknown[]): string | undefined;
    sendMessages(channel: string, text?: string): void;
  };
}
