import { describe, expect, it, vi } from 'vitest';
import { pendingRewards } from '../../player/rewards/PendingRewards';
import { RewardsList } from '../../player/rewards/RewardsList';
import { startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { isSmall, RewardWindow } from './RewardWindow';

function open(...args: ConstructorParameters<typeof RewardWindow>): void {
  vandrel.focusManager.showWindow({ focus: 'reward', stack: true }, () => new RewardWindow(...args));
}

describe('the reward window', () => {
  it('has stored its rewards before anything shows', () => {
    const app = startGame({ level: 20, coins: 100 });
    app.showMap();
    open({ hard: 50 }, { event: 'other' });
    app.restart();
    expect(vandrel.user.gold).toBe(150);
  });

  it('gives nothing again that was received before', () => {
    startGame({ level: 20, coins: 100 }).showMap();
    const rewards = new RewardsList({ hard: 50 }, { event: 'other' });
    rewards.receiveRewards();
    open(rewards);
    expect(vandrel.user.gold).toBe(150);
  });

  it('leaves no counter behind and calls back, when it is closed before it has loaded', () => {
    const app = startGame({ level: 20, coins: 100 });
    app.showMap();
    const callback = vi.fn();
    open({ hard: 50 }, { event: 'other', callback });
    expect(pendingRewards.get('hard')).toBe(50);
    app.closeWindow();
    expect(pendingRewards.get('hard')).toBe(0);
    expect(callback).toHaveBeenCalledOnce();
  });

  it.each([
    ['the coins of a full jar', { hard: 12 }, true],
    ['two hints', { boosters: { cheap: 2 } }, true],
    ['a magnifier', { boosters: { expensive: 1 } }, false],
    ['the starter pack', { hard: 250, boosters: { medium: 1 } }, false],
    ['a joker, which has no price', { joker: 1 }, false],
  ])('takes %s out of a gift and not out of the chest: %s', (_name, reward, expected) => {
    startGame({ level: 20 });
    expect(isSmall(new RewardsList(reward))).toBe(expected);
  });
});
