import { expect } from 'vitest';
import { BANKS, describeBank } from '../../../local/describePlayer';
import { play } from '../../../tests/game';
import type { Player } from '../../../tests/Player';

/** As a server's copy with this bank, into which a victory has then dropped its share. */
async function opensBank(player: Player, type: number, amount: number, share: number): Promise<void> {
  await player.isFree();
  await player.page.evaluate(
    ([type, records, share]) => {
      const { missionManager, sideBar } = vandrel;
      phone.plugins.purchases.controls.outcome.set('pay');
      missionManager.updateInfo(records, true);
      missionManager.dispatchEvent(type, { missionType: type, amount: share });
      sideBar.findMissionIcon(type)!.onPressed();
    },
    [type, describeBank(type, amount), share] as const,
  );
}

play(
  'both banks count up, unlock their button and pay out',
  { level: 24, user: { gold: 0 } },
  async (player) => {
    await opensBank(player, BANKS.old, 169, 12);
    await player.sees('181');
    await player.taps('$2.99');
    await player.taps('Tap to claim');

    await opensBank(player, BANKS.new, 435, 30);
    await player.sees('465');
    await player.taps('$1.99');
    await player.taps('Tap to claim');
    await player.isFree();
    expect(await player.readsCoins()).toBe(181 + 465);

    await opensBank(player, BANKS.new, 0, 15);
    await player.taps('PLAY');
    await player.waitFor('is in the level', () => vandrel.environment.isGameScene(), null);
  },
);
