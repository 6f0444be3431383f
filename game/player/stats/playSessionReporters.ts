/*
 * Logs what a play session shows: its active time, its start, the day since registration, the
 * device and the push permission. The exported functions share no state and read vandrel and
 * connector when they are called, so both must be set up by then. Flush and start work as a pair:
 * one logs the session's time, the other its count.
 */
import type { FlushRecord } from '#connector';
import { renderState } from '#engine';
import { vandrelEvents } from '../../core/vandrelEvents';
import { getRunningScene } from '../../media/runningScene';
import { vandrel } from '../../vandrel';
import { DeviceFingerprint } from './DeviceFingerprint';

const MAIN = { expedition: 'main' };
const ACTIVE_TIME = 'atime';
const SESSION_TIME = 'stime';
const COUNT = '_count';
/** Days after the registration on which the return of players is counted. */
const RETENTION_DAYS = [1, 2, 3, 7, 14, 30];

/**
 * Active time gets its `_count` event here, with the same dayStart. Session time carries
 * sessionStart instead, and its count comes from AbtestStartSessionReporter.
 */
export function AbtestFlushReporter({ dayStart, activeTime, sessionStart }: FlushRecord): void {
  const { playSession, meta } = vandrel;
  const report = (name: string, expedition: unknown) => {
    playSession.logAbtestEventOnce(name + COUNT, { event: dayStart, expedition });
    playSession.logAbtestEvent(name, { event: dayStart, value: activeTime, expedition });
  };
  report(ACTIVE_TIME, MAIN.expedition);
  const location = meta.selectedLocationId;
  // Time spent elsewhere is logged twice, under `atime` for the main expedition and under `atime`
  // plus the location id.
  if (location !== meta.getMainLocationId()) report(ACTIVE_TIME + location, location);
  playSession.logAbtestEvent(SESSION_TIME, { event: sessionStart, value: activeTime });
}

export function AbtestStartSessionReporter(): void {
  vandrel.playSession.logAbtestEventOnce(SESSION_TIME + COUNT);
}

/** The intro of the first scene has ended, and the player looks at the letters. */
const AFTER_START_MS = 1500;

/** To ask for the time zone alone takes a slow phone 100 ms, which the first screen need not wait for. */
export function SettingsReporter(): void {
  const report = () => setTimeout(reportDevice, AFTER_START_MS);
  // With no scene, or one still in its intro, the delay starts only at the next `scene_shown`.
  if (getRunningScene()?.introShown) report();
  else vandrel.eventBus.once('scene_shown', report);
}

function reportDevice(): void {
  const { STATS } = vandrelEvents;
  const { playSession, resolution, config } = vandrel;
  const { isMobile, androidVersion } = connector.info;
  const { relaxed, strict, traits } = DeviceFingerprint.calculate();
  playSession.logEvent(STATS.RESOLUTION + resolution.resolutionName);
  // Boolean makes an unset flag end the name in `false`, not `undefined`.
  playSession.logEvent(STATS.WEBP + Boolean(config.webpSupport));
  playSession.logEvent(STATS.DEVICE, { itemId: isMobile ? 'mobile' : 'desktop' });
  playSession.logEvent(STATS.DEVICE_FINGERPRINT, { itemId: relaxed, details: { strict, traits } });
  if (renderState.type !== 'webgl') playSession.logEvent(STATS.CANVAS_RENDERER);
  if (androidVersion) playSession.logEvent(STATS.ANDROID_VERSION + androidVersion);
}

export function AbtestDayReporter(): void {
  const { playSession, user } = vandrel;
  const day = user.getDaysSinceRegistration();
  // Day 7 logs `retention_7` before `dau`; day 0 or 4 goes straight to `dau`.
  if (RETENTION_DAYS.includes(day)) {
    playSession.logAbtestEvent(`retention_${day}`, { ...MAIN, withFutureGroups: true });
  }
  playSession.logAbtestEvent('dau', MAIN);
  if (connector.social.isLoggedIn()) playSession.logAbtestEvent('dau_logged_in', MAIN);
}

export function LocalPushesReporter(): void {
  if (connector.notifications.isPermitted()) {
    vandrel.playSession.logEvent(vandrelEvents.STATS.PUSHES.PERMITTED_DAU);
  }
}
