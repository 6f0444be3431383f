/*
 * Puts the window together from a timer, the points bar, the day tabs, the goal rows and a
 * footnote, all inside the common window frame. Bar, flags and rows are prefabs of their own that
 * receive their data as params. The timer and the goals can be rebuilt separately, so a change of
 * day does not build the whole window again.
 */
import { bundle, frame } from './measures';

const source = '#WeeklyGoalsWindowPropertySource';
const part = (json: string, params: object) => ({ type: 'prefab', src: { bundle, json }, params });

/**
 * Has its own Rebuildable because the controller renews it by name when the day changes.
 */
const timer = {
  name: 'timer',
  contentSize: { width: 260, height: 56 },
  components: { Rebuildable: {} },
  children: [
    {
      type: 'timer',
      timeLeft: `${source}.getTimeLeft`,
      font: 'WEEKLY_GOALS_TIMER_TEXT',
      position: { x: 130, y: 28 },
    },
  ],
};

const bar = part('weekly_goals_bar_prefab_json', { pointsGoals: `${source}.getPointsGoals` });

/**
 * The index comes from the repeated entry, while the callback leads to the window's controller, so
 * a flag need not know the window.
 */
const flag = part('weekly_goals_flag_prefab_json', {
  index: '#item.index',
  onSelect: '#WeeklyGoalsWindowController.selectDay',
});

/**
 * The line comes first and so lies behind the flags. The controller takes the children of the
 * inner node as the list of flags, so nothing else may be added to it.
 */
const tabs = {
  contentSize: `${source}.getTabsSize`,
  children: [
    {
      type: 'scale9',
      src: frame('wg_line_png'),
      anchorPoint: { x: 0, y: 0.5 },
      contentSize: `${source}.getLineSize`,
      position: { x: 0, y: 97 },
    },
    {
      name: 'tabs',
      components: { Repeater: { repeat: `${source}.getDays` } },
      children: [{ ...flag, position: '#item.position' }],
    },
  ],
};

const row = part('weekly_goal_row_prefab_json', {
  goal: '#item.goal',
  disabled: `${source}.isSelectedDayClosed`,
});

/**
 * The controller reads the rows from this node's children in order, from top to bottom. A rebuild
 * asks getGoals again and so shows the day selected by then.
 */
const goals = {
  name: 'goals',
  contentSize: `${source}.getGoalsSize`,
  components: { Rebuildable: {}, Repeater: { repeat: `${source}.getGoals` } },
  children: [{ ...row, position: '#item.position' }],
};

const small = { font: 'WINDOW_SMALL_TEXT', fitTo: `${source}.getFootnoteBox` };

/** Its two sentences take a line each, or share one with a pennant between them. */
const twoLines = { ...small, type: 'text', src: `${source}.getFootnoteLines`, alignment: 'center' };
/**
 * The && in the text is the key under which the pennant icon is inserted. This version serves the
 * screen that is neither upright nor sideways.
 */
const oneLine = {
  ...small,
  if: `${source}.isSquare`,
  type: 'textWithIcon',
  src: `${source}.getFootnote`,
  icons: { '&&': frame('wg_points_png') },
};

/**
 * The footnote stands in this column on a sideways screen, and below both columns on an upright
 * one.
 */
const progress = {
  type: 'layout',
  direction: 'vertical',
  margin: [14, 10, 26],
  children: [timer, bar, tabs, { ...twoLines, if: `${source}.isSideways` }],
};

const view = '#params.view';

export default {
  params: { args: null, view: null },
  content: {
    type: 'prefab',
    src: { bundle: 'windows', json: 'window_with_bg_prefab_json' },
    components: { WeeklyGoalsWindowPropertySource: {}, WeeklyGoalsWindowController: { view } },
    params: {
      view,
      name: 'WeeklyGoalsWindow',
      title: `${source}.getTitle`,
      contentPadding: { x: 62, top: 66, bottom: 62 },
      content: {
        type: 'layout',
        direction: 'vertical',
        margin: [12, 8, 0],
        children: [
          { type: 'layout', direction: 'roomy', margin: [16, 12, 44], children: [progress, goals] },
          { ...twoLines, if: `${source}.isUpright` },
          oneLine,
        ],
      },
    },
  },
};
