import type { MessageValues } from '../../bundles/Messages';

export interface TaskConfig {
  /** In the masks of completed and claimed tasks. */
  bit: number;
  title: { text: string; toReplace?: MessageValues };
  icon: string;
  conditions?: Record<string, number>;
}

export interface PromotedProject {
  bundle: string;
  sidebarIcon: string;
  feature: string;
  /** The games that promote it. */
  sources: readonly string[];
  /** The last one is earned by completing all others. */
  tasks: readonly TaskConfig[];
}

const reachLevel = (level: number) => ({
  title: { text: 'RewardedPromo.reach_level.title', toReplace: { level } },
  icon: 'task2_icon',
  conditions: { actualLevel: level },
});

const completeOrders = (orders: number) => ({
  title: { text: 'RewardedPromo.complete_orders.title', toReplace: { orders } },
  icon: 'task3_icon',
  conditions: { completedOrders: orders },
});

const TASKS: TaskConfig[] = [
  { bit: 0, title: { text: 'RewardedPromo.launch_game.title' }, icon: 'task0_icon' },
  {
    bit: 1,
    title: { text: 'RewardedPromo.make_first_order.title' },
    icon: 'task1_icon',
    conditions: { completedOrders: 1 },
  },
  { bit: 2, ...reachLevel(3) },
  { bit: 3, ...completeOrders(50) },
  { bit: 4, ...reachLevel(10) },
  { bit: 5, ...completeOrders(150) },
  { bit: 6, ...reachLevel(20) },
  { bit: 7, title: { text: 'RewardedPromo.complete_all.title' }, icon: 'task0_icon' },
];

const describe = (key: string, sources: string[]): PromotedProject => ({
  bundle: `rewarded_promo_${key}`,
  sidebarIcon: `rewarded_promo_icon_${key}_json`,
  feature: `rewarded_promo_${key}`,
  sources,
  tasks: TASKS,
});

export const RewardedPromoConfig = {
  TRACKING_TYPE: 'cpromo',
  TRY_WINDOW_TIMEOUT: '3 day',
  MIN_REMAINING: '2 week',
  PROJECTS: {
    pelmora: describe('pelmora', ['brimlow', 'pinmarl']),
    murrow: describe('murrow', ['quonder', 'tazzlet']),
  } as Record<string, PromotedProject>,
};

/** Tests of the conditions that are no availability rules, by name. This game has none. */
export const RewardedPromoConditions: Record<string, (value: number) => boolean> = {};

/** A key that comes from a server may be "constructor". */
export function findProject(key?: string): PromotedProject | undefined {
  return Object.entries(RewardedPromoConfig.PROJECTS).find(([name]) => name === key)?.[1];
}
