/*
 * Describes a narrow card that shows an amount under its picture and, on one shared spot at the
 * upper edge, either what is left of a limit or a countdown. The property source picks the label
 * through its two conditions, and a finished countdown makes it refresh.
 */
import { amount, CENTRED, frame, TILE, tile } from './tileParts';

const source = 'CoinsProductTilePropertySource';

/** On the upper edge of the card. */
const label = (condition: string, content: object) => ({
  type: 'sprite',
  if: `#${source}.${condition}`,
  src: frame('limit_bg_png'),
  position: { x: TILE.width / 2, y: TILE.height - 8 },
  children: [{ ...content, font: 'SHOPTILE_LEFT', fitTo: { width: 190, height: 38 }, components: CENTRED }],
});

export default tile({
  source,
  controller: 'CoinsProductTileController',
  card: 'tile_bg_png',
  parts: [
    amount(source),
    label('hasLimitLeft', { type: 'text', src: `#${source}.getLimitLeft` }),
    label('hasLimitCountdown', {
      type: 'countdown',
      name: 'limitCountdown',
      timeLeft: `#${source}.getLimitCountdown`,
      onFinish: `#${source}.refresh`,
    }),
  ],
});
