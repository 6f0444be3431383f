import { expect } from 'vitest';
import { play } from '../../../tests/game';
import type { OfferButtonComponent } from '../../shop/offers/OfferButtonComponent';
import type { StickersBookWindow } from './windows/StickersBookWindow';

/** Runs in the page. */
function isSealWhole(): boolean {
  const { windowOffer } = vandrel.focusManager.currentWindow() as StickersBookWindow;
  const seal = (windowOffer?.offerButton as OfferButtonComponent | undefined)?.badge;
  if (!seal) return false;
  const { x, width } = seal.getGlobalBoundingBox();
  return x + (width + seal.width) / 2 < vandrel.resolution.getSceneSize().width;
}

play(
  'a pack is opened, a joker fills the page, and its prize outlives a kill',
  { level: 22, user: { gold: 0 } },
  async (player) => {
    const { page } = player;
    const comesTo = (focus: string) =>
      player.waitFor(`comes to ${focus}`, (name) => vandrel.focusManager.focus === name, focus);
    await player.isFree();
    await page.evaluate(() => {
      const book = vandrel.stickersBook!;
      book.givePrize(2, 'level');
      book.updateInfo({ collections: [0, 0, 0b1111111100], jokers: 1 });
      vandrel.toolbar.items.find(({ type }) => type === vandrel.ToolbarItem.STICKERS_BOOK.type)!.onClick();
    });
    await player.taps('Tap to continue');
    await comesTo('StickersBook');
    const size = page.viewportSize()!;
    await page.setViewportSize({ ...size, height: 825 });
    await player.waitFor('sees the whole seal on a tall phone', isSealWhole, null);
    await page.setViewportSize(size);
    await player.taps('collection2');
    await player.taps('sticker8');
    await player.taps('useJoker');
    await player.taps('Claim');
    await player.sees('All nine!');

    await player.opens();
    const left = await page.evaluate(() => {
      const { collections, jokers } = vandrel.stickersBook!.getInfo();
      return [vandrel.user.gold, jokers, collections[2]];
    });
    expect(left).toEqual([87, 0, 0b1111111111]);
  },
);
