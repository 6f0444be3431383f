import { expect, vi } from 'vitest';
import { createAccount } from '../../../../local/host/settings';
import { getHeader } from '../../../system/progress/conflictHeader';
import {
  acceptConflict,
  CHECK_PATH,
  findConflict,
  playOnTablet,
  userId,
} from '../../../system/progress/testing/phones';
import { type App, collectErrors, pass, skip, startGame } from '../../../testing/startGame';
import { vandrel } from '../../../vandrel';
import { SignInWindow } from '../SignInWindow';
import { SocialManager } from '../SocialManager';
import { SignInWorld } from './SignInWorld';
import { isGuest, isNewPhone, MOMENTS, networkOf, phoneOf, type Row, serverOf } from './signInRows';

const MINUTE_MS = 60_000;
const TICK_MS = 500;
const SAVED_WITHIN_MS = 2 * MINUTE_MS;
/** What a change or a sign-in needs, besides four answers of the server. */
const SEND_MS = 15_000;
const SETTINGS_MS = 20_000;
/** A new phone waits so long for a progress that there may be. */
const LONGEST_START_MS = 10_000;

interface Progress {
  level: number;
  hard: number;
}

const HERE: Progress = { level: 18, hard: 100 };
const ON_TABLET: Progress = { level: 22, hard: 300 };
const ON_OLD_PHONE: Progress = { level: 40, hard: 500 };
const ANNAS: Progress = { level: 25, hard: 700 };

const idOf = (phoneName: string) => `android_${createAccount(phoneName).userId}`;
const show = ({ level, hard }: Progress) => `level ${level} with ${hard} coins`;
const recordOf = ({ level, hard }: Progress) => ({
  episode: Math.floor((level - 1) / 15),
  level: (level - 1) % 15,
  progress: 0,
  gold: hard,
});

function readProgress(copy: Parameters<typeof getHeader>[0]): Progress {
  const { level, hard = 0 } = getHeader(copy);
  return { level, hard };
}

/**
 * Plays one row in the whole game. The player wins a level and coins at once, and again in the end; whoever has a progress
 * coming from elsewhere looks at the map until it is there. These rules hold for every row, and `faults` tells of others:
 *
 * - Two minutes after all is well that can be, all is saved, and nobody has seen a sign-in window.
 * - If only the player can help, one such window has come. A tap on any sign-in button helps.
 * - No account has more or less than it has won.
 * - No window compares two copies, since nothing was won on this phone that the server has not seen.
 * - A new phone gets the progress of its account when it has told who plays, and begins with it if that can be there
 *   within 10 seconds.
 * - A start takes 2 seconds, and what the network and the phone need.
 * - Phone and server are asked twice a minute at most, but for two questions of the start.
 */
export class SignInPlay {
  readonly faults: string[] = [];
  /** What the player did, and each change that came of it. */
  readonly steps: string[] = [];
  signInWindows = 0;
  private readonly world: SignInWorld;
  /** What each account should have. */
  private readonly expected: Record<string, Progress> = { [idOf('anna')]: { ...ANNAS } };
  private app!: App;
  private pressed?: SignInWindow;
  private lastNote = '';

  constructor(
    private readonly row: Row,
    /** In place of signing in. */
    private closesWindows: boolean,
  ) {
    this.world = new SignInWorld(row);
  }

  play(): void {
    const { row } = this;
    const errors = collectErrors(() => {
      this.reachMoment();
      if (!isNewPhone(row) && row.player !== 'tablet' && row.phone !== 'has another account') this.win();
      this.recover();
      this.judgeSaving();
      this.judgeQuestions();
      const { untilMs, answerMs = 0 } = networkOf(row);
      const sendMs = SEND_MS + (untilMs ? 0 : 4 * answerMs);
      if (!isGuest(row) && !connector.social.isLoggedIn()) this.signIn(sendMs);
      this.win();
      this.live(sendMs);
      this.judgeAccounts();
    });
    for (const error of new Set(errors)) this.note(`reported: ${error.slice(0, 200)}`);
  }

