/*
 * Draws the pictures of the sticker book's window: covers, album parts, progress bar, counters,
 * joker and pack. The covers are computed, one for each collection, and join the handwritten keys
 * in one record. Some pictures are also named with their size in skeletons, such as
 * icon_border_png with 164 by 164, so a new size has to be set in both places.
 */
import { barFill, barHollow } from '../../../kit/bars';
import { CANDY, IVORY } from '../../../kit/colours';
import { at, fade, picture } from '../../../kit/draw';
import { giftBox } from '../../../kit/giftBox';
import { rays, spark } from '../../../kit/sparkles';
import { COLLECTIONS_AMOUNT, drawSticker } from '../../../kit/stickerCollections';
import {
  album,
  albumPage,
  albumParts,
  CARD,
  card,
  cardBack,
  fan,
  icon,
  joker,
  jokerIcon,
  pack,
} from '../../../kit/stickers';

const COVER = { width: 136, height: 136 };

/**
 * Each cover is the collection's sticker 0. Keys count from 0 as well, so the first is
 * collection0_png.
 */
const covers = Array.from({ length: COLLECTIONS_AMOUNT }, (_, index) => [
  `collection${index}_png`,
  picture(COVER.width, COVER.height, drawSticker(index, 0, COVER, COVER.width / 2)),
]);

/**
 * The second stroke is only 0.5 long; its round caps make it the dot of the exclamation mark.
 */
const badge = [
  `<circle r="23" fill="${fade(...CANDY.red.face)}" stroke="#FFFFFF" stroke-width="4"/>`,
  '<path d="M0 -11V2M0 11.5V12" stroke="#FFFFFF" stroke-width="7" stroke-linecap="round"/>',
];

/**
 * The pack comes last to lie in front of the two cards that lean outwards.
 */
const offer = [
  at({ x: -70, y: -90, turn: -18, scale: 0.8 }, card(0, 2)),
  at({ x: 70, y: -90, turn: 18, scale: 0.8 }, card(2, 1, 'gold')),
  at({ y: 30, turn: -4 }, pack()),
];

/**
 * Keys further down win, so a name repeated here would silently replace a cover or an album part.
 */
export default {
  ...Object.fromEntries(covers),
  ...albumParts('purple'),
  page_png: albumPage(),
  icon_border_png: picture(
    164,
    164,
    `<circle cy="3" r="78" fill="${IVORY.lip}"/><circle cy="-3" r="78" fill="${fade('#FFFFFF', IVORY.face[1])}"/>`,
  ),
  collection_badge_png: picture(52, 52, badge.join('')),
  collection_progress_bar_png: barFill('green', 30),
  collection_progress_bar_bg_png: barHollow(30),
  collection_prize_png: picture(56, 56, giftBox(55)),
  joker_number_png: jokerIcon(72),
  collection_number_png: icon(76, album()),
  cards_number_png: icon(76, fan([cardBack(), cardBack()], 16)),
  joker_png: picture(CARD.width, CARD.height, joker()),
  pack_png: picture(360, 400, offer.join('')),
  rays_png: rays(200, '#FFE27A'),
  spark_png: spark(44),
};
