import { SOURCES } from '../constants';
import { DEFAULT_SERVERS } from '../settings';
import { getRequestParameters } from '../utils/addresses';
import { getCurrentScript } from '../utils/page';
import type { StartValues } from './ConnectorConfig';

const ATTRIBUTES = {
  projectId: 'data-project-id',
  studioId: 'data-studio-id',
  source: 'data-source',
  payApiURL: 'data-pay-api-url',
  metricsApiURL: 'data-metrics-api-url',
  multiApiURL: 'data-multi-api-url',
  notificationsApiURL: 'data-notifications-api-url',
  syncApiURL: 'data-sync-api-url',
  remoteConfigURL: 'data-remote-config-url',
  appVersion: 'data-app-version',
  manualLogPayments: 'data-manual-log-payments',
  paymentsDisabled: 'data-payments-disabled',
  norest: 'data-norest',
  hybrid: 'data-hybrid',
} as const;

type ParameterName = keyof typeof ATTRIBUTES;

/** Portals that let no request out of the page. */
const WITHOUT_REST: readonly string[] = [
  SOURCES.DIGITAL,
  SOURCES.DIGITALWEB,
  SOURCES.YOUTUBE,
  SOURCES.GAMESNACK,
];
const RUSSIAN_SOURCES: readonly string[] = [SOURCES.VK, SOURCES.OK, SOURCES.OKBRIDGE];

export interface StartParameters extends StartValues {
  /** What stands for this project in a default server address. */
  projectPath: string;
  isRussian: boolean;
}

/** Reads what the page tells the connector: in the address of its script first, then in the element's attributes. */
export function readStartParameters(): StartParameters {
  const script = getCurrentScript();
  // A script without an address takes the parameters of the page's own.
  const { host, search } = new URL(script?.src || location.href);
  const query = getRequestParameters(search);

  const readAttribute = (name: ParameterName) => script?.getAttribute(ATTRIBUTES[name]) ?? undefined;
  const read = (name: ParameterName) => query[name] ?? readAttribute(name);
  // Never from the page's own address: a link could then send tokens and purchases to any server.
  const readAddress = script?.src ? read : readAttribute;
  const isSet = (name: ParameterName) => query[name] === 'true' || readAttribute(name) === 'true';

  const projectId = read('projectId');
  if (!projectId) throw new Error('projectId not specified');
  const source = read('source');
  const studioId = read('studioId');
  const projectPath = studioId ? `${studioId}_${projectId}` : projectId;
  const isRussian =
    host.includes('ombrisk') || RUSSIAN_SOURCES.includes(source ?? '') || 'vk_platform' in query;
  const defaultPayments = isRussian ? DEFAULT_SERVERS.ruPayments : DEFAULT_SERVERS.payments;

  return {
    projectId,
    source,
    payApiURL: readAddress('payApiURL') ?? defaultPayments + projectPath,
    metricsApiURL: readAddress('metricsApiURL'),
    multiApiURL: readAddress('multiApiURL'),
    notificationsApiURL: readAddress('notificationsApiURL'),
    syncApiURL: readAddress('syncApiURL'),
    remoteConfigURL: readAddress('remoteConfigURL'),
    appVersion: read('appVersion'),
    manualLogPayments: isSet('manualLogPayments'),
    paymentsDisabled: isSet('paymentsDisabled'),
    norest: isSet('norest') || WITHOUT_REST.includes(source ?? ''),
    hybrid: isSet('hybrid') || getRequestParameters().hybrid === 'true',
    projectPath,
    isRussian,
  };
}
