import { type Fields, isRecord } from './records';

/** Told where a value of the wrong form stood: "gold", "items.2.id", or "" for the whole. */
type OnDamage = (path: string) => void;

/** The form that a stored or received value must have, and what stands in for one that has not. */
export interface Shape<T> {
  fits(value: unknown): boolean;
  /** Gets only a value that fits. */
  take(value: unknown, path: string, onDamage: OnDamage): T;
  createDefault(): T;
}

export type ValueOf<S> = S extends Shape<infer T> ? T : never;

type Plain = string | number | boolean;

/**
 * Reads a value that nobody vouches for, field by field, so that one damaged field costs only itself. What is absent or
 * null takes its default in silence; what has another form takes it too, and `onDamage` hears of it. Lists, tables and
 * records come back as copies.
 */
export function readAs<T>(form: Shape<T>, value: unknown, onDamage: OnDamage = () => {}): T {
  return readAt(form, value, '', onDamage);
}

function readAt<T>(form: Shape<T>, value: unknown, path: string, onDamage: OnDamage): T {
  if (value === undefined || value === null) return form.createDefault();
  if (form.fits(value)) return form.take(value, path, onDamage);
  onDamage(path);
  return form.createDefault();
}

const below = (path: string, name: string | number) => (path ? `${path}.${name}` : String(name));

/** A kind of single value. Without a default it reads as undefined. */
function kind<T>(fits: (value: unknown) => boolean): { (): Shape<T | undefined>; (fallback: T): Shape<T> } {
  return (fallback?: T) => ({
    fits,
    take: (value: unknown) => value as T,
    createDefault: () => fallback as T,
  });
}

function oneOf<const T extends Plain>(values: readonly T[]): Shape<T | undefined>;
function oneOf<const T extends Plain>(values: readonly T[], fallback: NoInfer<T>): Shape<T>;
function oneOf<T extends Plain>(values: readonly T[], fallback?: T): Shape<T | undefined> {
  return kind<T | undefined>((value) => values.includes(value as T))(fallback);
}

function where<T>(test: (value: unknown) => value is T): Shape<T | undefined>;
function where<T>(test: (value: unknown) => value is T, fallback: NoInfer<T>): Shape<T>;
function where<T>(test: (value: unknown) => value is T, fallback?: T): Shape<T | undefined> {
  return kind<T | undefined>(test)(fallback);
}

const isCount = (value: unknown) => Number.isSafeInteger(value) && (value as number) >= 0;

function countOrDigits(fallback: number): Shape<number> {
  return {
    fits: (value) => isCount(typeof value === 'string' && /^\d+$/.test(value) ? Number(value) : value),
    take: Number,
    createDefault: () => fallback,
  };
}

function flag(): Shape<boolean | undefined>;
function flag(fallback: boolean): Shape<boolean>;
function flag(fallback?: boolean): Shape<boolean | undefined> {
  return {
    fits: (value) => typeof value === 'boolean' || value === 0 || value === 1,
    take: Boolean,
    createDefault: () => fallback,
  };
}

function list<T>(item: Shape<T>): Shape<NonNullable<T>[]> {
  return {
    fits: Array.isArray,
    take: (value, path, onDamage) =>
      (value as unknown[]).flatMap((entry, index) => {
        const at = below(path, index);
        if (item.fits(entry)) return [item.take(entry, at, onDamage) as NonNullable<T>];
        onDamage(at);
        return [];
      }),
    createDefault: () => [],
  };
}

function readFields(entries: [string, Shape<unknown>][], value: Fields, path: string, onDamage: OnDamage) {
  const read = entries.map(([name, form]) => [name, readAt(form, value[name], below(path, name), onDamage)]);
  return Object.fromEntries(read.filter(([, field]) => field !== undefined));
}

function table<T>(entry: Shape<T>): Shape<Record<string, NonNullable<T>>> {
  return {
    fits: isRecord,
    take(value, path, onDamage) {
      const names = Object.keys(value as Fields);
      return readFields(
        names.map((name) => [name, entry]),
        value as Fields,
        path,
        onDamage,
      );
    },
    createDefault: () => ({}),
  };
}

/** Fields without a default are optional. */
type RecordOf<F> = { [K in keyof F as undefined extends ValueOf<F[K]> ? never : K]: ValueOf<F[K]> } & {
  [K in keyof F as undefined extends ValueOf<F[K]> ? K : never]?: ValueOf<F[K]>;
};

function record<F extends Record<string, Shape<unknown>>>(fields: F): Shape<RecordOf<F>> {
  const entries = Object.entries(fields);
  return {
    fits: isRecord,
    take: (value, path, onDamage) => readFields(entries, value as Fields, path, onDamage),
    createDefault: () => readFields(entries, {}, '', () => {}),
  };
}

/**
 * ```ts
 * const CHEST = shape.record({ opened: shape.count(0), owner: shape.text(), prizes: shape.list(shape.count()) });
 * const { opened, owner, prizes } = vandrel.dataLoader.read(TYPES.CHEST, CHEST);
 * ```
 */
export const shape = {
  text: kind<string>((value) => typeof value === 'string'),
  /** Any finite number. */
  number: kind<number>(Number.isFinite),
  /** A finite number from 0 up: a time, a share. */
  amount: kind<number>((value) => Number.isFinite(value) && (value as number) >= 0),
  /** A whole number from 0 up: coins, a level. */
  count: kind<number>(isCount),
  /** A count that may also stand as text, as in records of old releases. */
  countOrDigits,
  /** Also 0 and 1, as servers write it. */
  flag,
  oneOf,
  /** Whatever passes a test of the owner's. */
  where,
  /** Taken as it is, for a value that somebody else will judge. */
  unknown: kind<unknown>(() => true),
  /** Items that do not fit are left out. */
  list,
  /** Entries under any names. One that does not fit takes its default, or is left out if it has none. */
  table,
  /** Fields that it does not name are left out. */
  record,
  /** A list, table or record that reads as undefined, not as an empty one. */
  optional: <T>(form: Shape<T>): Shape<T | undefined> => ({ ...form, createDefault: () => undefined }),
};
