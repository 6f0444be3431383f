export type { Connector } from './core/connector';