  // What happens

  private reachMoment(): void {
    const { row, world, expected } = this;
    const { servers } = world;
    const isNew = isNewPhone(row);
    if (isNew) expected[idOf('')] = { ...ON_OLD_PHONE };
    for (const [id, progress] of Object.entries(expected))
      servers.services.progress.plant(id, { users: recordOf(progress) });
    const player = isNew ? {} : { level: HERE.level, coins: HERE.hard };
    this.app = startGame({ ...player, servers, prepare: (app) => world.equip(app) });
    if (!isNew) this.goAway();
    if (row.moment !== 'start') return;
    this.judgeStart();
    this.app.showMap();
    this.live(1000);
  }

  private goAway(): void {
    const { row, world, app, expected } = this;
    const id = userId();
    expected[id] = { ...HERE };
    app.showMap();
    pass(6000);
    expect(this.isSaved(), 'before the moment').toBe(true);
    app.windows.length = 0;
    app.requests.length = 0;
    const awayMs = MOMENTS[row.moment];
    const end = Date.now() + awayMs;
    const meanwhile = () => {
      if (row.player === 'tablet') {
        playOnTablet(app, ({ users }) => Object.assign(users, recordOf(ON_TABLET)));
        expected[id] = { ...ON_TABLET };
      }
      world.begin(end);
      world.update(app);
    };
    if (row.moment === 'start') {
      app.kill();
      meanwhile();
      vi.setSystemTime(end);
      app.restart();
    } else skip(awayMs, { meanwhile });
  }

  private recover(): void {
    const { row, world } = this;
    const { untilMs: phoneMs = 0, askedWithinMs = SAVED_WITHIN_MS } = phoneOf(row);
    if (row.phone === 'says nobody until they sign in there') {
      this.live(phoneMs - SETTINGS_MS - world.ms);
      this.note('signs in to the phone');
      skip(SETTINGS_MS, { meanwhile: () => world.signInToPhone() });
    }
    const wellMs = Math.max(phoneMs, networkOf(row).untilMs ?? 0, serverOf(row).untilMs ?? 0);
    this.live(wellMs + (isGuest(row) ? SAVED_WITHIN_MS : askedWithinMs) - world.ms);
  }

  private live(ms: number): void {
    for (let left = ms; left > 0; left -= TICK_MS) {
      pass(TICK_MS);
      this.world.update(this.app);
      this.answerWindow();
      this.note(this.describe());
    }
  }

  private answerWindow(): void {
    const { app, row } = this;
    const { window } = app;
    if (findConflict(app)) {
      // Whoever finds the progress of another account is told so.
      if (row.phone !== 'has another account') this.fail('a window compares two copies');
      acceptConflict(app);
    } else if (!(window instanceof SignInWindow) || this.closesWindows) {
      if (window) app.closeWindow();
    } else if (window !== this.pressed) {
      this.pressed = window;
      this.note('taps a sign-in button');
      // As `LoginButton` does, which cannot be built without pictures.
      if (!connector.social.isConnected()) return;
      const [source] = connector.social.listAvailable();
      SocialManager.login((isLoggedIn) => isLoggedIn && window.model.handleLoginClick(), { source });
    }
  }

  private signIn(sendMs: number): void {
    vandrel.focusManager.showWindow({ focus: 'SignInWindow', stack: true }, () => new SignInWindow());
    this.closesWindows = false;
    this.live(sendMs + 5000);
    if (this.app.window) this.app.closeWindow();
    if (!connector.social.isLoggedIn() || !this.isSaved())
      this.fail('a tap on a sign-in button does not help');
  }

  private win(): void {
    this.expected[userId()] ??= this.own;
    const progress = this.expected[userId()]!;
    progress.level++;
    progress.hard += 30;
    vandrel.user.incPhysicalLevel();
    vandrel.user.earnHard('other', 30);
  }

  // What came of it

