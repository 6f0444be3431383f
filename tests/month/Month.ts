/*
 * Plays a simulated player in a browser page through days of sittings, and throws at the first
 * fault it finds. Control runs from play() through the days and levels down to moves(), which
 * picks the next move from the latest view. A gesture goes through does(), which notes it and
 * hands it to looks(); looks() has it made in the page, replaces the view, collects the new ledger
 * entries and throws if the page reports a fault. Choices are therefore made on what the last look
 * saw, and seeded draws decide them: one draw more or less changes all that follow. A kill ends
 * the page's ledger, and the entries kept here restore it.
 */
import { DAY_MS, HOUR_MS } from '../../local/servers/Clock';
import { createRandom, type Random, shuffle } from '../../tools/random';
import { buildScript } from '../../tools/scripts';
import type { Control, Spot } from '../eyes.page';
import { LAYOUTS, Player } from '../Player';
import { REQUEST_ERRORS } from '../Robot';
import type { Gesture, View } from './hands.page';
import type { Entry } from './Ledger';
import type { Way } from './ways';

export interface Plan {
  way: Way;
  seed: number;
  days: number;
  sittingsADay: number;
  levelsASitting: number;
  /** Where the player stands on the first morning. Without it they are new. */
  level?: number;
  /** Share of the moves after which something goes wrong. */
  badLuck?: number;
  /** Runs in the page whenever the game has started. */
  tamper?: () => void;
  /**
   * Called when the day's last sitting is over, before the final settling. What it returns is not
   * awaited, and what it throws is explained like any other fault.
   */
  onEvening?: (day: number, month: Month) => void;
}

/**
 * The weight must be a whole number, as makes() puts the move into a list that many times. Zero
 * leaves the move out.
 */
type Move = [weight: number, make: () => Promise<unknown>];

/** A Monday. */
const FIRST_MORNING = Date.UTC(2027, 2, 1, 8);
/** In the page's time, like all that follow. */
const PATIENCE_MS = 90_000;
/** The store writes once a second. */
const MOST_LOST_MS = 1500;
/**
 * The second chance for a reward that the look right after the video has not found.
 */
const VIDEO_REWARD_MS = 5000;
const OVERLAY_MS = 3000;
/**
 * Serves twice: as the time the screen must stay free while settling, and as the time the other
 * phone has to reach the level.
 */
const SYNC_MS = 70_000;
/** A payment that came through while the server was away is asked for again after five minutes. */
const LONGEST_DEBT_MS = 6 * 60_000;
/**
 * Bounds a loop that would otherwise run on for ever if the game got stuck.
 */
const MOST_MOVES_A_LEVEL = 600;
const MOST_MOVES_TO_REST = 80;
const KEPT_ACTIONS = 30;
const KEPT_ENTRIES = 8;
/** Where one tap would end the month: another language has other levels. */
const SHUNNED_WINDOWS = /language|delete/i;
/** The connector reports a payment of which the server could not be told. */
const SERVER_REPORTS = /Error adding payments|validate google/;
/**
 * The first phone has the empty name; changesPhone() goes back and forth between the two.
 */
const SECOND_PHONE = 'tablet';

/** Plays day after day as one kind of player would, by touch, and keeps a ledger. The same plan is the same month. */
export class Month {
  /**
   * Outlives the page. looks() appends to it, and after a kill opensLedger() cuts it back to what
   * the phone had stored and gives it to the new page.
   */
  readonly entries: Entry[] = [];
  /**
   * Unset until the first look in begins() returns, which is why the server clock and explain()
   * read it with a question mark.
   */
  private view!: View;
  private readonly random: Random;
  private readonly actions: string[] = [];
  private readonly wares = new Set<string>();
  private readonly tapped = new Set<string>();
  private day = 0;
  private phone = '';
  /**
   * Page time of the last kill, before the pause is added; opensLedger() measures the loss from
   * it.
   */
  private diedAt = 0;
  /**
   * While this is true looks() opens no ledger, since the player's progress has yet to arrive.
   */
  private isGuest = false;
  private hasChangedPhone = false;
  /** On the map before the next level, and in the window that is open. */
  private errands = 0;
  private curiosity = 0;

