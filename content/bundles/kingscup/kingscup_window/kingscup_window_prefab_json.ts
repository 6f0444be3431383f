/*
 * Describes the cup's window as data: a timer or a closing text, the table in the shape that suits
 * the screen, and a button. Every child of the content has a condition on the property source, so
 * the layout lists all variants and the source decides which of them appear.
 */
import { cupWindow } from './cupWindow';

const source = '#KingsCupWindowPropertySource';
const controller = '#KingsCupWindowController';

/**
 * Width and height are given before scaling: the upright table of 760 by 1040 at 0.78 takes about
 * 593 by 811 of the window.
 */
const table = (rowConstructor: string, width: number, height: number) => ({
  type: 'table',
  src: `${source}.getTable`,
  id: `${source}.getTableId`,
  rowConstructor: `${source}.getRowConstructor`,
  rowOptions: `${source}.getRowOptions`,
  options: { rowConstructor, width, height },
});

/**
 * Has a controller of its own, which gets the window's view and arguments handed on, and a strip
 * of light beside the table.
 */
const upright = {
  if: `${source}.isVertical`,
  type: 'layout',
  components: { KingsCupVerticalWindowController: { view: '#params.view', args: '#params.args' } },
  children: [
    { ...table('KingsCupVerticalTableRowView', 760, 1040), scale: 0.78 },
    {
      children: [
        { type: 'sprite', name: 'verticalBg', src: { bundle: 'kingscup_window', frame: 'light_png' } },
      ],
    },
  ],
};

/** On a phone held sideways fewer rows, which are the larger for it. */
const wide = [
  { ...table('KingsCupTableRowView', 860, 840), if: `${source}.isSquare`, scale: 0.8 },
  { ...table('KingsCupTableRowView', 860, 570), if: `${source}.isHorizontal`, scale: 0.8 },
];

const timer = {
  if: `${source}.isRunning`,
  type: 'timer',
  timeLeft: `${source}.getTimeLeft`,
  onFinish: `${controller}.onTimerFinish`,
};

const finished = {
  if: `${source}.isFinished`,
  type: 'text',
  src: `${source}.getFinishedText`,
  font: 'WINDOW_TEXT',
  fitTo: { width: 540 },
};

/**
 * Condition and text are looked up on the property source, the action on the controller, so a
 * misspelt name isn't caught by the types here.
 */
const button = (condition: string, text: string, action: string) => ({
  if: `${source}.${condition}`,
  type: 'button',
  name: 'button',
  width: 340,
  height: 110,
  text: `${source}.${text}`,
  onClicked: `${controller}.${action}`,
});

export default cupWindow('KingsCupWindow', {
  contentPadding: { x: 44, top: 80, bottom: 60 },
  content: {
    type: 'layout',
    direction: 'vertical',
    margin: 12,
    children: [
      timer,
      finished,
      upright,
      ...wide,
      button('showButtonPlay', 'getPlayText', 'onPlayClicked'),
      button('showButtonFinished', 'getButtonText', 'closeWindow'),
    ],
  },
});
