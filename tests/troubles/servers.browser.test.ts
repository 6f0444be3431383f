/*
 * Starts the game while its servers are cut, silent, failing or talking nonsense, and checks that
 * a word can still be played. The last test starts with working servers and breaks only the
 * photos, in the midst of the game.
 */
import { play } from '../game';
import { REQUEST_ERRORS } from '../Robot';
import { expectedErrors, playsOn, servers, type Trouble } from './troubles';

const troubles: [trouble: string, before: Trouble][] = [
  ['dead servers', servers({ kind: 'cut' })],
  ['servers that never answer', servers({ kind: 'stall', ms: 600_000 })],
  ['servers that fail', servers({ kind: 'fail', status: 500 })],
  ['servers that answer nonsense', servers({ kind: 'lie', body: '<html>' })],
];
for (const [trouble, before] of troubles) {
  play(`starts with ${trouble}`, { before, expectedErrors, skipsWaits: true }, playsOn);
}

/** The servers outlive a test, and with them the last trouble. */
const mendServers: Trouble = ({ game }) => game.servers.faults.clear();

const options = { level: 4, before: mendServers, expectedErrors: REQUEST_ERRORS, isBlind: false };
play('a photo that does not come is no error', options, async (player) => {
  const { page, game } = player;
  const address = `http://127.0.0.1:${game.servers.port}/photos/Anna`;
  // The path limits the fault to photos, so other requests are still answered.
  game.servers.faults.add({ kind: 'fail', status: 500, path: '/photos' });
  await player.isFree();
  await page.evaluate(async (photo) => {
    vandrel.settings.setAvatar(photo);
    // It joins the avatar's own load.
    await new Promise<unknown>((ended) => engineLibrary.loader.loadImageBitmap(photo, {}, ended));
    // A frame is painted after the load has ended, so that drawing the failed avatar is tried as
    // well.
    testFrames.paint();
    // One turn of the timers lets a late error be reported before the test ends.
    await new Promise((reported) => setTimeout(reported));
  }, address);
});
