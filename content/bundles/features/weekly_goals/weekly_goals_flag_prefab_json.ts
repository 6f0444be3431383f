/*
 * Lays out one day's flag: the pennant, the day number, a lock and a badge that counts waiting
 * rewards. The index is the day's place in the week, and the property source derives frame, font
 * and conditions from it. The onSelect callback passes through to the controller.
 */
import { bundle, FLAG, frame, middleOf } from './measures';

const source = '#WeeklyGoalsFlagPropertySource';

/**
 * The lock is the same spine that the rows use, at 0.55 of its size. The badge sits at the upper
 * right corner, and its number at 19, 19 is the middle of the 38 by 38 picture.
 */
export default {
  params: { index: null, onSelect: null },
  content: {
    name: `${source}.getName`,
    contentSize: FLAG,
    components: {
      Rebuildable: {},
      WeeklyGoalsFlagPropertySource: {
        index: '#params.index',
        dayFont: 'WEEKLY_GOALS_DAY_TEXT',
        dayClosedFont: 'WEEKLY_GOALS_DAY_CLOSED_TEXT',
      },
      WeeklyGoalsFlagBehavior: { showUp: 0.6, extendOffsetY: -10 },
      WeeklyGoalsFlagController: { onSelect: '#params.onSelect' },
    },
    children: [
      { type: 'sprite', src: `${source}.getFrame`, position: middleOf(FLAG) },
      { type: 'text', src: `${source}.getDay`, font: `${source}.getDayFont`, position: middleOf(FLAG, 11) },
      {
        if: `${source}.showLock`,
        type: 'spine',
        name: 'lock',
        src: { bundle, json: 'wg_lock_json' },
        animation: { name: 'idle', loop: false },
        scale: 0.55,
        position: middleOf(FLAG, -28),
      },
      {
        if: `${source}.hasRewards`,
        type: 'sprite',
        name: 'attention',
        src: frame('wg_attention_png'),
        position: { x: FLAG.width - 8, y: FLAG.height - 6 },
        children: [
          {
            type: 'text',
            name: 'amount',
            src: `${source}.getRewardsAmount`,
            font: 'WEEKLY_GOALS_ATTENTION_TEXT',
            scale: 0.85,
            position: { x: 19, y: 19 },
          },
        ],
      },
    ],
  },
};
