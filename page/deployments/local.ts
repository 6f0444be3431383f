import { type Deployment, withoutServers } from './Deployment';

/** All servers on the developer's own machine, behind one address: what `npm start` brings up. */
export function localDeployment(servers: string): Deployment {
  return {
    ...withoutServers,
    deployment: servers,
    payments: servers,
    metrics: servers,
    multiplayer: servers,
    chat: servers,
    remoteConfig: servers,
  };
}

/** `npm start` takes this port for them, unless it is in use. */
export const SERVERS_PORT = 3001;

export const local = localDeployment(`http://localhost:${SERVERS_PORT}`);
