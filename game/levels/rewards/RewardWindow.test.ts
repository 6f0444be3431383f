import { describe, expect, it, vi } from 'vitest';
import { Bundle } from '../../bundles/Bundle';
import { bundles } from '../../bundles/catalogue';
import { pendingRewards } from '../../player/rewards/PendingRewards';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsList } from '../../player/rewards/RewardsList';
import { startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { findChest, RewardWindow } from './RewardWindow';

const GIFT = 'reward_gift_json';
const CHEST = 'reward_chest_json';
const BOTH = [GIFT, CHEST];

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

  it.each<[name: string, reward: RewardRecord, art: string[], expected: string | undefined]>([
    ['the coins of a full jar', { hard: 12 }, BOTH, GIFT],
    ['two hints', { boosters: { cheap: 2 } }, BOTH, GIFT],
    ['a magnifier', { boosters: { expensive: 1 } }, BOTH, CHEST],
    ['the starter pack', { hard: 250, boosters: { medium: 1 } }, BOTH, CHEST],
    ['a joker, which has no price', { joker: 1 }, BOTH, CHEST],
    ['a small prize in the art of another maker', { hard: 12 }, [CHEST], CHEST],
    ['a small prize in art without any box', { hard: 12 }, [], undefined],
  ])('chooses the box of %s', (_name, reward, art, expected) => {
    startGame({ level: 20 });
    const jsons = Object.fromEntries(art.map((key) => [key, key]));
    bundles.reward_window = new Bundle('reward_window', { jsons, meta: {} });
    expect(findChest(new RewardsList(reward))?.key).toBe(expected);
  });
});
