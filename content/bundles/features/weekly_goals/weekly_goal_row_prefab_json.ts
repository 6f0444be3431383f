/*
 * Lays out one goal row as data: icon, title and goal block on the left, and a panel with the
 * rewards on the right. Strings that begin with the property source's name are bindings to its
 * members, so texts, sizes and conditions come from there. The behavior and the controller look up
 * children by the names given here, which makes those names part of the contract. The goal and the
 * disabled flag enter as params and go straight to the property source.
 */
import { bundle, frame, middleOf, PANEL, ROW } from './measures';

const source = '#WeeklyGoalRowPropertySource';
const CLAIM = { width: 224, height: 48 };
/**
 * Anchored at the left edge and half height, so a longer text or bar grows to the right from a
 * fixed start.
 */
const LEFT = { x: 0, y: 0.5 };
const CORNER = { x: 0, y: 0 };

/**
 * The behavior turns this node for the jiggle and tints it when the row is dimmed. The inner text
 * is created just when the source has one to show.
 */
const icon = {
  type: 'sprite',
  name: 'icon',
  src: `${source}.getIcon`,
  position: { x: 53, y: 62 },
  children: [
    {
      if: `${source}.getIconText`,
      type: 'text',
      src: `${source}.getIconText`,
      font: `${source}.getIconFont`,
      fitTo: { width: 56, height: 66 },
      position: { x: 42, y: 47 },
    },
  ],
};

/**
 * Holds the progress bar, the claim button and the word for a finished goal at one spot, each
 * under its own condition. It has a name of its own so that a claim can rebuild this block and
 * leave the rest of the row alone. The button's text has 224 - 40 = 184 to fit into.
 */
const goalBlock = {
  name: 'goalBlock',
  position: { x: ROW.textX, y: 38 },
  children: [
    {
      if: `${source}.showProgress`,
      type: 'scaledProgressBar',
      anchorPoint: LEFT,
      background: frame('wg_bar_bg_png'),
      progress: frame('wg_bar_png'),
      barText: { font: 'WEEKLY_GOALS_BAR_TEXT', dy: 2 },
      length: `${source}.getTextWidth`,
      goal: `${source}.getTarget`,
      percentage: `${source}.getProgress`,
    },
    {
      if: `${source}.canClaim`,
      type: 'scale9',
      name: 'claim',
      src: frame('wg_claim_png'),
      anchorPoint: LEFT,
      contentSize: CLAIM,
      children: [
        {
          type: 'text',
          src: { localize: 'WeeklyGoals.Claim' },
          font: 'WEEKLY_GOALS_BAR_TEXT',
          fitTo: { width: CLAIM.width - 40 },
          position: middleOf(CLAIM, 2),
        },
      ],
    },
    {
      if: `${source}.showCompleted`,
      type: 'text',
      src: { localize: 'WeeklyGoals.Done' },
      font: 'WEEKLY_GOALS_REWARD_TEXT',
      anchorPoint: LEFT,
    },
  ],
};

/**
 * Order matters, as later children lie over earlier ones: the lock and the checkmark cover the
 * rewards. After a claim the behavior removes the pluses and rebuilds the checkmark by name.
 */
const panel = {
  name: 'panel',
  contentSize: PANEL,
  position: `${source}.getPanelPosition`,
  children: [
    {
      type: 'scale9',
      name: 'rightBg',
      src: `${source}.getRightFrame`,
      anchorPoint: CORNER,
      contentSize: PANEL,
    },
    {
      if: `${source}.showRewards`,
      type: 'rewardsList',
      name: 'rewards',
      src: `${source}.getRewards`,
      position: `${source}.getRewardsPosition`,
      options: `${source}.getRewardsOptions`,
    },
    {
      if: `${source}.showPluses`,
      type: 'text',
      name: 'pluses',
      src: `${source}.getPluses`,
      font: 'WEEKLY_GOALS_REWARD_TEXT',
      position: middleOf(PANEL, 16),
    },
    {
      if: `${source}.showMagnifier`,
      type: 'sprite',
      name: 'magnifier',
      src: frame('wg_magnifier_png'),
      position: { x: PANEL.width - 6, y: 16 },
    },
    {
      if: `${source}.showLock`,
      type: 'spine',
      name: 'lock',
      src: { bundle, json: 'wg_lock_json' },
      animation: { name: 'idle', loop: false },
      position: middleOf(PANEL),
    },
    {
      if: `${source}.showCheckmark`,
      type: 'sprite',
      name: 'checkmark',
      src: frame('wg_checkmark_png'),
      position: middleOf(PANEL),
    },
  ],
};

/**
 * Rebuildable is required here, because the behavior renews single children through it and the
 * controller rebuilds the whole row. The behavior's options are the colour of a dimmed row and the
 * distance by which a moving row overshoots.
 */
export default {
  params: { goal: null, disabled: false },
  content: {
    contentSize: `${source}.getSize`,
    components: {
      Rebuildable: {},
      WeeklyGoalRowPropertySource: {
        goal: '#params.goal',
        disabled: '#params.disabled',
        rewardsStyle: { iconWrap: { width: 48, height: 48 }, margin: { x: 24 }, boxHeight: 86, offsetY: 0 },
      },
      WeeklyGoalRowBehavior: { disabledColor: { r: 232, g: 224, b: 212, a: 255 }, reorderOffset: 14 },
      WeeklyGoalRowController: {},
    },
    children: [
      {
        type: 'scale9',
        name: 'leftBg',
        src: `${source}.getLeftFrame`,
        anchorPoint: CORNER,
        contentSize: `${source}.getSize`,
      },
      icon,
      {
        type: 'text',
        name: 'goalTitle',
        src: `${source}.getTitle`,
        font: 'WEEKLY_GOALS_ROW_TEXT',
        anchorPoint: LEFT,
        fitTo: `${source}.getTitleBox`,
        position: { x: ROW.textX, y: 83 },
      },
      goalBlock,
      panel,
    ],
  },
};