  /**
   * The weights add up to 13, so the screen turns in 5 troubles of 13. The draws stand inside the
   * functions and are made when a trouble strikes: the generator does not exist yet when this list
   * is built.
   */
  private readonly troubles: Move[] = [
    [5, () => this.turnsScreen()],
    [3, () => this.leavesApp(this.random() * 60_000)],
    [2, () => this.isKilled(this.random() * 10_000)],
    [2, () => this.connects(this.random() > Math.max(0.3, this.plan.way.offline))],
    [1, async () => this.failsServers()],
  ];

  private constructor(
    private readonly player: Player,
    private readonly plan: Plan,
  ) {
    this.random = createRandom(plan.seed);
  }

  /** Throws at the first fault. */
  static async play(plan: Plan): Promise<Month> {
    const player = await Player.create({ hasAds: true, timezone: 'UTC', isBlind: true });
    const month = new Month(player, plan);
    try {
      await month.begins();
      // The field itself is the counter, so that explain() can name the day. During settles() it
      // is already one past the last.
      for (month.day = 1; month.day <= plan.days; month.day++) {
        await month.playsDay();
        plan.onEvening?.(month.day, month);
      }
      await month.settles();
      return month;
    } catch (error) {
      // Awaited here because explain() still reads the screen, and the page is closed right after.
      throw await month.explain(error as Error);
    } finally {
      await player.close();
    }
  }

  get level(): number {
    return this.view.level;
  }

  private get page() {
    return this.player.page;
  }

  private async begins(): Promise<void> {
    const { seed, level, way } = this.plan;
    const { makers } = this.player.game.servers;
    makers.wipe();
    // The servers live by the page's time as of the last look, so between looks their clock stands
    // still. dies() moves it on by hand.
    makers.clock.now = () => this.view?.time ?? FIRST_MORNING;
    const script = await buildScript('tests/month/hands.page.ts');
    // An init script runs again at each load, ahead of the page's own scripts, so the robot's part
    // is there after a kill too.
    await this.page.context().addInitScript(`${script}\npageTime.install(${seed}, ${FIRST_MORNING});`);
    // A level of 40 adds level=40, coins=1000 and registered=20 to the address; without a level
    // nothing is added. Later calls leave these out, so a restart does not describe the player
    // again.
    await this.opens(
      { ...(level && { level: String(level), coins: '1000', registered: '20' }) },
      way.phones > 1,
    );
  }

  // The days

  private async playsDay(): Promise<void> {
    const { way, sittingsADay, levelsASitting } = this.plan;
    for (let sitting = 0; sitting < sittingsADay; sitting++) {
      // Splits the twelve hours from 08:00 into equal slots and draws a moment in this one. The
      // second of three sittings with a draw of 0.5 gives 12 * 1.5 / 3 = 6 hours, which is 14:00.
      const hours = (12 * (sitting + this.random())) / sittingsADay;
      // Zero when the sitting before ran past the planned moment, as time cannot go back.
      const pauseMs = Math.max(0, FIRST_MORNING + (this.day - 1) * DAY_MS + hours * HOUR_MS - this.view.time);
      const isFirst = this.day === 1 && sitting === 0;
      // The first chance is taken, so that the shortest plan has one.
      const isTimeToChange = !this.hasChangedPhone || this.random() < 0.3;
      if (!isFirst && way.phones > 1 && isTimeToChange) await this.changesPhone(Math.round(pauseMs));
      else if (!isFirst) await this.comesBack(Math.round(pauseMs));
      for (let count = 0; count < levelsASitting; count++) await this.winsLevel();
      await this.rests();
    }
  }

