import { connector } from '../connector';
import { DEFAULT_SERVERS } from '../settings';
import { isRecord } from '../utils/values';
import type { ConfigFile, ConnectorConfig } from './ConnectorConfig';
import { loadConfig, REMOTE_PREFIX, resolveRemote } from './loadConfig';
import { orFailStart } from './orFailStart';
import { readStartParameters, type StartParameters } from './startParameters';

const FETCH_LATEST_MS = 15000;
const FETCH_RETRY_MS = 500;
/** Without any answer by then, or to so many attempts, the phone is cut off, though its web view says "online". */
const SILENCE_LATEST_MS = 5000;
const LAST_CHANCE_MS = 500;
const SILENT_ATTEMPTS = 2;

/** Reads the page's parameters, fetches the configuration and starts the services. */
export function initialize(): void {
  console.log(`connector v${connector.version}`);
  const parameters = readStartParameters();
  const address = parameters.norest ? undefined : findConfigAddress(parameters);
  const start = orFailStart(() => connector._initialize());
  const finish = orFailStart((file?: ConfigFile) => {
    connector.config = createConfig(parameters, file);
    if (document.body) start();
    else document.addEventListener('DOMContentLoaded', start, { once: true });
  });
  if (address) fetchConfig(address, finish);
  else finish();
}

function findConfigAddress({ remoteConfigURL, payApiURL }: StartParameters): string | undefined {
  const remote = globalThis.CONNECTOR_CONFIG?.remote;
  if (remote?.startsWith(REMOTE_PREFIX) && remoteConfigURL) return resolveRemote(remote, remoteConfigURL);
  // An empty address is a deployment without remote files. Only a page that says nothing means the older place.
  return payApiURL && remoteConfigURL === undefined ? `${payApiURL}/config.json` : undefined;
}

/** Tries until a file arrives, but no longer than the player may be kept waiting. */
function fetchConfig(address: string, callback: (file?: ConfigFile) => void): void {
  let isOver = false;
  let silentAttempts = 0;
  function finish(file?: ConfigFile) {
    isOver = true;
    clearTimeout(timer);
    clearTimeout(silence);
    callback(file);
  }
  function giveUp() {
    connector.info.isCutOff = true;
    finish();
  }
  function attempt() {
    if (isOver) return;
    loadConfig(address, (content, hasAnswered) => {
      if (isOver) return;
      if (hasAnswered) clearTimeout(silence);
      else silentAttempts++;
      if (isRecord(content)) finish(content);
      else if (silentAttempts === SILENT_ATTEMPTS) giveUp();
      else setTimeout(attempt, FETCH_RETRY_MS);
    });
  }
  const timer = setTimeout(finish, FETCH_LATEST_MS);
  let silence = setTimeout(() => {
    // On a slow phone the answer may have waited until now, behind a page that was busy.
    silence = setTimeout(giveUp, LAST_CHANCE_MS);
  }, SILENCE_LATEST_MS - LAST_CHANCE_MS);
  // In flight mode nobody should look at a loading picture for as long as that.
  if (navigator.onLine === false) giveUp();
  else attempt();
}

function createConfig(parameters: StartParameters, file?: ConfigFile): ConnectorConfig {
  const builtIn = globalThis.CONNECTOR_CONFIG;
  if (!file && builtIn) console.log('[connector] Failed to load config, falling back to local config');
  const record = file ?? builtIn;

  const { projectPath, isRussian, ...values } = parameters;
  if (values.metricsApiURL === undefined && record && !record.debugMode) {
    values.metricsApiURL = (isRussian ? DEFAULT_SERVERS.ruMetrics : DEFAULT_SERVERS.metrics) + projectPath;
  }
  // What the page doesn't give is absent, whatever the file says: such a service is off.
  return Object.assign((record ?? {}) as ConnectorConfig, values);
}
