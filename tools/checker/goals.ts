/*
 * Checks each row of the weekly goals for its id, event, reward, texts and icons. The rows come
 * out of the inventory, and the keys of texts are built from the id and values of a row, then
 * looked up there too. Each fault becomes a line that begins with the name of the goal.
 */
import type { GoalType } from '../../game/features/weekly_goals/goalTypes';
import type { Inventory } from './inventory';

const CONFIG = 'weekly_goals_config';
const PICTURES = 'weekly_goals';
/** `WeeklyGoals` itself counts for these. */
const COUNTED_BY_NAME = ['LOGIN_DAYS', 'MAKE_PURCHASE'];

/** The table of weekly goals. Their texts and pictures hang on its rows alone: no line of code names them. */
export function checkGoals(inventory: Inventory): string[] {
  const texts = inventory.texts();
  const names = new Map<number, string>();
  const faults: string[] = [];
  for (const row of readRows(inventory)) {
    const { id, name, event, icon, reward, param, rawParam, values = [] } = row;
    const report = (fault: string) => faults.push(`weekly goal ${name}: ${fault}`);
    const other = names.get(id);
    if (other)
      report(`its id ${id} is that of ${other}. Players' progress is stored by it: take a free one.`);
    names.set(id, name);
    if (!event && !COUNTED_BY_NAME.includes(name)) report('no event counts for it, so nobody reaches it.');
    if (!reward) report('it has no reward.');
    const shown = param && !rawParam ? values : [];
    // A row with id 7, a `param` and the values 3 and 5 needs `WeeklyGoal.7.Title`,
    // `WeeklyGoal.7.3` and `WeeklyGoal.7.5`. With `rawParam` the title is enough.
    for (const part of ['Title', ...shown]) {
      const key = `WeeklyGoal.${id}.${part}`;
      if (!texts.has(key))
        report(`write the text "${key}" in the bundle weekly_goals_texts, in every language.`);
    }
    const icons = typeof icon === 'object' ? Object.values(icon) : [icon];
    for (const frame of icons) {
      if (!frame) report('it has no icon.');
      else if (!inventory.has(PICTURES, 'frames', frame))
        report(`add its icon "${frame}" to the bundle ${PICTURES}.`);
    }
  }
  return faults;
}

/**
 * The rows lie two levels down: data items hold entries, and entries whose key begins with
 * `weekly_goals_config_` hold the rows.
 */
function readRows(inventory: Inventory): GoalType[] {
  return inventory
    .partsOf(CONFIG)
    .flatMap(({ data }) => [...data])
    .filter(([key]) => key.startsWith(`${CONFIG}_`))
    .flatMap(([, { data }]) => data as GoalType[]);
}
