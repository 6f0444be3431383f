import type { Deployment } from './Deployment';

/** Everything on this machine: the servers that `npm start` brings up stand behind the page's own address. */
export const local: Deployment = {
  deployment: '',
  staticUrl: '',
  payments: '/payments',
  metrics: '/metrics',
  notifications: '',
  multiplayer: '',
  chat: '',
  remoteConfig: '/remote/',
  ruDeployment: '',
  buildTime: '2026-11-30T08:05:00.000Z',
  platforms: {},
};
