import { createConnector } from './core/createConnector';
import { builtInConfig } from './core/start/builtInConfig';
import { orFailStart } from './core/start/orFailStart';

globalThis.CONNECTOR_CONFIG = builtInConfig;
globalThis.connector = createConnector();
orFailStart(() => globalThis.connector.initialize())();
