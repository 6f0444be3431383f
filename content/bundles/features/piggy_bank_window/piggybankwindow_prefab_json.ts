/*
 * Lays out the bank window: the pig with its balance, then the description, the progress bar with
 * its goals, and the button. Values are bound to the property source and clicks to the controller,
 * while the plain node names are there for the behavior and controller to find. Pictures and goals
 * are written once and multiplied by a Repeater, whose index or item the bound methods receive.
 */
import { CENTRED, offerWindow } from '../../../kit/prefab';

const bundle = 'piggy_bank';
const source = '#PiggyBankWindowPropertySource';
const WIDTH = 600;
/**
 * The bar starts 14 from the left and ends at 14 + 528 = 542. A goal's plate is 116 wide, so at
 * the bar's end it reaches 542 + 58 = 600, exactly the content's width.
 */
const BAR = { length: 528, y: 78 };
const gold = (size: number) => ({ size, color: 'YELLOW_TEXT_COLOR' });

/**
 * The node named pig holds every stage's picture, raised by 137. It is this node that the behavior
 * scales, so the breath stretches the pig upwards from below rather than around its middle.
 */
const head = {
  type: 'sprite',
  src: { bundle, frame: 'backdrop' },
  children: [
    {
      name: 'pig',
      position: { x: WIDTH / 2, y: 26 },
      components: { Repeater: { repeat: `${source}.getStages` } },
      children: [
        {
          type: 'sprite',
          name: `${source}.getPictureName`,
          src: `${source}.getPicture`,
          visible: `${source}.isPictureVisible`,
          position: { x: 0, y: 137 },
        },
      ],
    },
    {
      type: 'textWithIcon',
      name: 'balance',
      src: `${source}.getBalance`,
      font: gold(50),
      position: { x: WIDTH / 2, y: 369 },
    },
  ],
};

/**
 * Built once for each goal, so goalLight occurs several times and has to be searched for within
 * its own goal. The light stays hidden until playOnce shows it.
 */
const goal = {
  name: `${source}.getGoalName`,
  position: `${source}.getGoalPosition`,
  children: [
    { type: 'spine', name: 'goalLight', src: { bundle, json: 'coin_light' }, skin: 'yellow', visible: false },
    { type: 'sprite', src: { bundle, frame: 'goal_bg' }, position: { x: 0, y: -50 } },
    {
      type: 'text',
      src: `${source}.getGoalText`,
      font: gold(35),
      fitTo: { width: 96 },
      position: { x: 0, y: -50 },
    },
    {
      type: 'sprite',
      src: { bundle: 'buttons_inlined_icons', frame: 'gold_icon_png' },
      fitToBox: { height: 60 },
    },
  ],
};

/**
 * The bar is placed by its middle, 14 + 264 = 278, but the goals' parent stands at the bar's left
 * end, because getGoalPosition measures from there.
 */
const progress = {
  contentSize: { width: WIDTH, height: 112 },
  children: [
    {
      type: 'scaledProgressBar',
      name: 'bar',
      progress: { bundle: 'progress_bar', frame: 'bar_green' },
      background: { bundle: 'progress_bar', frame: 'bg_green' },
      length: `${source}.getBarLength`,
      goal: `${source}.getMaxAmount`,
      percentage: `${source}.getShownAmount`,
      position: { x: 14 + BAR.length / 2, y: BAR.y },
    },
    {
      position: { x: 14, y: BAR.y },
      components: { Repeater: { repeat: `${source}.getGoals` } },
      children: [goal],
    },
  ],
};

const description = {
  type: 'text',
  src: `${source}.getDescription`,
  font: 'WINDOW_TEXT',
  alignment: 'center',
  dimensions: { width: WIDTH },
  fitTo: { height: 150 },
};

/**
 * The wrapper has the button's size, so the layout does not depend on the light. Both children are
 * centred in it and keep a common middle.
 */
const button = {
  contentSize: { width: 340, height: 110 },
  children: [
    {
      type: 'spine',
      name: 'buttonLight',
      src: { bundle, json: 'button_light' },
      visible: false,
      components: CENTRED,
    },
    {
      type: 'button',
      name: 'buyButton',
      width: 340,
      height: 110,
      text: `${source}.getButtonText`,
      disabled: `${source}.isButtonDisabled`,
      onClicked: '#PiggyBankWindowController.onButtonClicked',
      components: CENTRED,
    },
  ],
};

const frame = {
  help: '#PiggyBankWindowController.openGuide',
  contentPadding: { x: 74, top: 90, bottom: 64 },
  content: {
    type: 'layout',
    direction: 'roomy',
    margin: 24,
    children: [
      head,
      { type: 'layout', direction: 'vertical', margin: 24, children: [description, progress, button] },
    ],
  },
};

/**
 * The bar's length goes to the property source from the same constant that places the bar, which
 * keeps the goals aligned with it. The two scales are the peaks of the balance's and the button's
 * pulses; both return to 1.
 */
export default offerWindow('PiggyBankWindow', frame, {
  PiggyBankWindowPropertySource: { barLength: BAR.length, goalOffset: -4, finalGoalOffset: 0 },
  PiggyBankWindowLogger: { args: '#params.args' },
  PiggyBankWindowBehavior: { balance: { scale: 1.2 }, button: { scale: 1.12 } },
});
