/*
 * Describes the whole shop window: a scrolled grid of tiles with an optional notice, decoration at
 * the bottom, and a header, title, tabs and close button over them. Nearly all that varies is
 * asked of the property source by name, both the texts and the conditions under which a part is
 * built. The tiles and the scroll get no positions here, as these depend on the screen and on how
 * many tiles there are.
 */
import { aligned, frame, TILE } from './tileParts';

/**
 * Gives a reference such as '#ShopWindowPropertySource.listTiles', which holds only while the
 * component below keeps that name.
 */
const source = (method: string) => `#ShopWindowPropertySource.${method}`;
/**
 * A negative dy moves the node down from the top edge.
 */
const belowTop = (dy: number) => ({ x: { align: 'center' }, y: { align: 'top', dy } });

/**
 * The grid part has the shape that arrangeTiles takes. Two columns come to 2 * 340 + 16 = 696, and
 * with a padding of 22 on both sides to 740.
 */
const styles = {
  grid: { width: TILE.width, margin: TILE.margin, padding: { x: 22, y: 30 } },
  title: { offsetY: 50, padding: { x: 150 }, minWidth: 600, minWidthVertical: 560 },
  vertical: { scale: 1 },
  header: { paddingX: 20 },
  boundingBoxPadding: { x: 0, y: 250, title: { x: 60, y: 10 } },
};

/**
 * The Repeater makes the child anew for each entry of listTiles, and buildTile supplies its node.
 */
const grid = {
  name: 'shopGrid',
  components: { Repeater: { repeat: source('listTiles') } },
  children: [{ type: 'nodeFromSource', src: source('buildTile') }],
};

/** The edge of the screen may lie above the band, which then reaches up to it. */
const header = {
  name: 'header',
  if: source('hasHeader'),
  contentSize: { width: 750, height: 128 },
  anchorPoint: { x: 0.5, y: 0.5 },
  components: aligned(belowTop(0)),
  children: [
    {
      type: 'scale9',
      name: 'headerGradientDown',
      src: frame('shop_header_down_png'),
      anchorPoint: { x: 0.5, y: 1 },
      components: aligned({ x: { align: 'center' }, y: { align: 'bottom', anchor: false } }),
    },
    {
      type: 'scale9',
      name: 'headerGradientUp',
      src: frame('shop_header_up_png'),
      components: aligned({ x: { align: 'center' }, y: { align: 'bottom' } }),
    },
    {
      type: 'spine',
      name: 'headerPattern',
      src: { bundle: 'tile_shop', json: 'shop_header_pattern_json' },
      animation: 'animation',
      components: aligned({ x: { align: 'center' }, y: { align: 'bottom' } }),
    },
    {
      type: 'text',
      name: 'headerTitle',
      src: source('getTitleText'),
      font: 'SHOP_WINDOW_HEADER_TEXT',
      components: aligned({ x: { align: 'center' }, y: { align: 'center' } }),
    },
  ],
};

const TAB_FONT = 'SHOP_WINDOW_TABS_TEXT_FONT';
/**
 * Only the first underscore is replaced, so 'off_first' gives the key 'off_png_first' and the
 * frame 'shop_tab_off_first'.
 */
const tabFrames = Object.fromEntries(
  ['off_first', 'off_last', 'on_first', 'on_last'].map((name) => [
    name.replace('_', '_png_'),
    { bundle: 'tabs', frame: `shop_tab_${name}` },
  ]),
);

/**
 * The list of places holds one for each layout; the title below uses the same first two, so tabs
 * and title would cover each other if both were visible there.
 */
const headingTabs = {
  type: 'tabs',
  name: 'headingTabs',
  if: source('isWithHeadingTabs'),
  items: source('getHeadingTabsInfo'),
  options: {
    type: tabFrames,
    width: 290,
    height: 96,
    enabledTabFont: TAB_FONT,
    disabledTabFont: `${TAB_FONT}_DISABLED`,
  },
  onTabChanged: '#ShopWindowController.onHeadingTabChanged',
  components: aligned([belowTop(-112), belowTop(-130), belowTop(-20)]),
};

/**
 * Long text wraps at 690, so the height isn't fixed. It scrolls along with the grid, and
 * placeScroll keeps twice its height free: 80 for a notice 40 high.
 */
const paymentNotice = {
  type: 'text',
  name: 'paymentNotice',
  if: source('needPaymentNotice'),
  src: source('getPaymentNotice'),
  font: 'SHOPTILE_LEFT',
  alignment: 'center',
  dimensions: { width: 690 },
};

/**
 * With cascadeOpacity the text fades together with its plate. Without it, fading the node would
 * leave the words standing.
 */
const title = {
  type: 'scale9',
  name: 'titleBg',
  src: { bundle: 'windows', frame: 'window_title_bg_secondary_png' },
  cascadeOpacity: true,
  components: aligned([belowTop(-112), belowTop(-130), belowTop(-60)]),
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

/**
 * The opener fills in view and args, which reach the components through the '#params' references.
 * Both bottom decorations are called bgBottom, so a search by name works with whichever is built.
 * Later children lie over earlier ones, which keeps header and close button above the scrolling
 * tiles.
 */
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
        children: [{ name: 'shopContent', children: [grid, paymentNotice] }],
      },
      {
        type: 'sprite',
        name: 'bgBottom',
        if: source('needBgBottomSprite'),
        src: frame('shop_bg_bottom_png'),
        anchorPoint: { x: 0.5, y: 0 },
      },
      {
        type: 'spine',
        name: 'bgBottom',
        if: source('needBgBottomSpine'),
        src: { bundle: 'tile_shop', json: 'shop_bg_bottom_json' },
        animation: 'animation',
        anchorPoint: { x: 0.5, y: 0 },
      },
      header,
      title,
      headingTabs,
      {
        type: 'closeButton',
        name: 'closeButton',
        onClicked: source('closeButtonClicked'),
        components: {
          ScaleComponent: { scale: [0.85, 1, 1.4] },
          ...aligned({ x: { align: 'right', dx: -16 }, y: { align: 'top', dy: -16 } }),
        },
      },
    ],
  },
};
