import type { Deployment } from './Deployment';
import { local } from './local';

/** The page for the world. Set the addresses of the servers here; until then it talks to the local ones. */
export const global: Deployment = { ...local };
