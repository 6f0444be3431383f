/*
 * Describes the start window as data: the poster with its timer, then the description, the prizes
 * and a foot with hero and button. Strings that begin with # name a property or method of the
 * window's two components, so they must match the members in the plugin next to it.
 */
import { cupWindow } from '../kingscup_window/cupWindow';

const bundle = 'kingscup_start_window';
const source = '#KingsCupStartWindowPropertySource';
const controller = '#KingsCupStartWindowController';
/**
 * The width of the meadow's picture, 540 and 8 for its rim.
 */
const WIDTH = 548;

/**
 * The skeleton is 308 high and centred on 182, so it ends at 182 + 154 = 336, flush with the top,
 * and leaves 28 below, where the timer overlaps its lower rim.
 */
const poster = {
  contentSize: { width: WIDTH, height: 336 },
  children: [
    {
      type: 'spine',
      src: { bundle, json: 'poster_json' },
      animation: 'idle',
      position: { x: WIDTH / 2, y: 182 },
    },
    {
      type: 'timer',
      timeLeft: `${source}.getTimeLeft`,
      onFinish: `${controller}.onTimerFinish`,
      position: { x: WIDTH / 2, y: 30 },
    },
  ],
};

const description = {
  type: 'text',
  src: `${source}.getDescription`,
  font: 'WINDOW_TEXT',
  alignment: 'center',
  dimensions: { width: WIDTH - 24 },
  fitTo: { height: 130 },
};

/**
 * 86 is half the plate's width. The medal, 104 high at 0.8, spans about 122 to 206, and the
 * rewards, at most 112 high round 66, end at 122 just below it.
 */
const prize = {
  type: 'sprite',
  src: { bundle, frame: 'prize_bg_png' },
  children: [
    { type: 'sprite', src: '#item.badge', scale: 0.8, position: { x: 86, y: 164 } },
    {
      type: 'rewardsList',
      src: '#item.rewards',
      position: { x: 86, y: 66 },
      options: {
        font: 'WINDOW_SMALL_TEXT',
        textDirection: 'vertical',
        textMargin: 0,
        noShowControls: true,
        columns: 2,
        margin: { x: 8, y: 0 },
        iconWrap: { width: 70, height: 66 },
        fitToBox: { width: 156, height: 112 },
      },
    },
  ],
};

/**
 * Repeats the plate for each entry of getPrizes, which becomes #item. Three plates of 172 and two
 * gaps of 14 take 544 of the 548.
 */
const prizes = {
  type: 'layout',
  direction: 'horizontal',
  margin: 14,
  components: { Repeater: { repeat: `${source}.getPrizes` } },
  children: [prize],
};

/**
 * The button sits 50 right of the middle to leave the hero room on the left.
 */
const foot = {
  contentSize: { width: WIDTH, height: 124 },
  children: [
    {
      type: 'button',
      name: 'button',
      width: '#theme.button.width',
      height: '#theme.button.height',
      text: `${source}.getButtonText`,
      onClicked: `${controller}.onButtonClicked`,
      position: { x: WIDTH / 2 + 50, y: 58 },
    },
    { type: 'nodeFromSource', src: `${source}.createHero`, scale: 0.48, position: { x: 40, y: 6 } },
  ],
};

export default cupWindow('KingsCupStartWindow', {
  contentPadding: '#theme.contentPadding',
  content: {
    type: 'layout',
    direction: 'roomy',
    margin: 18,
    children: [
      poster,
      { type: 'layout', direction: 'vertical', margin: 18, children: [description, prizes, foot] },
    ],
  },
});
