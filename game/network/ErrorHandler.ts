import { director, hooks } from '#engine';
import { attempt, waitNoMore } from '../core/callbacks';
import { throwAsync } from '../core/errors';
import { vandrelEvents } from '../core/vandrelEvents';
import { vandrel } from '../vandrel';
import {
  describeError,
  formatMessage,
  MAX_MESSAGE_LENGTH,
  type PageError,
  type PageErrorEvent,
} from './errorReport';
import { HtmlRestartWindow, type RestartDialogOptions, type RestartMessage } from './HtmlRestartWindow';
import { PageSession } from './PageSession';
import { RELOAD_PERIOD_MS, ReloadCounter } from './ReloadCounter';
import { RestClient } from './RestClient';

const LOG_ERROR_URL = '/log/';
/** A host that never answers must not keep the hour's only report. */
const CONSOLE_TIMEOUT_MS = 1000;
const RELOAD_DELAY_MS = 100;
const SIMULATED_ERROR = 'simulatedLoadError';

const message = (name: string, titleFallback: string, descriptionFallback: string): RestartMessage => ({
  title: `RestartWindow.${name}.Title`,
  titleFallback,
  description: `RestartWindow.${name}.Description`,
  descriptionFallback,
});

const MESSAGES = {
  connection: message('Connection', 'No internet connection', 'Check your connection and try again.'),
  server: message(
    'Server',
    "Couldn't load the game",
    'Something went wrong on our side. Please try again in a moment.',
  ),
  context_lost: message('ContextLost', 'Graphics problem', 'Graphics stopped working in your browser.'),
  context_lost_limit: message(
    'ContextLostLimit',
    'Graphics problem',
    'Close your browser completely, then open the game again.',
  ),
  unknown: message('Unknown', 'Something went wrong', 'Please reload the game to continue.'),
};

export interface RestartRequest {
  cause?: string;
  /** Errors of the failed files; places of files that loaded are empty. */
  errors?: readonly ({ status: number } | undefined)[];
  /** How many retries the caller has made. */
  retries?: number;
  retryDelay?: number;
  onReload?: () => void;
  onRetry?: () => void;
  /** The game's own window has gone, by its button or otherwise. */
  onClosed?: () => void;
  /** The game's own windows may be neither seen nor pressed: the page's dialog comes, also over one of them. */
  isGameBroken?: boolean;
}

const frameLoopReloads = new ReloadCounter('frameLoopReloads');
const contextLostReloads = new ReloadCounter('contextLostReloads');
/** What failed while the restart dialog was up: it is tried again with the dialog's own retry. */
let laterFailures: (() => void)[] = [];