  private judgeStart(): void {
    const { row } = this;
    const { ms } = this.world;
    this.note(`the start took ${ms} ms`);
    const { untilMs = 0, answerMs = 0, configurationMs = answerMs } = networkOf(row);
    const { failure } = serverOf(row);
    const networkMs = untilMs + configurationMs + answerMs;
    const hasCopy = isNewPhone(row) && row.phone === 'tells at once';
    if (hasCopy && !failure && networkMs < LONGEST_START_MS && this.own.level !== ON_OLD_PHONE.level)
      this.fail('a new phone begins at level 1');
    let longestMs = 2100 + (failure === 503 ? 15_000 + answerMs : networkMs);
    if (phoneOf(row).answerMs) longestMs += 5000;
    // No answer comes in time, and the player learns so sooner, unless there is a progress to wait for.
    if (networkMs > 15_000) longestMs = hasCopy && answerMs ? LONGEST_START_MS : 6550;
    if (ms > longestMs) this.fail(`the start takes ${ms} ms`);
  }

  private judgeSaving(): void {
    const { row } = this;
    const { windows } = this.app;
    this.signInWindows = windows.filter((window) => window instanceof SignInWindow).length;
    const hasAccount = !isGuest(row) && !isNewPhone(row);
    const needsPlayer = hasAccount && phoneOf(row).askedWithinMs !== undefined;
    // Only the player can renew Facebook's token, and nobody knows that the server is wrong.
    const isMistaken = row.player === 'Facebook account' && serverOf(row).failure === 403;
    const isUnknown = hasAccount && row.phone === 'says nobody until they sign in there';
    if (this.signInWindows > Number(needsPlayer || isMistaken || isUnknown))
      this.fail(`${this.signInWindows} sign-in windows`);
    const hasTold = row.phone.startsWith('tells') && !networkOf(row).kind;
    if (isNewPhone(row) && hasTold && this.own.level < ON_OLD_PHONE.level)
      this.fail('a new phone stays without its progress');
    const hasRefused = needsPlayer && this.signInWindows > 0 && this.closesWindows;
    if (!hasRefused && !this.isSaved()) this.fail(`not saved, with ${this.signInWindows} sign-in windows`);
  }

  private judgeQuestions(): void {
    const { world, app } = this;
    const minutes = world.ms / MINUTE_MS;
    const checks = app.requests.filter(({ path }) => path.startsWith(CHECK_PATH));
    for (const [name, times] of Object.entries({ phone: world.asked, server: checks.length }))
      if (times > 2 + 2 * minutes)
        this.fail(`the ${name} is asked ${times} times in ${Math.round(minutes)} minutes`);
  }

  private judgeAccounts(): void {
    for (const [id, progress] of Object.entries(this.expected)) {
      const copy = this.readCopy(id);
      if (show(copy) !== show(progress)) this.fail(`${id} has ${show(copy)}, not ${show(progress)}`);
    }
  }

  private isSaved(): boolean {
    return show(this.readCopy(userId())) === show(this.own) && connector.synchronizer.hasSentAll();
  }

  private get own(): Progress {
    return readProgress(connector.synchronizer.getLocalSnapshot(['users']));
  }

  private readCopy(id: string): Progress {
    return readProgress(this.world.servers.services.progress.read(id));
  }

  private fail(text: string): void {
    this.note(`FAULT: ${text}`);
    this.faults.push(text);
  }

  private note(text: string): void {
    if (text !== this.lastNote) this.steps.push(`${(this.world.ms / 1000).toFixed(1)} s: ${text}`);
    this.lastNote = text;
  }

  private describe(): string {
    const { social, synchronizer } = connector;
    const account = `${userId()}, ${social.isLoggedIn() ? 'signed in' : 'signed out'}, ${synchronizer.status}`;
    const window = this.app.window?.constructor.name ?? 'no window';
    return `${account}, ${window}, here ${show(this.own)}, saved ${show(this.readCopy(userId()))}`;
  }
}
