/*
 * Follows the button's model through a victory: the player's level moves on first, but the number
 * and the tag change with the reward event.
 */
import { expect, test, vi } from 'vitest';
import { EventEmitter } from '../../core/EventEmitter';
import { levels, vandrel } from '../../vandrel';
import { Player } from '../../words/testing/Player';
import { PlayButton } from './PlayButton';

test('it shows the won level until the rewards have arrived, and only then the next', () => {
  new Player().isAt(0, 12);
  // The bus must be fresh before the button is made, since the constructor subscribes to it at
  // once.
  vandrel.eventBus = new EventEmitter();
  const button = new PlayButton();
  const seen = () => [button.getLevelNo(), button.getShownLevel().getTag()];
  const onPass = vi.fn();
  button.on('animatePassLevel', onPass);
  expect(seen()).toEqual([13, undefined]);

  levels.user.incPhysicalLevel();
  expect(seen()).toEqual([13, undefined]);
  vandrel.eventBus.trigger('victoryRewardsReceive');
  expect(seen()).toEqual([14, 'hard']);
  // Rewards of other kinds tell it too.
  vandrel.eventBus.trigger('victoryRewardsReceive');
  expect(onPass).toHaveBeenCalledOnce();
});
