import { fileURLToPath } from 'node:url';
import { Script } from 'node:vm';
import { buildSync } from 'esbuild';
import { MakersServers } from '../../../../local/servers/MakersServers';
import { createRandom, type Random } from '../../../../tools/random';
import { Clock } from './Clock';
import { Device } from './Device';
import { compareProgress, type Move, type Position, type State, TABLES } from './state';

export interface Outcome {
  /** How often a page was killed in each status of its synchronizer. */
  kills: Record<string, number>;
  moves: number;
  /** What must never happen, with the time at which it did. */
  faults: string[];
}

const USER = '__1';
const NO_STATE = Object.fromEntries(TABLES.map((name) => [name, { last: 0 }])) as State;

/** Two devices of one player and the sync server, on a clock and a dice of their own: a seed always gives the same run. */
export class Simulation {
  readonly clock = new Clock();
  readonly random: Random;
  readonly script: Script;
  readonly outcome: Outcome = { kills: {}, moves: 0, faults: [] };
  /** While false, everything works and nobody plays. */
  isRough = true;
  private readonly makers = new MakersServers();
  private readonly devices: Device[];
  /** What every move led to, by its number. */
  private readonly history = new Map<number, State>([[0, NO_STATE]]);
  private best?: Position;
  private saved?: Position;

  constructor(seed: number, script = buildPage()) {
    this.random = createRandom(seed);
    this.script = script;
    this.devices = ['phone', 'tablet'].map((name) => new Device(name, this));
  }

  run(minutes: number): Outcome {
    for (const device of this.devices) device.open();
    this.clock.runFor(minutes * 60_000);
    this.isRough = false;
    // A device learns of the other's progress when it starts, so the last one to go needs a second turn of the first.
    for (const device of [...this.devices, this.devices[0]!]) {
      device.restart();
      this.clock.runFor(3 * 60_000);
    }
    for (const device of this.devices) this.expectBest(device.name, device.flushed);
    this.expectBest('server', this.readServer()?.users);
    return this.outcome;
  }

  playOn({ episode = 0, level = 0, progress = 0, progressCompare = 0 }: Partial<Position>): Move {
    const isWon = this.random() < 0.2;
    const last = ++this.outcome.moves;
    // Some moves, as buying with coins, leave the player where he was.
    const users =
      this.random() < 0.2
        ? { episode, level, progress, progressCompare, last }
        : {
            episode,
            level: isWon ? level + 1 : level,
            progress: isWon ? 0 : progress + 1,
            progressCompare: progressCompare + 1,
            last,
          };
    const others = TABLES.filter((name) => name !== 'users');
    return { users, changed: others.filter(() => this.random() < 0.4) };
  }

  remember(state: State): void {
    this.history.set(state.users.last, structuredClone(state));
  }

  /** From now on this progress belongs to the player for good. */
  acknowledge(where: string, state: State, before?: Position): void {
    const expected = this.history.get(state.users.last);
    const mixed = TABLES.filter((name) => state[name]?.last !== expected?.[name].last);
    if (mixed.length) this.fail(`${where} holds a mixture: ${mixed} not as after move ${state.users.last}`);
    if (compareProgress(state.users, before) < 0) this.fail(`${where} went back`, before, state.users);
    if (compareProgress(state.users, this.best) > 0) this.best = structuredClone(state.users);
  }

  serve(path: string, body: string): { status: number; text: string } {
    const { status, body: answer } = this.makers.answer({ method: 'POST', path, body });
    const state = this.readServer();
    if (state?.users) {
      this.acknowledge('server', state, this.saved);
      this.saved = structuredClone(state.users);
    }
    return { status, text: JSON.stringify(answer) };
  }

  fail(...message: unknown[]): void {
    this.outcome.faults.push(`${this.clock.now}: ${message.map(toText).join(' ')}`);
  }

  private readServer(): State | undefined {
    return this.makers.services.progress.read(USER) as State | undefined;
  }

  private expectBest(where: string, position?: Position): void {
    if (compareProgress(position, this.best) !== 0)
      this.fail(`${where} ended with`, position, 'not', this.best);
  }
}

/** The page's script, built once for many runs. */
export function buildPage(): Script {
  const entry = fileURLToPath(new URL('page.ts', import.meta.url));
  const { outputFiles } = buildSync({ entryPoints: [entry], bundle: true, write: false, format: 'iife' });
  return new Script(outputFiles[0]!.text, { filename: 'page.js' });
}

function toText(value: unknown): string {
  return typeof value === 'string' ? value : JSON.stringify(value);
}
