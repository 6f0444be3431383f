import { CENTRED, offerWindow } from '../../../kit/prefab';
import { LOT, MARGIN } from './measures';

const source = '#ChainSaleWindowPropertySource';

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

const tiles = {
  type: 'scale9',
  name: 'tiles',
  src: `${source}.getWaterFrame`,
  components: {
    ChainSaleTilesController: {
      view: '#params.view',
      logic: `${source}.getLogic`,
      vertical: `${source}.isVertical`,
      tileSize: LOT,
      margin: MARGIN,
    },
  },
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
  content: { type: 'layout', direction: 'vertical', margin: 14, children: [timer, tiles, footnote] },
});