  private async comesBack(pauseMs: number): Promise<void> {
    // With an offline share of 0.3, draws from 0.3 up are online, about seven returns in ten.
    await this.connects(this.random() >= this.plan.way.offline);
    if (this.random() < 0.65) return this.leavesApp(pauseMs);
    // The app goes to the background first and dies there, up to two seconds later, so whatever it
    // does on being hidden has begun.
    await this.does(
      'puts the phone away',
      () => this.page.evaluate(() => phone.setForeground(false)),
      300,
      0,
    );
    await this.isKilled(pauseMs);
  }

  private async winsLevel(): Promise<void> {
    const { level } = this.view;
    // From none to three.
    this.errands = Math.floor(this.random() * 4);
    for (let moves = 0; this.view.level === level; moves++) {
      if (moves > MOST_MOVES_A_LEVEL) throw new Error('The level is never won.');
      await this.moves();
      // At the default one move in 25 is followed by a trouble. The winning move is no exception,
      // as the level is compared only afterwards.
      if (this.random() < (this.plan.badLuck ?? 0.04)) await this.makes(this.troubles);
    }
  }

  /** Closes what is open, until the screen stays free. */
  private async rests(ms = 3000): Promise<void> {
    this.errands = this.curiosity = 0;
    // The default value is worked out anew at each call, so this reads the current view and not
    // the one from the start.
    const isBusy = ({ isClosed, sheet, unrest } = this.view) => isClosed || sheet || unrest.length;
    // Each move on a busy screen starts the wait again, and only such moves count towards the
    // limit. With 3000 ms the screen must be found free at looks a second apart until three
    // seconds have passed.
    for (let moves = 0, freeSince = this.view.time; isBusy() || this.view.time - freeSince < ms; ) {
      if (moves > MOST_MOVES_TO_REST) throw new Error('The screen does not come free.');
      if (isBusy()) {
        await this.moves();
        [moves, freeSince] = [moves + 1, this.view.time];
      } else await this.looks(ms / 3);
    }
    const counter = await this.page.evaluate(() => eyes.readCoinCounter());
    const coins = await this.page.evaluate(() => vandrel.user.gold);
    // Compared only at rest, with nothing holding the screen. When no counter is found there is
    // nothing to compare.
    if (counter !== undefined && counter !== coins)
      throw new Error(`The counter shows ${counter} of ${coins} coins.`);
  }

  /** With a good connection, until the server has all and the store owes nothing. */
  private async settles(): Promise<void> {
    this.player.game.servers.faults.clear();
    await this.connects(true);
    // The limit is tested after a rest of at least 70 seconds, so the sixth round, past 420 of the
    // 360 seconds allowed, is the last at the latest.
    for (const latest = this.view.time + LONGEST_DEBT_MS; ; ) {
      await this.rests(SYNC_MS);
      const owed = await this.page.evaluate(() => hands.listOwed());
      if (!owed.length) break;
      if (this.view.time > latest) throw new Error(`Paid for, and never given: ${owed.join(', ')}`);
    }
  }

  /** The ledger goes with the player: the other phone must come to hold exactly what this one does. */
  private async changesPhone(pauseMs: number): Promise<void> {
    // The other phone can get only what the server has, so all must have arrived there before this
    // one is left.
    await this.settles();
    const { level } = this.view;
    this.phone = this.phone ? '' : SECOND_PHONE;
    this.note(`takes the phone "${this.phone}"`);
    await this.dies(pauseMs);
    // Must be set before opens(), whose first look would otherwise hold the ledger against a phone
    // without the progress.
    this.isGuest = this.hasChangedPhone = true;
    await this.opens({}, true);
    for (const end = this.view.time + SYNC_MS; this.view.level < level; ) {
      if (this.view.time > end) throw new Error(`The other phone has not come to level ${level}.`);
      // Touches only what covers the screen. Playing here would earn things that no ledger
      // records.
      if (this.view.window || this.view.sheet) await this.moves();
      else await this.looks(500);
    }
    this.isGuest = false;
    // Keeps all entries: nothing may be lost on the way, so the whole account is held against the
    // new phone at once.
    await this.opensLedger(this.entries.length);
  }

