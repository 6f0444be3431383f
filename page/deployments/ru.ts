import type { Deployment } from './Deployment';
import { local } from './local';

/** The page for Russia: its own servers, and the way back to the world's page. */
export const ru: Deployment = {
  ...local,
  enDeployment: '',
  enPublishUrl: '',
};
