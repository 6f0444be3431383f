/** What the prefabs of the tiles are put together from. `source` is the name of the tile's property source. */

export const TILE = { width: 340, height: 300, margin: 16 };
/**
 * Two narrow tiles and the gap between them, 2 * 340 + 16 = 696, so wide and narrow rows have the
 * same edges.
 */
export const WIDE = 2 * TILE.width + TILE.margin;
/** What the picture of a card has around the card, both sides together. */
export const CARD_MARGIN = { x: 16, y: 24 };
/** The middle of what stands beside the picture of a wide tile. */
export const RIGHT_X = 470;

export const frame = (key: string) => ({ bundle: 'tile_shop', frame: key });
/**
 * Returns an object to use as components, or to spread among others.
 */
export const aligned = (alignment: unknown) => ({ AlignmentComponent: { alignment } });
export const CENTRED = aligned({ x: { align: 'center' }, y: { align: 'center', dy: 2 } });

/**
 * Both names turn into component keys and '#name.method' references, so they must be registered as
 * they are spelt here.
 */
interface TileKind {
  source: string;
  controller: string;
  /** The picture of the card. */
  card: string;
  /**
   * Changes the width and also moves picture, button and badge.
   */
  isWide?: boolean;
  /** What stands between the picture and the button. */
  parts: readonly object[];
}

/**
 * Puts the shared frame of a tile around the parts of one kind. The result is only a description;
 * product, tab and window are filled in when it is built.
 */
export function tile({ source, controller, card, isWide, parts }: TileKind) {
  const references = { product: '#params.product', tab: '#params.tab', window: '#params.window' };
  const width = isWide ? WIDE : TILE.width;
  // The button of a wide tile stands under its text: 330 around 470 reaches from 305 to 635 of
  // 696.
  const middle = isWide ? RIGHT_X : width / 2;
  const button = {
    type: 'button',
    name: 'button',
    buttonType: `#${source}.getButtonType`,
    text: `#${source}.getButtonText`,
    width: isWide ? 330 : 280,
    height: 88,
    position: { x: middle, y: 66 },
    onClicked: `#${controller}.onButtonClicked`,
  };
  // On a wide card the right side belongs to the title, so the badge moves to the upper left, over
  // the picture.
  const badgePlace = isWide ? { x: 56, y: 258 } : { x: width - 54, y: 258 };
  // The card's picture is 324 high and centred at 146, so it reaches 16 below the tile and 8 above
  // it, while 8 stand out at either side. The order of children matters: the card lies at the back
  // and the badges in front.
  return {
    params: { product: null, tab: null, window: null },
    content: {
      name: `#${source}.getItemId`,
      contentSize: { width, height: TILE.height },
      scale: 1,
      components: {
        Rebuildable: { later: true },
        [source]: { ...references, rewards: { width: 380, height: 104, margin: { x: 44 } } },
        [controller]: references,
      },
      children: [
        {
          type: 'scale9',
          src: frame(card),
          contentSize: { width: width + CARD_MARGIN.x, height: TILE.height + CARD_MARGIN.y },
          position: { x: width / 2, y: TILE.height / 2 - 4 },
        },
        isWide ? icon(source, 146, 46, 230, 220) : icon(source, middle, 156, 250, 130),
        ...parts,
        button,
        badge(`#${source}.isBestSellerBadge`, 'Badge.bestSeller', badgePlace),
        badge(`#${source}.isSaveBadge`, 'Badge.save', badgePlace),
      ],
    },
  };
}

/**
 * Takes the lower edge instead of the middle: a narrow tile's box starts at 156 and is 130 high,
 * so its centre is at 221.
 */
function icon(source: string, x: number, bottom: number, width: number, height: number) {
  // Shared by the still and the animated picture; the source's two conditions decide which one is
  // built from getIcon.
  const image = {
    name: 'iconImage',
    src: `#${source}.getIcon`,
    fitToBox: { width, height },
    components: aligned(`#${source}.getIconPosition`),
  };
  return {
    name: 'icon',
    contentSize: { width, height },
    position: { x, y: bottom + height / 2 },
    children: [
      { ...image, type: 'sprite', if: `#${source}.isIconSprite` },
      { ...image, type: 'spine', if: `#${source}.isIconSpine`, animation: 'animation' },
    ],
  };
}

/**
 * The name matters, as showTiles looks for a child called 'badge' to make it pop up after the
 * tiles. Both badges of a tile get the same place, so at most one should be wanted at a time.
 */
function badge(condition: string, key: string, position: object) {
  const text = {
    type: 'text',
    src: '#BadgePropertySource.getText',
    font: 'TILE_SHOP_BADGE_TEXT',
    alignment: 'center',
    fitTo: { width: 114, height: 80 },
    rotation: 12,
    components: aligned({ x: { align: 'center' }, y: { align: 'center', dy: 5 } }),
  };
  return {
    type: 'sprite',
    name: 'badge',
    tags: ['badge'],
    if: condition,
    src: { bundle: 'badge', frame: 'badge_png' },
    position,
    components: { BadgePropertySource: { text: { localize: key } } },
    children: [text],
  };
}

/** The amount under the picture of a narrow tile. */
export const amount = (source: string) => ({
  type: 'textWithIcon',
  src: `#${source}.getRewardText`,
  icons: `#${source}.getRewardIcons`,
  font: 'TILE_REWARDS',
  fitTo: { width: 280 },
  position: { x: TILE.width / 2, y: 136 },
});

/**
 * The plate's picture is chosen by the source. Its text is held to 350, which leaves room at the
 * rounded ends of a plate 390 wide.
 */
export const title = (source: string) => ({
  type: 'sprite',
  name: 'tileTitle',
  src: `#${source}.getTitleImage`,
  position: { x: RIGHT_X, y: 254 },
  children: [
    {
      type: 'textWithIcon',
      src: `#${source}.getTitleString`,
      icons: `#${source}.getTitleIcons`,
      font: `#${source}.getTitleFont`,
      fitTo: { width: 350 },
      components: CENTRED,
    },
  ],
});

/**
 * A block of 104 centred here spans 112 to 216, between the button's top at 110 and the title
 * plate's lower edge at 223.
 */
export const DESCRIPTION_PLACE = { x: RIGHT_X, y: 164 };

/**
 * The node comes ready-made from createRewards, which has the size given under rewards in the
 * source's options.
 */
export const rewards = (source: string) => ({
  type: 'nodeFromSource',
  src: `#${source}.createRewards`,
  position: DESCRIPTION_PLACE,
});
