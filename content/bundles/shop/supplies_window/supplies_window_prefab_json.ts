/*
 * Lays out the window as data: the days in one block, and the paper, description, timer, old price
 * and button in the other. Strings beginning with # point to members of components: the property
 * source supplies the values, while clicks and the end of the timer go to the controller. Several
 * nodes are looked up by name from the code, so a name changed here must change there too.
 */
import { CENTRED, offerWindow } from '../../../kit/prefab';
import type { SuppliesWindowOptions } from './window';

const bundle = 'supplies_window';
const source = '#SuppliesWindowPropertySource';
/**
 * Width of one block, equal to three cards of 180 with two gaps of 10.
 */
const WIDTH = 560;

/** A copy for each, since sizes are fitted to the resolution in place. */
const inAllModes = <T extends object>(value: T) => [{ ...value }, { ...value }, { ...value }] as const;

/**
 * The first size stacks both blocks; the other two set them side by side, 560 + 30 + 560 = 1150
 * wide. With seven days the cards fill three rows, 3 * 172 + 2 * 10 = 536 high.
 */
const options: SuppliesWindowOptions = {
  size: [
    { width: WIDTH, height: 1050 },
    { width: 2 * WIDTH + 30, height: 536 },
    { width: 2 * WIDTH + 30, height: 536 },
  ],
  contentPadding: inAllModes({ x: 66, top: 90, bottom: 72 }),
  ribbonSize: inAllModes({ width: 260, height: 56 }),
  rewardsSize: inAllModes({ width: 500, height: 150 }),
  descriptionFitTo: inAllModes({ height: 84 }),
  timerTextFitTo: inAllModes({ width: WIDTH }),
  paperSize: { width: WIDTH, height: 230 },
  paperTitle: 'Supplies.day',
  paperTitleDimensions: { width: 220, height: 46 },
  rewardsFont: 'WINDOW_TEXT',
  rewardsIconSize: { width: 120, height: 96 },
};

/**
 * The number is a reference to be resolved, not a digit, since a repeated card learns its day only
 * from its item. The look is spread last and so can override the defaults of the card's prefab.
 */
const day = (number: string, width: number, look: object = {}) => ({
  type: 'prefab',
  src: { bundle, json: 'supply_day_prefab_json' },
  params: {
    day: number,
    size: { width, height: 172 },
    // Its pictures have a margin for their lip.
    plateSize: { width: width + 8, height: 180 },
    stage: `${source}.getStage`,
    selectedDay: `${source}.getSelectedStage`,
    onSelect: '#SuppliesWindowController.selectDay',
    ...look,
  },
});

/** Its card is wide enough for the title to stand beside the parcel. */
const LAST_DAY_LOOK = {
  titleFont: 'WINDOW_TEXT',
  boxAlignment: { x: { align: 'center', dx: -92 }, y: { align: 'center', dy: 6 } },
  titleAlignment: { x: { align: 'center', dx: 72 }, y: { align: 'center', dy: 4 } },
};

/**
 * The repeater yields all days but the last, which gets a card of its own beside the boat. Its
 * width of 370 equals two cards of the grid and the gap between them.
 */
const days = {
  type: 'layout',
  direction: 'vertical',
  margin: 10,
  children: [
    {
      type: 'grid',
      name: 'gridDays',
      columns: 3,
      margin: { x: 10, y: 10 },
      components: { Repeater: { repeat: `${source}.getGridDays` } },
      children: [day('#item.day', 180)],
    },
    {
      type: 'layout',
      direction: 'horizontal',
      margin: 10,
      children: [
        { type: 'sprite', src: { bundle, frame: 'boat_png' } },
        { ...day(`${source}.getLastDay`, 370, LAST_DAY_LOOK), name: 'lastDay' },
      ],
    },
  ],
};

/**
 * SuppliesPaperBehavior rebuilds paperTitle and rewardsScroll by name through Rebuildable, so that
 * component and both names have to stay. The title follows the ribbon in the list to be drawn over
 * it.
 */
const paper = {
  name: 'paper',
  contentSize: `${source}.getPaperSize`,
  components: { Rebuildable: {}, SuppliesPaperBehavior: {} },
  children: [
    {
      type: 'spine',
      src: { bundle, json: 'paper_json' },
      animation: `${source}.getPaperAnimation`,
      components: CENTRED,
    },
    {
      type: 'scale9',
      src: { bundle, frame: 'ribbon_png' },
      contentSize: `${source}.getRibbonSize`,
      position: { x: WIDTH / 2, y: 214 },
    },
    {
      type: 'text',
      name: 'paperTitle',
      src: `${source}.getPaperTitle`,
      font: 'WHITE_TEXT',
      fitTo: `${source}.getPaperTitleDimensions`,
      position: { x: WIDTH / 2, y: 215 },
    },
    {
      type: 'rewardsList',
      name: 'rewardsScroll',
      src: `${source}.getRewards`,
      position: { x: WIDTH / 2, y: 102 },
      options: `${source}.getRewardsOptions`,
    },
  ],
};

const description = {
  type: 'text',
  name: 'description',
  src: `${source}.getDescription`,
  font: 'WINDOW_SMALL_TEXT',
  alignment: 'center',
  dimensions: { width: WIDTH },
  fitTo: `${source}.getDescriptionFitTo`,
};

/**
 * Exists only while there is a product to sell, because the text asks that product for its price.
 * The strike is a short line here; the controller stretches it to the width of the text.
 */
const oldPrice = {
  if: `${source}.showButton`,
  name: 'oldPrice',
  contentSize: { width: WIDTH, height: 32 },
  children: [
    {
      type: 'textWithIcon',
      name: 'oldPriceText',
      src: `${source}.getOldPrice`,
      font: 'WINDOW_SMALL_TEXT',
      components: CENTRED,
    },
    { type: 'sprite', name: 'strikethrough', src: { bundle, frame: 'strike_png' }, components: CENTRED },
  ],
};

/**
 * Needs the same condition as the old price: getPrice relies on the product being there.
 */
const button = {
  if: `${source}.showButton`,
  type: 'button',
  name: 'button',
  width: 340,
  height: 110,
  text: `${source}.getPrice`,
  onClicked: '#SuppliesWindowController.buyProduct',
};

/**
 * Built only if time is left at that moment. When it runs out, the controller tries to take the
 * parcel that has become ready.
 */
const timer = {
  if: `${source}.showTimer`,
  type: 'timer',
  name: 'timer',
  timeLeft: `${source}.getTimeLeft`,
  fitToBox: `${source}.getTimerTextFitTo`,
  onFinish: '#SuppliesWindowController.openReadyBox',
};

/**
 * The scale applies to this node alone, and getSize reckons with it when it sizes the frame
 * around. The alignment sets the wrapper off from the lower left corner by the padding.
 */
const wrapper = {
  contentSize: `${source}.getWrapperSize`,
  scale: `${source}.getContentScale`,
  components: { AlignmentComponent: { alignment: `${source}.getContentAlignment` } },
  children: [
    {
      type: 'layout',
      direction: `${source}.getDirection`,
      margin: 30,
      components: CENTRED,
      children: [
        days,
        {
          type: 'layout',
          direction: 'vertical',
          margin: 14,
          children: [paper, description, timer, oldPrice, button],
        },
      ],
    },
  ],
};

/** The insets are part of its size, so the frame adds none. */
const frame = {
  contentPadding: { x: 0, y: 0 },
  content: { contentSize: `${source}.getSize`, children: [wrapper] },
};

export default offerWindow('SuppliesWindow', frame, { SuppliesWindowPropertySource: options });
