import type { Snapshot } from '#connector';
import { type Fields, isRecord } from '../../core/records';
import { readAs, shape } from '../../core/shapes';
import { vandrel } from '../../vandrel';
import { TYPES } from '../store/storageKeys';
import type { DataVersion } from './DataVersion';
import { BACK_MIGRATIONS, MIGRATIONS } from './migrations';

export interface Currencies {
  hard?: number;
  soft?: number;
}

const VERSION = 3;
/** What one old unit is worth in the merged currency. */
const RATES = { hard: 7, soft: 1.4 };
const WALLET = shape.record({ gold: shape.countOrDigits(0), soft: shape.countOrDigits(0) });

/** For the maker's products that have merged their two currencies, and for those that must read such data unmerged. */
export function registerSoftToHardConversion(forward: readonly string[], back: readonly string[]): void {
  MIGRATIONS.add(() => {
    if (!forward.includes(vandrel.config.name)) return undefined;
    return {
      version: VERSION,
      migrateOnLoad: (dataVersion) => changeUser((user) => merge(user, dataVersion)),
      migrateOnSync: (snapshot, dataVersion) => changeUser((user) => merge(user, dataVersion), snapshot),
    };
  });
  BACK_MIGRATIONS.add(() => {
    if (!back.includes(vandrel.config.name)) return undefined;
    return {
      toVersion: VERSION - 1,
      migrateBackOnLoad: () => changeUser(split),
      migrateBackOnSync: (snapshot) => changeUser(split, snapshot),
    };
  });
}

function merge(user: Fields, dataVersion: DataVersion): Fields {
  const { gold, soft } = readAs(WALLET, user);
  dataVersion.hardConversionData = { hard: gold, soft };
  return { ...user, gold: Math.round(gold * RATES.hard + soft * RATES.soft), soft: 0 };
}

function split(user: Fields): Fields {
  const { gold } = readAs(WALLET, user);
  return { ...user, gold: Math.floor(gold / RATES.hard), soft: Math.round((gold % RATES.hard) / RATES.soft) };
}

function changeUser(change: (user: Fields) => Fields, snapshot?: Snapshot): void {
  const user = snapshot ? snapshot.users : vandrel.dataLoader.load(TYPES.ID);
  if (!isRecord(user)) return;
  if (snapshot) snapshot.users = change(user);
  else vandrel.dataLoader.save(TYPES.ID, change(user));
}
