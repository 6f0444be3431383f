/*
 * Lets a robot with a fixed seed play from level 4 until it has got past that level.
 */
import { play } from './game';
import { NETWORK_ERRORS, Robot } from './Robot';

const options = { level: 4, user: { gold: 500 }, pace: 6, expectedErrors: NETWORK_ERRORS };

play('a robot wins a level, whatever happens around it', options, async (player) => {
  const robot = new Robot(player, 4);
  await robot.playsUntil(() => robot.level > options.level, 0.3);
});