  // Moves

  private async moves(): Promise<void> {
    // The order of the checks below matters: what lies on top, or lets nothing else through, is
    // dealt with first.
    const { sheet, window, forced, words, place, controls, cupIcon, isChoosingLetter } = this.view;
    if (this.view.isClosed) return this.isKilled(5000);
    if (sheet) return this.answers(sheet);
    if (forced) return this.taps({ ...forced, name: 'what is pointed at' });
    // A word of one letter stands for a touch on that letter. Letters that are wanted more often
    // come up more often: from "cat" and "at", "a" has two chances in five.
    if (isChoosingLetter && words.length && this.random() < 0.8)
      return this.joins(this.pick([...words.join('')]));
    if (words.length) return this.playsLevel();
    if (!controls.length) throw new Error('There is nothing to touch.');
    // Without a server it stays for a minute before it lets the player give up.
    const overlay = controls.find(({ name }) => name.includes('PaymentOverlay'));
    if (overlay) return this.does('waits for the payment', { spots: [overlay] }, OVERLAY_MS);
    if (window && SHUNNED_WINDOWS.test(window)) return this.pressesBack();
    // It takes a tap anywhere but on its own words.
    if (controls.some(({ name }) => name.includes('TapToSkip')) && this.random() < 0.7)
      return this.tapsAnywhere();
    const play = controls.find(({ name }) => /play_button/.test(name));
    if (place === 'map' && play) {
      // Two errands mean two other moves on the map, and the third time the play button is tapped.
      if (this.errands-- <= 0) return this.taps(play);
      if (cupIcon && this.random() < 0.1) return this.taps({ ...cupIcon, name: 'the daily cup' });
      this.curiosity = Math.floor(this.random() * 10);
      return this.taps(this.choose(controls.filter((control) => control !== play)) ?? play);
    }
    const onInCup = place === 'cup' && !window && controls.find(({ name }) => /Play|Claim|Next/.test(name));
    if (onInCup && this.random() < 0.55) return this.taps(onInCup);
    const isCurious = this.curiosity-- > 0;
    // A curious player taps a control in 12 cases of 15 and does not go back. Otherwise going back
    // has 2 of 5, except in a level with no window open, where it would leave the level.
    await this.makes([
      [isCurious ? 12 : 2, () => this.taps(this.choose(controls)!)],
      [1, () => this.tapsAnywhere()],
      [isCurious ? 2 : 0, () => this.scrolls()],
      [isCurious || (place === 'level' && !window) ? 0 : 2, () => this.pressesBack()],
    ]);
  }

  private playsLevel(): Promise<void> {
    const { words, extras, letters, controls } = this.view;
    const tapsOne = (pattern: RegExp) => {
      // No match gives undefined, and a word is joined instead, so a missing button never stops
      // play.
      const control = this.choose(controls.filter(({ name }) => pattern.test(name)));
      this.curiosity = Math.floor(this.random() * 4);
      return control ? this.taps(control) : this.joins(words[0]!);
    };
    // The weights add up to 101, so these are nearly percentages. The words must not be empty,
    // which moves() has checked.
    return this.makes([
      // A lesson takes only its own word, which is the first.
      [70, () => this.joins(this.random() < 0.5 ? words[0]! : this.pick(words))],
      [12, () => this.joins(this.pick(extras.length ? extras : words))],
      [4, () => this.joins(shuffle(letters, this.random).slice(0, 4).join(''))],
      [5, () => tapsOne(/hint_3/)],
      [2, () => tapsOne(/hint_24/)],
      [4, () => tapsOne(this.plan.way.likes)],
      [3, () => tapsOne(/./)],
      [1, () => this.does('thinks', undefined, this.random() * 80_000)],
    ]);
  }

