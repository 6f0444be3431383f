import { connector } from '../connector';
import { DEFAULT_SERVERS } from '../settings';
import { isRecord } from '../utils/values';
import type { ConfigFile, ConnectorConfig } from './ConnectorConfig';
import { loadConfig, REMOTE_PREFIX, resolveRemote } from './loadConfig';
import { orFailStart } from './orFailStart';
import { readStartParameters, type StartParameters } from './startParameters';

const FETCH_LATEST_MS = 15000;
const FETCH_RETRY_MS = 500;
/** Without any answer by then the phone is cut off, though its web view says "online". */
const SILENCE_LATEST_MS = 5000;
const TICK_MS = 500;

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
  let hasAnswered = false;
  let isOver = false;
  function finish(file?: ConfigFile) {
    isOver = true;
    clearInterval(clock);
    connector.info.isCutOff = !hasAnswered;
    callback(file);
  }
  function attempt() {
    if (isOver) return;
    loadConfig(address, (content, isAnswer) => {
      if (isOver) return;
      hasAnswered ||= Boolean(isAnswer);
      if (isRecord(content)) finish(content);
      else setTimeout(attempt, FETCH_RETRY_MS);
    });
  }
  let waitedMs = 0;
  // Counted in ticks: while a slow phone is busy, an answer may wait behind the page, and none of them comes.
  const clock = setInterval(() => {
    waitedMs += TICK_MS;
    if (waitedMs >= (hasAnswered ? FETCH_LATEST_MS : SILENCE_LATEST_MS)) finish();
  }, TICK_MS);
  // In flight mode nobody should look at a loading picture for as long as that.
  if (navigator.onLine === false) finish();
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