/** Where every uncaught error ends, and what the player sees when play cannot go on. */
export const ErrorHandler = {
  LOG_ERROR_URL,
  MAX_MESSAGE_LENGTH,
  MESSAGES,
  RETRIES_LIMIT: 3,
  FRAME_LOOP_RELOADS_LIMIT: 2,
  FRAME_LOOP_RELOADS_PERIOD: RELOAD_PERIOD_MS,
  CONTEXT_LOST_RELOADS_LIMIT: 3,
  CONTEXT_LOST_RELOADS_PERIOD: RELOAD_PERIOD_MS,
  CONTEXT_LOST_RETRY_DELAY: 60000,

  restartWindowShown: false,
  reloading: false,
  contextLost: false,

  formatMessage,

  /** The connector allows one report an hour; all errors are described, for debug builds show them. */
  onError(event: PageErrorEvent, maySend: boolean): void {
    const lines = describeError(event);
    if (event.error?.frameErrors === 1) vandrel.metrics?.logEvent(vandrelEvents.DEBUG.FRAME_ERROR);
    ErrorHandler.getLastConsoleMessages((consoleText) => {
      if (consoleText) lines.unshift(`Console: ${consoleText}`);
      const report = formatMessage(lines);
      ErrorHandler.showErrorNotification(event.error ?? event.message, lines);
      if (maySend) ErrorHandler.send(report);
    });
  },

  send(report: string): void {
    vandrel.metrics?.logEvent(vandrelEvents.SYSTEM.JS_ERROR);
    console.log(report);
    RestClient.sendRaw('POST', vandrel.config.deployment + LOG_ERROR_URL, report);
  },

  getLastConsoleMessages(callback: (text?: string) => void): void {
    const { RUSTORE, AMAZON, ANDROID, DIGITAL, EPICGAMES, IOS, MACOS } = connector;
    const hostSources: string[] = [RUSTORE, AMAZON, ANDROID, DIGITAL, EPICGAMES, IOS, MACOS];
    if (!hostSources.includes(connector.info.source)) {
      callback();
      return;
    }
    const answer = waitNoMore(CONSOLE_TIMEOUT_MS, callback);
    try {
      connector.platform.callNative(
        'ConsolePlugin.getLastConsoleMessages',
        (_code: number, data?: { consoleMessages?: string }) => answer(data?.consoleMessages),
      );
    } catch (error) {
      console.log('ErrorHandler.getLastConsoleMessages error', error);
      answer();
    }
  },

  showErrorNotification(error: unknown, lines: readonly string[]): void {
    const { config, bundleLoader, notification, resolution } = vandrel;
    if (!config.debugMode || !bundleLoader || !notification) return;
    const text = typeof error === 'string' ? error : (error as Error).message || JSON.stringify(error);
    notification.create(text.slice(0, 60), {
      defer: true,
      image: vandrel.bundles.dev_buttons?.frames.icon_error,
      debugInfo: lines.join('\n'),
    });
    if (!resolution?.isInitialized()) return;
    const needed = ['main', 'ui'];
    bundleLoader.loadBundles(needed, {
      onSuccess: () => {
        resolution.showCanvas();
        notification.processQueue();
        bundleLoader.deleteBundles(needed);
      },
    });
  },

  showRestartWindow(request: RestartRequest): void {
    const { environment, metrics } = vandrel;
    const { onRetry, isGameBroken } = request;
    if (environment?.isSceneWithPreview()) return;
    if (ErrorHandler.restartWindowShown && !isGameBroken) {
      laterFailures.push(onRetry ?? (() => ErrorHandler.showRestartWindow(request)));
      return;
    }
    ErrorHandler.restartWindowShown = true;
    const ownFailures: typeof laterFailures = [];
    laterFailures = ownFailures;
    const onGone = () => {
      if (laterFailures === ownFailures) ErrorHandler.restartWindowShown = false;
    };
    const cause = request.cause ?? findCause(request.errors ?? []);
    const fields = { itemId: environment?.getScreen(), error: cause };
    metrics?.logEvent(vandrelEvents.SYSTEM.RESTART_WINDOW, fields);

    const canRetry = onRetry && (request.retries ?? 0) < ErrorHandler.RETRIES_LIMIT;
    const options: RestartDialogOptions = {
      messages: MESSAGES[cause as keyof typeof MESSAGES] ?? MESSAGES.unknown,
      retryDelay: request.retryDelay,
      onReload: request.onReload,
      onRetry: canRetry
        ? () => {
            onGone();
            if (vandrel.config.debugMode) PageSession.remove(SIMULATED_ERROR);
            metrics?.logEvent(vandrelEvents.SYSTEM.RESTART_WINDOW_RETRY, fields);
            for (const retry of [onRetry, ...ownFailures]) attempt(retry);
          }
        : undefined,
    };
    if (isGameBroken || ErrorHandler.isOnlyHtmlWindowAvailable()) {
      HtmlRestartWindow.show(options);
      return;
    }
    new vandrel.RestartWindow(options).addCleaner(() => {
      onGone();
      request.onClosed?.();
    });
  },

  isOnlyHtmlWindowAvailable(): boolean {
    const { resolution, bundleLoader } = vandrel;
    return (
      ErrorHandler.contextLost ||
      !resolution?.shown ||
      !bundleLoader?.isLoaded('main') ||
      !bundleLoader.isLoaded('ui') ||
      !vandrel.hasLaterPages() ||
      !director.getRunningScene()
    );
  },

  /** Whatever the player did last is stored and counted before the page goes. */
  reload(): void {
    if (ErrorHandler.reloading) return;
    ErrorHandler.reloading = true;
    vandrel.metrics?.logEvent(vandrelEvents.DEBUG.ERROR_RELOAD);
    vandrel.metrics?.sendEventsNow();
    vandrel.dataLoader?.processSaveQueue();
    setTimeout(() => {
      if (globalThis.connector?.platform) connector.platform.locationReload();
      else location.reload();
    }, RELOAD_DELAY_MS);
  },

  onFrameError(error: PageError): void {
    throwAsync(error.message, error);
  },

  onFrameLoopBroken(): void {
    const isWithinLimit = frameLoopReloads.count() < ErrorHandler.FRAME_LOOP_RELOADS_LIMIT;
    // A count that cannot be kept would reload for ever.
    const canReload = isWithinLimit && frameLoopReloads.increase();
    vandrel.metrics?.logEvent(vandrelEvents.DEBUG.FRAME_LOOP_BROKEN, {
      itemId: canReload ? 'reload' : 'stop',
    });
    if (canReload) ErrorHandler.reload();
    else if (isWithinLimit) ErrorHandler.showRestartWindow({ cause: 'unknown', isGameBroken: true });
  },

  onContextLost(): void {
    ErrorHandler.contextLost = true;
    const { playSession } = vandrel;
    if (playSession) ErrorHandler.logContextLost();
    director.stopAnimation();
    const isCounted = contextLostReloads.increase();
    const count = contextLostReloads.count();
    if (isCounted && count === 1 && playSession) {
      ErrorHandler.reload();
    } else if (count > ErrorHandler.CONTEXT_LOST_RELOADS_LIMIT) {
      ErrorHandler.showRestartWindow({ cause: 'context_lost_limit', isGameBroken: true });
    } else {
      const retryDelay = isCounted ? ErrorHandler.CONTEXT_LOST_RETRY_DELAY : undefined;
      ErrorHandler.showRestartWindow({ cause: 'context_lost', retryDelay, isGameBroken: true });
      if (retryDelay) setTimeout(ErrorHandler.reload, retryDelay);
    }
  },

  logContextLost(): void {
    const { metrics, playSession, environment } = vandrel;
    const { WEBGL } = vandrelEvents;
    playSession.logEventOnce(WEBGL.CONTEXT_LOST_DAU);
    if (Number(playSession.get(WEBGL.CONTEXT_LOST)) > 0)
      playSession.logEventOnce(WEBGL.CONTEXT_LOST_MULTIPLE);
    playSession.inc(WEBGL.CONTEXT_LOST);
    metrics.logEvent(WEBGL.CONTEXT_LOST, { itemId: environment?.getScreen() });
    if (!director.isPaused()) return;
    metrics.logEvent(WEBGL.CONTEXT_LOST_INACTIVE);
    playSession.logEventOnce(WEBGL.CONTEXT_LOST_INACTIVE_DAU);
  },

  logContextLostReloads(): void {
    const counter = contextLostReloads.takeUnlogged();
    if (counter) vandrel.metrics.logEvent(vandrelEvents.DEBUG.CONTEXT_LOST_BOOT, { counter });
  },
};

/** 518 is a time-out, 520 a request that got no answer. */
const NO_ANSWER = [0, 518, 520];

function findCause(errors: NonNullable<RestartRequest['errors']>): string {
  if (navigator.onLine === false) return 'connection';
  return errors.every((error) => !error || NO_ANSWER.includes(error.status)) ? 'connection' : 'server';
}

interface GlobalErrorDetail {
  originalEvent: PageErrorEvent;
  needSend: boolean;
}

/** Runs while the game script loads. */
export function installErrorHandler(): void {
  (Error as { stackTraceLimit?: number }).stackTraceLimit = 30;
  hooks.frameError = (error) => ErrorHandler.onFrameError(error as PageError);
  hooks.frameLoopBroken = () => ErrorHandler.onFrameLoopBroken();
  hooks.contextLost = () => ErrorHandler.onContextLost();
  window.addEventListener('connector:globalError', (event) => {
    const { originalEvent, needSend } = (event as CustomEvent<GlobalErrorDetail>).detail;
    ErrorHandler.onError(originalEvent, needSend);
  });
}