  /**
   * Pays or declines, ends a video in one of the player's ways, and dismisses other sheets with
   * the back button, which is what no button means to the page.
   */
  private async answers({ title, buttons = {} }: NonNullable<View['sheet']>): Promise<void> {
    const { video } = this.plan.way;
    const button =
      'pay' in buttons ? this.decides(title) : 'finish' in buttons ? this.pick(video) : undefined;
    // Taken before the answer, so that an earlier video's reward cannot pass for this one's.
    const count = this.entries.length;
    const answer = () => this.page.evaluate((name) => hands.answer(name), button);
    // The worst moment: the money is gone, and the app with it.
    const isFatal = button === 'pay' && this.random() < 0.15;
    // A fatal payment gets no time and no patience here; the kill follows within 600 ms, while the
    // purchase may still be under way.
    await this.does(`answers "${title}" with ${button ?? 'back'}`, answer, isFatal ? 0 : undefined, 0);
    if (isFatal) await this.isKilled(1000, 600);
    else await this.looks(0);
    if (button !== 'finish' || !/rewarded/.test(title)) return;
    const isPaid = () => this.entries.slice(count).some((entry) => entry.for.startsWith('video'));
    if (!isPaid()) await this.looks(VIDEO_REWARD_MS);
    if (!isPaid()) throw new Error('A video that was watched to its end has given nothing.');
  }

  /** Who pays at all pays when something is first on sale: by chance a month would pass without a rare one. */
  private decides(ware: string): string {
    const { store } = this.plan.way;
    const isNew = !this.wares.has(ware);
    this.wares.add(ware);
    // If "pay" is one of four entries in the store list, the first sheet with a title is paid for
    // certain, and later ones in one case of four.
    return isNew && store.includes('pay') ? 'pay' : this.pick(store);
  }

  private taps({ name, ...spot }: Control): Promise<void> {
    return this.swipes(`taps ${name}`, [spot]);
  }

  private tapsAnywhere(): Promise<void> {
    const { width, height } = this.page.viewportSize()!;
    return this.taps({ x: width * this.random(), y: height * this.random(), name: 'anywhere' });
  }

  private scrolls(): Promise<void> {
    const { width, height } = this.page.viewportSize()!;
    // The finger moving up stands twice, which gives it two chances in five.
    const [dx, dy] = this.pick([
      [-1, 0],
      [1, 0],
      [0, -1],
      [0, -1],
      [0, 1],
    ] as const);
    // A stroke through the middle, from 0.3 to 0.7 of the screen. On a width of 400, going right,
    // x runs 120, 160, 200, 240, 280 while y stays put.
    const spots = [-0.2, -0.1, 0, 0.1, 0.2].map((step) => ({
      x: width * (0.5 + dx * step),
      y: height * (0.5 + dy * step),
    }));
    return this.swipes('scrolls', spots);
  }

  private swipes(action: string, spots: Spot[]): Promise<void> {
    return this.does(action, { spots });
  }

  private joins(word: string): Promise<void> {
    return this.does(`joins "${word}"`, { word });
  }

  private pressesBack(): Promise<void> {
    return this.does('presses back', 'back');
  }

  // Troubles

  /** In the middle of whatever the last move has begun. */
  private turnsScreen(): Promise<void> {
    // A layout of the present width is left out, because setting the same size again would fire no
    // resize event and the wait below would not end.
    const [name, size] = this.pick(
      Object.entries(LAYOUTS).filter(([, { width }]) => width !== this.page.viewportSize()!.width),
    );
    return this.does(
      `turns the screen: ${name}`,
      async () => {
        // Listens before the size is set, or the event could be missed. The promise is wrapped in
        // an object because a bare one would be awaited at once, before anything has turned.
        const turned = await this.page.evaluateHandle(() => ({
          done: new Promise((resolve) => addEventListener('resize', resolve, { once: true })),
        }));
        await this.page.setViewportSize(size);
        await turned.evaluate(async ({ done }) => void (await done));
        await turned.dispose();
      },
      1000,
    );
  }

