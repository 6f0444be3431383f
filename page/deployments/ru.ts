import { type Deployment, withoutServers } from './Deployment';

/** The page for Russia: its own servers, and the way back to the world's page. */
export const ru: Deployment = {
  ...withoutServers,
  enDeployment: '',
  enPublishUrl: '',
};
