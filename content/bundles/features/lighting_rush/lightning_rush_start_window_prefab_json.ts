/*
 * Lays out the start window as plain data: a picture with a timer, a text, two reward cards and a
 * button, placed inside the shared window prefab. Strings beginning with # name methods of the two
 * components attached at the bottom, so values come from the property source and events go to the
 * controller. The pieces take their width from SKIES.start, the size the storm skeleton is built
 * with too.
 */
import { SKIES } from './measures';

const bundle = 'lighting_rush';
const source = '#LightningRushStartWindowPropertySource';
const controller = '#LightningRushStartWindowController';
/**
 * Both components get the same view and args, passed on from this prefab's own params.
 */
const given = { view: '#params.view', args: '#params.args' };
const [width, height] = SKIES.start;
/** The timer hangs over the picture's lower edge. */
const OVERHANG = 30;

/**
 * The box is 30 taller than the picture: 340 + 30 = 370. The picture's centre is lifted by the
 * same 30, to 170 + 30 = 200, so its lower edge falls at y 30, where the timer sits.
 */
const head = {
  contentSize: { width, height: height + OVERHANG },
  children: [
    {
      type: 'spine',
      src: { bundle, json: 'storm_start_json' },
      animation: 'animation',
      position: { x: width / 2, y: height / 2 + OVERHANG },
    },
    {
      type: 'timer',
      timeLeft: `${source}.getTimeLeft`,
      onFinish: `${controller}.onTimerFinish`,
      position: { x: width / 2, y: OVERHANG },
    },
  ],
};

const description = {
  type: 'text',
  src: { localize: 'LightningRushStartWindow.description' },
  font: 'WINDOW_TEXT',
  alignment: 'center',
  dimensions: { width },
  fitTo: '#theme.textBox',
};

/**
 * The rewards argument is a method name on the property source, not a list. Texts and rewards are
 * fitted to the card's width less 36, so a card of 222 leaves them 186.
 */
const card = (cardWidth: number, caption: object, rewards: string) => ({
  type: 'scale9',
  src: { bundle, frame: 'card_png' },
  contentSize: { width: cardWidth, height: 190 },
  children: [
    {
      type: 'text',
      src: caption,
      font: 'WINDOW_SMALL_TEXT',
      fitTo: { width: cardWidth - 36 },
      position: { x: cardWidth / 2, y: 160 },
    },
    {
      type: 'rewardsList',
      src: `${source}.${rewards}`,
      position: { x: cardWidth / 2, y: 74 },
      options: {
        font: 'WINDOW_TEXT',
        textDirection: 'vertical',
        textMargin: 0,
        iconWrap: { width: 100, height: 84 },
        fitToBox: { width: cardWidth - 36, height: 122 },
      },
    },
  ],
});

/**
 * The widths must add up with the margin to the picture's width: 222 + 16 + 342 = 580.
 */
const cards = {
  type: 'layout',
  direction: 'horizontal',
  margin: 16,
  children: [
    card(222, { localize: 'LightningRushStartWindow.gift' }, 'getWelcomeRewards'),
    card(342, { localize: 'LightningRushStartWindow.prize' }, 'getPrize'),
  ],
};

const button = {
  type: 'button',
  name: 'startButton',
  width: 360,
  height: 116,
  text: { localize: 'LightningRushStartWindow.button' },
  onClicked: `${controller}.onButtonClicked`,
};

/**
 * The nulls declare the params that whoever opens the window fills in.
 */
export default {
  params: { args: null, view: null },
  content: {
    type: 'prefab',
    src: { bundle: 'windows', json: 'window_with_bg_prefab_json' },
    components: { LightningRushStartWindowPropertySource: given, LightningRushStartWindowController: given },
    params: {
      view: '#params.view',
      name: 'LightningRushStartWindow',
      title: { localize: 'Missions.LightningRush.Title' },
      help: `${source}.onHelp`,
      decors: true,
      contentPadding: { x: 66, top: 96, bottom: 76 },
      content: {
        type: 'layout',
        direction: 'roomy',
        margin: 20,
        children: [
          head,
          { type: 'layout', direction: 'vertical', margin: 20, children: [description, cards, button] },
        ],
      },
    },
  },
};
