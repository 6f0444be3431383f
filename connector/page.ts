import { createConnector } from './core/createConnector';
import { builtInConfig } from './core/start/builtInConfig';
import { orFailStart } from './core/start/orFailStart';

globalThis.CONNECTOR_CONFIG = builtInConfig;
globalThis.connector = createConnector();
// Its first line of log, written from here, would make a browser with open tools parse the whole script once more.
queueMicrotask(orFailStart(() => globalThis.connector.initialize()));
