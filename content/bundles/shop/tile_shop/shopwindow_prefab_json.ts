import { aligned, frame, TILE } from './tileParts';

const source = (method: string) => `#ShopWindowPropertySource.${method}`;
const belowTop = (dy: number) => ({ x: { align: 'center' }, y: { align: 'top', dy } });

const styles = {
  grid: { width: TILE.width, margin: TILE.margin, padding: { x: 22, y: 30 } },
  title: { offsetY: 50, padding: { x: 150 }, minWidth: 600, minWidthVertical: 560 },
  vertical: { scale: 1 },
  header: { paddingX: 20 },
  boundingBoxPadding: { x: 0, y: 250, title: { x: 60, y: 10 } },
};

const grid = {
  name: 'shopGrid',
  components: { Repeater: { repeat: source('listTiles') } },
  children: [{ type: 'nodeFromSource', src: source('buildTile') }],
};

const title = {
  type: 'scale9',
  name: 'titleBg',
  src: { bundle: 'windows', frame: 'window_title_bg_secondary_png' },
  cascadeOpacity: true,
  components: aligned([belowTop(-112), belowTop(-130), belowTop(-30)]),
  children: [
    {
      type: 'text',
      name: 'titleText',
      src: source('getTitleText'),
      font: 'SHOP_WINDOW_HEADER_TEXT',
      components: aligned({ x: { align: 'center' }, y: { align: 'center', dy: 13 } }),
    },
  ],
};

export default {
  params: { view: null, args: null },
  content: {
    components: {
      ShopController: { args: '#params.args' },
      ShopWindowPropertySource: { view: '#params.view', args: '#params.args' },
      ShopWindowController: { view: '#params.view', styles },
    },
    children: [
      {
        type: 'scrollview',
        name: 'shopScroll',
        scrollBarEnabled: false,
        children: [{ name: 'shopContent', children: [grid] }],
      },
      {
        type: 'sprite',
        name: 'bgBottom',
        if: source('needBgBottomSprite'),
        src: frame('shop_bg_bottom_png'),
        anchorPoint: { x: 0.5, y: 0 },
      },
      title,
      {
        type: 'closeButton',
        name: 'closeButton',
        onClicked: source('closeButtonClicked'),
        components: {
          ScaleComponent: { scale: [0.85, 1, 1.15] },
          ...aligned({ x: { align: 'right', dx: -16 }, y: { align: 'top', dy: -16 } }),
        },
      },
    ],
  },
};
