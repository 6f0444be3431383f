import type { Store } from './Store';

const KEPT_ENTRIES = 1000;
const SHOWN_LINES = 100;

/** One of a few values, kept over a reload: the outcome of the next video, the country. The first is the default. */
export class Choice<const T extends string = string> {
  private kept?: { store: Store<string>; key: string };
  private readonly listeners: ((value: string) => void)[] = [];

  constructor(
    readonly label: string,
    readonly options: readonly [T, ...T[]],
  ) {}

  get(): T {
    const stored = this.kept?.store.get(this.kept.key);
    return this.options.find((option) => option === stored) ?? this.options[0];
  }

  set(value: T): void {
    if (!this.options.includes(value)) {
      throw new Error(`"${this.label}" cannot be "${value}". Known: ${this.options.join(', ')}.`);
    }
    if (value === this.get()) return;
    this.kept!.store.set(this.kept!.key, value);
    for (const listener of this.listeners) listener(value);
  }

  onChange(listener: (value: T) => void): this {
    this.listeners.push(listener as (value: string) => void);
    return this;
  }

  keepIn(store: Store<string>, key: string): void {
    this.kept = { store, key };
  }
}

/** What an action asks for: a line, a number, a player's id (the panel offers those of the phones), or one of a list. */
export type Field = 'text' | 'number' | 'player' | readonly string[];

type Values<Fields> = {
  [Name in keyof Fields]: Fields[Name] extends 'number'
    ? number
    : Fields[Name] extends readonly (infer Option)[]
      ? Option
      : string;
};

/** A button, with a small form before it: plant a request, let a subscription run out. */
export class Action<const Fields extends Record<string, Field> = Record<string, Field>> {
  constructor(
    readonly label: string,
    readonly fields: Fields,
    readonly run: (values: Values<Fields>) => void,
  ) {}
}

/** Shows what is there now, such as a ledger: lines or records, oldest first. */
export class Listing {
  constructor(
    readonly label: string,
    readonly read: () => readonly unknown[],
  ) {}
}

/** The latest of what has happened, oldest first. Lives in memory. */
export class Journal<T> extends Listing {
  constructor(
    label: string,
    readonly entries: T[] = [],
  ) {
    super(label, () => entries);
  }

  add(...entries: T[]): void {
    this.entries.push(...entries);
    this.entries.splice(0, this.entries.length - KEPT_ENTRIES);
  }
}

interface AnyAction {
  label: string;
  fields: Record<string, Field>;
  run(values: never): void;
}

export type Control = Choice | AnyAction | Listing;

/** A plugin of the phone or a service of the servers, as far as the panel cares. */
export interface ControlOwner {
  /** Heads its controls on the panel. */
  title?: string;
  controls?: Record<string, Control>;
  /** Whatever else it offers to tests and to other plugins or services. */
  [member: string]: unknown;
}

type ChoicesOf<Name extends string, Controls> = {
  [Key in keyof Controls & string]: Controls[Key] extends Choice<infer T> ? [id: `${Name}.${Key}`, T] : never;
}[keyof Controls & string];

type ChoicePairs<Owners> = {
  [Name in keyof Owners & string]: Owners[Name] extends { controls: infer Controls }
    ? ChoicesOf<Name, Controls>
    : never;
}[keyof Owners & string];

/** Values by the ids of these owners' choices: `{ 'country.code': 'RU' }`. */
export type ChoiceValues<Owners> = { [Pair in ChoicePairs<Owners> as Pair[0]]?: Pair[1] };

/** A control as plain data, for the panel. */
export type ControlState = { id: string; label: string } & (
  | { kind: 'choice'; options: readonly string[]; value: string }
  | { kind: 'action'; fields: Record<string, Field> }
  | { kind: 'listing'; lines: string[] }
);

export interface ControlGroup {
  title: string;
  controls: ControlState[];
}

/** The value of a choice, or the form of an action. */
export type ControlInput = string | Record<string, string>;

/** All controls of the phone or of the servers by id, "owner.control": the way in for the panel and the address. */
export class Controls {
  private readonly byId = new Map<string, Control>();

  constructor(
    private readonly owners: Record<string, ControlOwner>,
    store: Store<string>,
  ) {
    for (const [name, { controls = {} }] of Object.entries(owners)) {
      for (const [key, control] of Object.entries(controls)) {
        this.byId.set(`${name}.${key}`, control);
        if (control instanceof Choice) control.keepIn(store, `${name}.${key}`);
      }
    }
  }

  has(id: string): boolean {
    return this.byId.has(id);
  }

  use(id: string, input: ControlInput): void {
    const control = this.byId.get(id);
    if (!control || control instanceof Listing) {
      throw new Error(`No control "${id}". Known: ${[...this.byId.keys()].join(', ')}.`);
    }
    if (control instanceof Choice) control.set(String(input));
    else control.run(readForm(control.fields, Object(input)) as never);
  }

  resetChoices(): void {
    for (const control of this.byId.values()) if (control instanceof Choice) control.set(control.options[0]);
  }

  clearJournals(): void {
    for (const control of this.byId.values()) if (control instanceof Journal) control.entries.length = 0;
  }

  describe(): ControlGroup[] {
    return Object.entries(this.owners)
      .map(([name, { title = name, controls = {} }]) => ({
        title,
        controls: Object.entries(controls).map(([key, control]) => describe(`${name}.${key}`, control)),
      }))
      .filter(({ controls }) => controls.length);
  }
}

function describe(id: string, control: Control): ControlState {
  const { label } = control;
  if (control instanceof Choice) {
    return { id, label, kind: 'choice', options: control.options, value: control.get() };
  }
  if (control instanceof Listing) {
    const toLine = (entry: unknown) => (typeof entry === 'string' ? entry : JSON.stringify(entry));
    return { id, label, kind: 'listing', lines: control.read().slice(-SHOWN_LINES).map(toLine) };
  }
  return { id, label, kind: 'action', fields: control.fields };
}

function readForm(fields: Record<string, Field>, form: Record<string, string>): object {
  const read = (name: string, field: Field) => {
    const text = form[name] ?? '';
    return field === 'number' ? readNumber(name, text) : text;
  };
  return Object.fromEntries(Object.entries(fields).map(([name, field]) => [name, read(name, field)]));
}

export function readNumber(name: string, text: string): number {
  const number = Number(text);
  if (!Number.isFinite(number)) throw new Error(`"${name}" must be a number, not "${text}".`);
  return number;
}