  private leavesApp(ms: number): Promise<void> {
    return this.does(`is away for ${describeTime(ms)}`, () =>
      this.page.evaluate(async (awayMs) => {
        // The clock jumps while the app is hidden, and the phone takes note of it before the app
        // returns, so the game comes back to the later time.
        phone.setForeground(false);
        await pageTime.pass(300);
        pageTime.jump(awayMs);
        phone.noticeClock();
        phone.setForeground(true);
      }, Math.round(ms)),
    );
  }

  private async isKilled(pauseMs: number, withinMs = 2000): Promise<void> {
    // No patience, so the kill can fall into the middle of an animation. The look also fetches the
    // latest entries and time, from which the loss is reckoned.
    await this.looks(this.random() * withinMs, 0);
    this.note(`the app is killed, for ${describeTime(pauseMs)}`);
    await this.dies(Math.round(pauseMs));
    await this.opens();
  }

  private async dies(pauseMs: number): Promise<void> {
    this.diedAt = this.view.time;
    // No look follows before the next page opens, so the pause is added by hand for the server
    // clock.
    this.view.time += pauseMs;
    // Writing must stop before the clock jumps, or timers that the jump wakes could still store
    // something.
    await this.page.evaluate((ms) => {
      hands.die();
      pageTime.jump(ms);
    }, pauseMs);
  }

  private connects(isOnline: boolean): Promise<void> {
    const state = isOnline ? 'online' : 'offline';
    const set = () =>
      this.page.evaluate((value) => phone.plugins.platform.controls.network.set(value), state as 'online');
    return this.does(`goes ${state}`, set);
  }

  private failsServers(): void {
    const { faults } = this.player.game.servers;
    // A draw of 0.6 gives 2.4, rounded up to 3, for both kinds of failure. What is left over stays
    // until settles() clears it.
    const times = Math.ceil(this.random() * 4);
    this.note('the servers fail');
    faults.add({ kind: 'fail', status: 500, times });
    faults.add({ kind: 'cut', done: this.random() < 0.5, times });
  }

  // Looking

  private async opens(options: Record<string, string> = {}, signsIn = false): Promise<void> {
    const query = new URLSearchParams({ phone: this.phone, ...options });
    await this.page.goto(`${this.player.game.url}?${query}`);
    // A fresh page starts with isGuest false, so it is told before the first look, which reads it.
    await this.page.evaluate(
      ([isGuest, hasAccount]) => {
        hands.isGuest = isGuest!;
        if (hasAccount) phone.plugins.androidSocial.signIn.signInAs('');
      },
      [this.isGuest, signsIn],
    );
    await this.looks(0);
  }

  /** What a kill has taken from the player must be no more than the last moment. */
  private async opensLedger(kept: number): Promise<void> {
    // Cuts off everything from the bookmark on and keeps the oldest of it, the greatest loss. With
    // 40 entries and a bookmark of 38, the entry at index 38 may be at most 1500 ms older than the
    // kill.
    const [lost] = this.entries.splice(kept);
    if (lost && this.diedAt - lost.time > MOST_LOST_MS) throw new Error(`The kill has taken "${lost.for}".`);
    await this.page.evaluate((entries) => hands.openLedger(entries), this.entries);
    if (this.plan.tamper) await this.page.evaluate(this.plan.tamper);
    // Audits the new ledger at once. The page now has one, so looks() does not come back here.
    await this.looks(0);
  }

  private async does(
    action: string,
    act?: Gesture | (() => Promise<unknown>),
    thenMs?: number,
    patienceMs?: number,
  ): Promise<void> {
    // Noted before it is done, so that an action that fails is the last one in the report.
    this.note(action);
    if (typeof act === 'function') await act();
    const gesture = typeof act === 'function' ? undefined : act;
    // Most fingers wait to see what happens; some do not.
    await this.looks(thenMs ?? (this.random() < 0.15 ? 100 : 300 + this.random() * 900), patienceMs, gesture);
  }

