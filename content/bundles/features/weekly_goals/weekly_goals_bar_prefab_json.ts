/*
 * Lays out the points bar of the window: the bar itself, a marker for each checkpoint, the
 * collected points at the left and the final prize. The point goals come in as a param and go to
 * the property source, which returns the length, the fill and the positions.
 */
import { BAR, frame } from './measures';

const source = '#WeeklyGoalsBarPropertySource';
/**
 * A number on the bar. The default position raises it by 2, the same lift that the points text
 * gets.
 */
const threshold = (src: string, position = { x: 0, y: 2 }) => ({
  type: 'text',
  src,
  font: 'WEEKLY_GOALS_BAR_TEXT',
  position,
});

/**
 * Repeated for each entry of getCheckpoints, whose fields arrive as #item. The reward and the
 * checkmark take nearly the same spot, and two separate flags of the entry decide which is
 * visible.
 */
const checkpoint = {
  position: '#item.position',
  children: [
    threshold('#item.text'),
    {
      type: 'rewardsList',
      name: 'reward',
      src: '#item.reward',
      visible: '#item.isOpen',
      position: { x: 0, y: 56 },
      options: {
        noShowControls: true,
        hideTextForSingleReward: true,
        font: 'WEEKLY_GOALS_REWARD_TEXT',
        iconWrap: { width: 66, height: 66, fixedSize: true },
      },
    },
    {
      type: 'sprite',
      name: 'checkmark',
      src: frame('wg_checkmark_png'),
      visible: '#item.isCollected',
      scale: 0.8,
      position: { x: 0, y: 50 },
    },
  ],
};

/**
 * The closed and the open chest share one position, at half the box width of 110, so one can take
 * the other's place. The tooltip starts disabled.
 */
const finalPrize = {
  name: 'finalPrize',
  contentSize: { width: 110, height: 130 },
  position: `${source}.getPrizePosition`,
  components: { TooltipComponent: { isEnabled: false, options: `${source}.getTooltip` } },
  children: [
    { type: 'sprite', name: 'prize', src: frame('wg_prize_png'), position: { x: 55, y: 88 } },
    { type: 'sprite', name: 'prizeOpen', src: frame('wg_prize_open_png'), position: { x: 55, y: 88 } },
    threshold(`${source}.getFinalText`, { x: 55, y: 27 }),
  ],
};

/**
 * The bar starts BAR.end to the left of BAR.x, where the points icon is centred, so its beginning
 * lies under the icon. The text follows the icon in the list and is drawn over it.
 */
export default {
  params: { pointsGoals: null },
  content: {
    contentSize: `${source}.getSize`,
    components: {
      Rebuildable: {},
      WeeklyGoalsBarPropertySource: { pointsGoals: '#params.pointsGoals' },
      WeeklyGoalsBarController: {},
    },
    children: [
      {
        type: 'scaledProgressBar',
        name: 'bar',
        anchorPoint: { x: 0, y: 0.5 },
        position: { x: BAR.x - BAR.end, y: BAR.y },
        background: frame('wg_bar_bg_png'),
        progress: frame('wg_bar_png'),
        length: `${source}.getDrawnLength`,
        percentage: `${source}.calcDrawnFill`,
      },
      {
        name: 'checkpoints',
        components: { Repeater: { repeat: `${source}.getCheckpoints` } },
        children: [checkpoint],
      },
      { type: 'sprite', name: 'pointsIcon', src: frame('wg_points_png'), position: { x: BAR.x, y: 92 } },
      {
        type: 'text',
        name: 'pointsText',
        src: `${source}.getPoints`,
        font: 'WEEKLY_GOALS_POINTS_TEXT',
        position: { x: BAR.x, y: BAR.y + 2 },
      },
      finalPrize,
    ],
  },
};
