import { truncateToBytes } from '../core/texts';
import { vandrel } from '../vandrel';
import { maskSecrets } from './maskSecrets';

/** The server's log takes one line of at most this many bytes. */
export const MAX_MESSAGE_LENGTH = 8192;

export interface PageError extends Error {
  arguments?: unknown;
  /** How many frames have failed so far; set by the frame loop. */
  frameErrors?: number;
}

/** What the browser says of an uncaught error. */
export interface PageErrorEvent {
  message: string;
  filename?: string;
  lineno?: number;
  colno?: number;
  error?: PageError;
}

/** What the pages of some portals define. */
interface PageValues {
  $msstart?: { lastCalled?: string; lastCalledTime?: number };
  /** A pattern of the long folder name that stands in every line of a stack. */
  assetsFolder?: string;
}

export function describeError({ message, filename, lineno, colno, error }: PageErrorEvent): string[] {
  const lines: string[] = [];
  if (error?.arguments) lines.push(`Arguments: ${error.arguments}`);
  if (error?.frameErrors) lines.push(`Frame errors: ${error.frameErrors}`);
  lines.push(
    `Message: ${message}`,
    `URL: ${filename || location.href}`,
    `Line: ${lineno}`,
    `Column: ${colno}`,
    error?.stack || `Error: ${JSON.stringify(error)}`,
  );
  return lines;
}

/** An error may come before half of the services exist, so each is asked for first. */
export function formatMessage(lines: readonly string[]): string {
  const { environment, config, user, paymentsHistory, settings, focusManager } = vandrel;
  const items = [String(new Date())];
  if (environment) items.push(`Screen: ${environment.getScreen()}`);
  if (globalThis.connector?.info) items.push(`Source: ${connector.info.source}`);
  if (config) {
    items.push(`Name: ${config.name}`, `Version: ${config.version}`, `WebpSupport: ${config.webpSupport}`);
  }
  if (user) {
    if (environment) {
      items.push(`Episode: ${environment.episodeNo}`, `Level: ${environment.levelNo}`);
      if (environment.locationId) items.push(`Location: ${environment.locationId}`);
    }
    items.push(`User Level: ${findUserLevel()}`, `User id: ${connector.platform.getUserID()}`);
  }
  if (paymentsHistory) items.push(`Payer: ${paymentsHistory.classify()}`);
  if (settings) items.push(`Language: ${settings.language}`);
  if (focusManager) {
    items.push(`Focus: ${focusManager.focus}`, `Focus history: ${focusManager.focusHistory.join(', ')}`);
  }
  const { $msstart, assetsFolder } = globalThis as PageValues;
  if ($msstart) items.push(`Last $msstart: ${$msstart.lastCalled} ${$msstart.lastCalledTime}`);
  items.push(navigator.userAgent || '???', ...lines);
  const text = `${items
    .map(maskSecrets)
    .join(' - ')
    .replace(/\r\n|\r|\n/g, ' - ')} `;
  return truncateToBytes(
    assetsFolder ? text.replace(new RegExp(assetsFolder, 'g'), '') : text,
    MAX_MESSAGE_LENGTH,
  );
}

/** The log is shared by the maker's games, and each kind measures progress in its own way. */
function findUserLevel(): number {
  const { config, user } = vandrel;
  if (config?.type === 'match3') return user.getHumanReadableNumber();
  const { episode, level } = user.currentPhysicalLevel;
  return config?.type === 'merge' || config?.type === 'merge2' ? level : episode;
}