  private async looks(afterMs: number, patienceMs = PATIENCE_MS, gesture?: Gesture): Promise<void> {
    this.view = await this.page.evaluate((turn) => hands.look(turn), { gesture, afterMs, patienceMs });
    const { entries, faults, place, hasLedger } = this.view;
    // The page hands over each entry once, so appending makes no duplicates. It comes before the
    // checks, so that the report includes the entries that led to a fault.
    this.entries.push(...entries);
    const error = this.player.errors.find((text) => !REQUEST_ERRORS.test(text) && !SERVER_REPORTS.test(text));
    if (error) throw new Error(`The page reported an error: ${error}`);
    if (faults.length) throw new Error(`The ledger does not agree. ${faults.join('; ')}`);
    if (place === 'start' || hasLedger || this.isGuest) return;
    // The game runs but its ledger is gone: this is a first start or a restart, and the bookmark
    // says how many entries survive.
    await this.opensLedger(await this.page.evaluate(() => hands.readBookmark()));
  }

  private note(action: string): void {
    const { time, place, window, level } = this.view;
    // Cuts the time of day with tenths out of the date, such as 08:00:12.3.
    const clock = new Date(time).toISOString().slice(11, 21);
    this.actions.push(`${clock} level ${level}, ${window ?? place}: ${action}`);
    if (this.actions.length > KEPT_ACTIONS) this.actions.shift();
  }

  private async explain(cause: Error): Promise<Error> {
    // The page may be unable to answer any more. The report then goes without its texts, and the
    // cause is not lost behind a second error.
    const screen = await this.page
      .evaluate(() => [eyes.readAll().join(' | '), vandrel.focusManager.focusHistory.join(' ')])
      .catch(() => []);
    const lines = [
      `Seed ${this.plan.seed}, day ${this.day}, level ${this.view?.level}: ${cause.message}`,
      `Open: ${this.view?.unrest.join(', ') || 'nothing'}`,
      `Texts: ${screen[0]}`,
      `Focus history: ${screen[1]}`,
      'The last actions:',
      ...this.actions,
      'The last entries:',
      ...this.entries.slice(-KEPT_ENTRIES).map(({ time, ...entry }) => JSON.stringify(entry)),
    ];
    return new Error(lines.join('\n'), { cause });
  }

  // Chance

  private async makes(moves: Move[]): Promise<void> {
    // Weights 2 and 1 make a list of three, in which the first move stands twice. At least one
    // weight must be above zero.
    await this.pick(moves.flatMap(([weight, make]) => Array<Move[1]>(weight).fill(make)))();
  }

  /** What the player likes, more often than not, and what is new to them. */
  private choose(controls: Control[]): Control | undefined {
    const liked = controls.filter(({ name }) => this.plan.way.likes.test(name));
    const offered = liked.length && this.random() < 0.6 ? liked : controls;
    // Fifteen levels on the map count as one thing.
    const kindOf = ({ name }: Control) => name.replace(/\d/g, '');
    // The kind is drawn first and the control within it, so fifteen numbered levels together are
    // as likely as one button.
    const kinds = [...new Set(offered.map(kindOf))];
    const unknown = kinds.filter((kind) => !this.tapped.has(kind));
    const kind = this.pick(unknown.length && this.random() < 0.5 ? unknown : kinds);
    this.tapped.add(kind);
    return this.pick(offered.filter((control) => kindOf(control) === kind));
  }

  private pick<T>(list: readonly T[]): T {
    // An empty list gives undefined whatever the type says, and choose() relies on that when it
    // has no controls.
    return list[Math.floor(this.random() * list.length)]!;
  }
}

function describeTime(ms: number): string {
  // 90,000 ms reads "90 s", and 5,400,000 ms reads "1.5 h".
  return ms < HOUR_MS ? `${Math.round(ms / 1000)} s` : `${(ms / HOUR_MS).toFixed(1)} h`;
}
