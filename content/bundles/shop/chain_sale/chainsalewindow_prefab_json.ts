/*
 * Describes the window of the chain sale: a countdown, the water with the lots on it, and a
 * footnote, one below the other. Sizes and animations that differ between a row and a column are
 * asked from the window's property source.
 */
import { CENTRED, offerWindow } from '../../../kit/prefab';
import { LOT, MARGIN } from './measures';

const source = '#ChainSaleWindowPropertySource';

/**
 * The countdown and the text for its end share the same middle, so one has to be hidden while the
 * other shows; the text starts hidden.
 */
const timer = {
  name: 'timer',
  contentSize: { width: 300, height: 64 },
  children: [
    {
      type: 'timer',
      name: 'countdown',
      timeLeft: `${source}.getTimeLeft`,
      onFinish: '#ChainSaleWindowController.onTimerFinish',
      components: CENTRED,
    },
    {
      type: 'text',
      name: 'timerFinished',
      src: { localize: 'ChainSaleWindow.finished' },
      font: 'WINDOW_TEXT',
      visible: false,
      components: CENTRED,
    },
  ],
};

/**
 * Has no size here, as its controller sets it from the lots' size, the margin and the direction.
 */
const tiles = {
  name: 'tiles',
  components: {
    ChainSaleTilesController: {
      view: '#params.view',
      logic: `${source}.getLogic`,
      vertical: `${source}.isVertical`,
      tileSize: LOT,
      margin: MARGIN,
    },
    ...CENTRED,
  },
};

/**
 * The tiles come after the water among the children and so lie on top of it, and both are cut off
 * at its edge.
 */
const water = {
  // A lot goes and comes by its own length, which in the column would lead over the texts.
  type: 'clip',
  contentSize: `${source}.getWaterSize`,
  children: [
    {
      type: 'spine',
      src: { bundle: 'chain_sale', json: 'chain_sale_bg' },
      animation: `${source}.getWaterAnimation`,
      components: CENTRED,
    },
    tiles,
  ],
};

const footnote = {
  type: 'text',
  name: 'footnote',
  src: { localize: 'ChainSaleWindow.footnote' },
  font: 'WINDOW_TEXT',
  alignment: 'center',
  dimensions: `${source}.getFootnoteBox`,
};

export default offerWindow('ChainSaleWindow', {
  contentPadding: { x: 60, top: 84, bottom: 72 },
  content: { type: 'layout', direction: 'vertical', margin: 14, children: [timer, water, footnote] },
});
