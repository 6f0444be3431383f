import {
  type ListOptions,
  LOAD_DECODE_ERROR_STATUS,
  LOAD_PARSE_ERROR_STATUS,
  type LoadError,
  type LoadItem,
  loader,
} from '#engine';
import { throwAsync } from '../core/errors';
import { unique } from '../core/lists';
import { vandrelEvents } from '../core/vandrelEvents';
import { PageSession } from '../network/PageSession';
import { vandrel } from '../vandrel';

export type LoadErrors = readonly (LoadError | undefined)[];

export interface LoadUrlsOptions {
  /** Attempts before giving up. */
  tries?: number;
  /** Asked before every attempt and when it ends; a no stops the load without a word. */
  canRetry?: () => boolean;
  onSuccess?: () => void;
  onFailure?: (errors: LoadErrors, attempts: number) => void;
  onProgress?: (loaded: number, count: number) => void;
  onRetry?: (failedAttempts: number) => void;
  /** Keeps raw pictures, so that they can come back without a request. */
  imageCache?: boolean;
}

const FIRST_PAUSE_MS = 1000;
const LONGEST_PAUSE_MS = 10000;
const NOT_FOUND = 404;
const BROKEN = new Set([LOAD_PARSE_ERROR_STATUS, LOAD_DECODE_ERROR_STATUS]);
/** That store's servers miss files that are there, or give a part of one, and its caches keep such answers. */
const SAMSUNG_TRIES = 10;
const PARTIAL_CONTENT = 206;
const SAMSUNG_BROKEN = new Set([...BROKEN, NOT_FOUND, PARTIAL_CONTENT]);

const present = (errors: LoadErrors) => errors.filter((error): error is LoadError => Boolean(error));

/** Loads lists of files, again and again while the network is bad, and reports what it cost. */
export class FileLoads {
  loadUrls(items: readonly LoadItem[], options: LoadUrlsOptions = {}): void {
    let { tries = 3 } = options;
    const { canRetry = () => true, onSuccess, onFailure, onProgress, onRetry, imageCache } = options;
    const start = Date.now();
    let attempts = 0;
    let decode = true;
    const attempt = () => {
      if (!canRetry()) return;
      const trigger: ListOptions['trigger'] = (_value, count, loaded) => onProgress?.(loaded, count);
      this.loadFiles(items, { decode, imageCache, trigger }, (errors) => {
        if (!canRetry()) return;
        if (errors) failed(errors);
        else onSuccess?.();
      });
    };
    const failed = (errors: LoadErrors) => {
      attempts++;
      const failures = present(errors);
      console.log('load failed', failures);
      const isSamsung = connector.info.source === connector.SAMSUNG;
      if (failures.some(({ status }) => status === NOT_FOUND)) {
        vandrel.newVersionChecker.check();
        if (isSamsung) tries = Math.max(tries, SAMSUNG_TRIES);
      }
      if (attempts >= tries) {
        const areSounds = failures.every(({ type }) => type === 'sound');
        if (areSounds) {
          this.reportSoundsSkipped(errors, Date.now() - start);
          onSuccess?.();
        } else {
          this.reportLoadFailure(items, errors, attempts, Date.now() - start);
          onFailure?.(errors, attempts);
        }
        return;
      }
      const isUndecodable = ({ type, status }: LoadError) =>
        type === 'image' && (isSamsung || status === LOAD_DECODE_ERROR_STATUS);
      if (attempts >= (2 * tries) / 3 && failures.some(isUndecodable)) decode = false;
      const broken = isSamsung ? SAMSUNG_BROKEN : BROKEN;
      for (const { status, url } of failures) if (broken.has(status) && url) loader.addNoCache(url);
      if (attempts === 1) this.reportLoadRetry(errors, Date.now() - start);
      onRetry?.(attempts);
      setTimeout(attempt, Math.min(LONGEST_PAUSE_MS, FIRST_PAUSE_MS * 2 ** (attempts - 1)));
    };
    attempt();
  }

  /** One attempt. */
  loadFiles(
    items: readonly LoadItem[],
    options: ListOptions,
    callback: (errors: LoadErrors | undefined) => void,
  ): void {
    const simulated = vandrel.config.debugMode && (PageSession.get('simulatedLoadError') as LoadError | null);
    if (!simulated) {
      loader.load(items, options, callback);
      return;
    }
    const { status } = simulated;
    const error = { type: 'unknown', status, errorMessage: 'simulated load error' };
    setTimeout(() => callback(items.map(() => error)), 0);
  }

  describeLoadErrors(errors: LoadErrors): Record<string, unknown> {
    const failures = present(errors);
    return {
      scene: vandrel.environment?.getScene(),
      errors: failures.map(({ status }) => String(status)),
      urls: failures.map(({ url }) => url),
      messages: unique(failures.map(({ errorMessage }) => String(errorMessage))),
    };
  }

  private report(event: string, errors: LoadErrors, elapsedMs: number): void {
    const value = Math.round(elapsedMs / 1000);
    vandrel.metrics.logEvent(event, { value, details: this.describeLoadErrors(errors) });
  }

  reportLoadRetry(errors: LoadErrors, elapsedMs: number): void {
    this.report(vandrelEvents.DEBUG.LOAD_RETRY, errors, elapsedMs);
  }

  reportSoundsSkipped(errors: LoadErrors, elapsedMs: number): void {
    this.report(vandrelEvents.DEBUG.LOAD_SOUNDS_SKIPPED, errors, elapsedMs);
  }

  reportLoadFailure(
    items: readonly unknown[],
    errors: LoadErrors,
    attempts: number,
    elapsedMs: number,
  ): void {
    this.report(vandrelEvents.DEBUG.LOAD_FAILURE, errors, elapsedMs);
    const failures = present(errors);
    const [navigation] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
    const protocol = navigation?.nextHopProtocol || 'unknown';
    const list = failures
      .map(({ url, status, errorMessage }) => `${url} ${status} ${errorMessage}`)
      .join(' | ');
    const seconds = Math.round(elapsedMs / 1000);
    throwAsync({
      group: 'loader_giveup',
      message:
        `gave up after ${attempts} tries in ${seconds}s over ${protocol} - ` +
        `${failures.length} of ${items.length} files failed - ${list}`,
    });
  }
}
