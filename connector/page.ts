import { createConnector } from './core/createConnector';
import { builtInConfig } from './core/start/builtInConfig';

globalThis.CONNECTOR_CONFIG = builtInConfig;
globalThis.connector = createConnector();
globalThis.connector.initialize();
