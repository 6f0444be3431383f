import { SERVERS_PORT } from '../page/deployments/local';
import { startGameServer } from './gameServer';
import { cache } from './paths';

const file = `${cache}progress.log`;
const port = Number(process.env.PORT ?? 3000);

const game = await startGameServer({ port, serversPort: SERVERS_PORT, file, watch: true }).catch((error) => {
  if (error.code !== 'EADDRINUSE') throw error;
  // Somebody else has the usual places; only a port that was asked for is insisted on.
  return startGameServer({ port: process.env.PORT ? port : 0, file, watch: true });
});
console.log(`Quillery runs at ${game.url}`);
