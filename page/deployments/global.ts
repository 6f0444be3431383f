import { type Deployment, withoutServers } from './Deployment';

/** The page for the world. Set the addresses of its servers here. */
export const global: Deployment = { ...withoutServers };
