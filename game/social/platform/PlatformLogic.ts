import type { StreamEvents, Subscribable } from '#connector';
import { soundSystem } from '../../bundles/soundsToLoad';
import { getRequestParameters } from '../../core/addresses';
import { accumulate } from '../../core/callbacks';
import { throwAsync } from '../../core/errors';
import { getCanvas } from '../../core/page';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { vandrelEvents } from '../../core/vandrelEvents';
import { ConsoleStream } from '../../network/ConsoleStream';
import { createTapAnimation } from '../../ui/animations';
import { KEY } from '../../ui/input/keys';
import type { PointerTouch } from '../../ui/input/PointerTouch';
import { ReturnAction } from '../../ui/input/ReturnAction';
import { vandrel } from '../../vandrel';

export type Answer<T> = (code: number, value?: T) => void;

/** What is known of the progress under an older user id. */
export interface OldUserInfo {
  source?: string;
  episode?: number;
  level?: number;
}

export type OnOldUser = (id: string | undefined, info: OldUserInfo) => void;

const AUDIO_RESUME_DELAY_MS = 100;
const PUSH_NOTICE_DELAY_MS = 5000;

/** What differs between the places where the game runs. This is the plain one: the app needs nothing more. */
export class PlatformLogic {
  /** By the connector's source; all others are served by this class itself. `portals/` fills it, not in the app's script. */
  static readonly LOGICS: Record<string, new () => PlatformLogic> = {};

  /** Found by `loadOldUserId`, and kept until its progress has been looked at. */
  oldUserId?: string;
  oldUserSource?: string;
  /** In place of the screen's own, where the resource files are chosen. */
  readonly screenHeight?: number;

  // Only some places have these. Whoever calls one asks for it first.
  onConnected?(): void;
  logPushes?(): void;
  loadOldUserId?(callback: OnOldUser): void;
  subscribeBot?(): void;
  reportScore?(score: number, done: Answer<never>): void;
  getCurrentTournamentId?(done: Answer<string>): void;
  reportLevelUp?(): void;
  reportGameOver?(): void;
  showLoginScreen?(done: () => void): void;

  static create(): PlatformLogic {
    const { info, config, OK, VK } = connector;
    const source = info.source === OK && config.ok?.bridge ? VK : info.source;
    const Logic = PlatformLogic.LOGICS[source] ?? PlatformLogic;
    return new Logic();
  }

  /** The connector made the id up, for a player who has never signed in. */
  static isTmpId(id?: string | null): boolean {
    return Boolean(id?.startsWith('__'));
  }

  static isDeviceId(id?: string | null): boolean {
    const { deviceID } = connector.info;
    return Boolean(deviceID) && id === deviceID;
  }

  constructor() {
    const { info, platform, payments, social, ads, notifications, WECHAT } = connector;
    if (info.isNative && !platform.oneOf(WECHAT) && getRequestParameters().source) {
      soundSystem.isNativeFlight = true;
    }
    const logEvent = (name: string, parameters?: Record<string, unknown>) => this.logEvent(name, parameters);
    const throwError = (message: unknown, error?: unknown) => this.throwError(message, error);
    const services: Subscribable<StreamEvents>[] = [payments, social, ads, platform];
    for (const service of services) {
      service.on('stream:logs', logEvent);
      service.on('stream:error', throwError);
      service.on('stream:debug', (text: string) => this.showDebugNotification(text));
      service.on('stream:console', (channel: string, ...values: unknown[]) =>
        this.consoleStream(channel, ...values),
      );
    }
    notifications.on('stream:error', throwError);
    notifications.on('stream:logs', logEvent);
    notifications.on('pushClicked', (code: string) => this.logClickEvent(code));
    notifications.on('pushSent', ({ code }: { code?: string }) => {
      // A server that sends them counts them itself.
      if (notifications.isClientSender()) this.logEvent(vandrelEvents.STATS.PUSHES.SEND + code);
    });
  }

  // What the connector has to say

  logEvent(name: string, parameters?: Record<string, unknown>): void {
    vandrel.metrics.logEvent(name, parameters);
  }

  throwError(message: unknown, error?: unknown): void {
    throwAsync(message, error);
  }

  showDebugNotification(text: string): void {
    if (vandrel.config.debugMode) vandrel.notification.create(text);
  }

  consoleStream(channel: string, ...values: unknown[]): void {
    ConsoleStream.sendMessages(channel, ConsoleStream.serialize(values));
  }

  logClickEvent(code: string): void {
    this.logEvent(vandrelEvents.STATS.PUSHES.CLICK + code);
    if (!vandrel.config.debugMode) return;
    const show = () => this.showDebugNotification(`Source Push: ${code}`);
    vandrel.timeouts.setTimeout(show, PUSH_NOTICE_DELAY_MS);
  }

  // Start-up

  /** Before there is any service. */
  onInitialize(): void {}

  /** All services are made. */
  onStart(): void {}

  initGameEvents(): void {
    const { inputDispatcher, eventBus } = vandrel;
    const canvas = getCanvas();
    inputDispatcher.initialize(canvas);
    inputDispatcher.onUnhandledTouchListener = (touch: PointerTouch) => {
      createTapAnimation(touch);
      eventBus.trigger('unhandledTouch');
    };
    inputDispatcher.on('keyreleased', (code: number) => {
      if (code === KEY.escape) ReturnAction();
    });
    connector.platform.on('backButtonPressed', () => ReturnAction());
    // Browsers keep a page silent until it is touched.
    const resumeAudio = accumulate(AUDIO_RESUME_DELAY_MS, () => vandrel.audio?.resumeAudioContext());
    canvas.addEventListener('pointerdown', resumeAudio);
  }
}

declare module '../../core/config' {
  interface Availables {
    CREATE_SHORTCUT: Availability;
    JOIN_GROUP: Availability;
  }
}

registerPlacement('createShortcut', {
  type: TRIGGERS.FREE_FOCUS_MAIN,
  throttled: true,
  interval: '10 minutes',
  filter: () =>
    !vandrel.config.features.includes('shortcut_mission') &&
    connector.platform.canCreateShortcut() &&
    vandrel.user.checkAvailable(vandrel.config.availables.CREATE_SHORTCUT),
  action: () => connector.platform.createShortcutCallback(),
});

registerPlacement('joinGroup', {
  type: TRIGGERS.FREE_FOCUS_MAIN,
  throttled: true,
  interval: '7 days',
  delayFromStart: '10 minutes',
  filter: () =>
    connector.social.isSupportsNativeCommunityJoin &&
    vandrel.user.checkAvailable(vandrel.config.availables.JOIN_GROUP),
  action: () => connector.social.joinCommunityNativeCallback(() => {}),
});

registerPlacement('subscribeBot', {
  type: TRIGGERS.STARTUP,
  interval: '3 days',
  filter: () => vandrel.platformLogic.subscribeBot,
  action: () => vandrel.platformLogic.subscribeBot!(),
});
