import { existsSync } from 'node:fs';
import { networkInterfaces } from 'node:os';
import { SERVERS_PORT } from '../page/deployments/local';
import { type GameServer, startGameServer } from './gameServer';
import { cache } from './paths';

const { PORT, NETWORK, DEBUG_BUILD } = process.env;
const usualPort = Number(PORT ?? 3000);
const isOpenToNetwork = NETWORK === '1';

/** Somebody else may have the usual places; only a port that was asked for is insisted on. */
async function start(): Promise<GameServer> {
  const ports = [usualPort, ...(PORT ? [] : [0])];
  const places = ports.flatMap((port) => [SERVERS_PORT, 0].map((serversPort) => ({ port, serversPort })));
  for (const { port, serversPort } of places) {
    // A browser keeps its phones by port, and so do the servers what they know of them.
    const folder = port ? `${cache}servers/${port}` : undefined;
    const isDebug = DEBUG_BUILD ? DEBUG_BUILD === '1' : undefined;
    try {
      return await startGameServer({ port, serversPort, folder, isOpenToNetwork, isDebug, watch: true });
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error;
    }
  }
  throw new Error(`Port ${usualPort} is in use.`);
}

// On a fresh clone this takes a minute or more.
if (!existsSync(`${cache}manifest.json`)) console.log('Making pictures, sounds and texts, this once …');
const { url } = await start();
console.log(`Quillery runs at ${url}\nIts panel is at ${url}panel`);
if (isOpenToNetwork) {
  for (const network of Object.values(networkInterfaces()).flat()) {
    if (network?.family !== 'IPv4' || network.internal) continue;
    console.log(`Open to the network at ${url.replace('localhost', network.address)}`);
  }
}
