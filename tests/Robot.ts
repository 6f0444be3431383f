import { createRandom, type Random } from '../tools/random';
import { audit, keepBooks } from './books';
import type { Spot } from './eyes.page';
import { LAYOUTS, type Player } from './Player';

/** What the robot makes out when something can be done. */
interface View {
  /** Milliseconds of game time since the page has started. */
  time: number;
  level: number;
  /** What the wheel can still join for the board; empty when there is no wheel. */
  words: string[];
  extras: string[];
  letters: string[];
  controls: Spot[];
}

type Move = [weight: number, name: string, make: (view: View) => unknown];

/** A network that is gone is no fault of the game; whatever breaks on it is. */
export const REQUEST_ERRORS = /^(Failed to load resource|Access to .* blocked by CORS)/;
/** This robot cuts the page off from its own files too, and the loader reports those that got no answer. */
export const NETWORK_ERRORS = new RegExp(
  `${REQUEST_ERRORS.source}|LOADER_GIVEUP .* failed - \\S+ (0|520) load`,
);

const LANGUAGES = ['en', 'de', 'fr', 'nl'];
const KEPT_STEPS = 40;
const MINUTE_MS = 60_000;

/** Runs in the page. Nothing while the game is busy. */
function lookAround(): View | undefined {
  const { allInitialized, Game, environment, focusManager, timeouts, user } = globalThis.vandrel ?? {};
  const retry = document.querySelector('#htmlRestartWindow button')?.getBoundingClientRect();
  const [time, level] = [timeouts?.time ?? 0, user?.getVirtualLevel() ?? 0];
  const view = { time, level, words: [], extras: [], letters: [], controls: [] };
  if (retry) {
    return { ...view, controls: [{ x: retry.x + retry.width / 2, y: retry.y + retry.height / 2 }] };
  }
  if (!allInitialized) return undefined;
  // The robot buys and shares nothing: it turns down whatever the phone asks.
  if (phone.sheets.pressBack()) return undefined;
  const game = environment.isGameScene() ? Game.currentGame : undefined;
  const isPlaying = game && !game.outcome && !focusManager.listWindows().length;
  const words = isPlaying ? (eyes.listNextWords() ?? []) : [];
  const controls = eyes.listControls();
  const mayTap = controls.length && (!isPlaying || vandrel.forces.isRunningForce());
  if (!words.length && !mayTap) return undefined;
  const extras = game ? [...game.extra.wordsSet] : [];
  return {
    ...view,
    words,
    extras,
    letters: game?.keypad.letters.map(({ symbol }) => symbol) ?? [],
    controls,
  };
}

/** Plays as people do, only faster and with more bad luck. A seed makes the same choices again. */
export class Robot {
  /** Game time. */
  minutes = 0;
  /** That the player has reached. */
  level = 0;
  private lastTime = 0;
  private readonly random: Random;
  private readonly steps: string[] = [];

  private readonly moves: Move[] = [
    [70, 'a word', ({ words }) => this.joins(this.pick(words))],
    [10, 'an extra word', ({ extras, words }) => this.joins(this.pick(extras.length ? extras : words))],
    [6, 'a wrong word', ({ letters }) => this.joins(this.shuffle(letters).slice(0, 3).join(''))],
    [4, 'a hint', () => this.taps('hint_3')],
    [3, 'an open letter', ({ letters }) => this.opensLetter(this.pick(letters))],
    [3, 'other places for the letters', () => this.taps('ShuffleButton')],
    [3, 'any control', ({ controls }) => controls.length && this.tapsAt(this.pick(controls))],
    [2, 'the back button', () => this.player.pressesBack()],
  ];

  private readonly movesWithoutWheel: Move[] = [
    [1, 'a control', ({ controls }) => this.tapsAt(this.pick(controls))],
    [1, 'the way on', (view) => this.goesOn(view)],
  ];

  private readonly troubles: Move[] = [
    [4, 'the screen turns', () => this.turnsScreen()],
    [3, 'another app comes', () => this.leavesApp()],
    [2, 'the app starts again', () => this.opens()],
    [2, 'no connection', () => this.losesConnection()],
    [2, 'the servers fail', () => this.failsServers()],
    [1, 'another language', () => this.changesLanguage()],
  ];

  constructor(
    private readonly player: Player,
    private readonly seed: number,
  ) {
    this.random = createRandom(seed);
  }

  /** Something goes wrong after this share of the turns. */
  async playsUntil(isEnough: () => boolean, troubleShare = 0.12): Promise<void> {
    try {
      await this.player.page.evaluate(keepBooks);
      while (!isEnough()) await this.takesTurn(troubleShare);
      await this.rests();
    } catch (error) {
      const lines = [`Seed ${this.seed}, after ${this.minutes.toFixed(1)} minutes:`, ...this.steps];
      throw new Error(`${lines.join('\n')}\n${(error as Error).message}`, { cause: error });
    }
  }

  private async takesTurn(troubleShare = 0): Promise<void> {
    const view = await this.player.waitFor('looks for something to do', lookAround, null);
    // A page that has started again counts from 0.
    this.minutes += (view.time - (view.time < this.lastTime ? 0 : this.lastTime)) / MINUTE_MS;
    this.lastTime = view.time;
    this.level = view.level;
    if (view.words.length) await this.makes(this.moves, view);
    else await this.makes(this.movesWithoutWheel, view);
    if (this.random() < troubleShare) {
      await this.player.page.waitForTimeout(this.random() * 1000);
      await this.makes(this.troubles, view);
    }
    this.checksErrors();
  }

  private async makes(moves: Move[], view: View): Promise<void> {
    const lots = moves.flatMap((move) => Array<Move>(move[0]).fill(move));
    const [, name, make] = this.pick(lots);
    this.steps.push(`${this.minutes.toFixed(2)} min, level ${view.level}: ${name}`);
    if (this.steps.length > KEPT_STEPS) this.steps.shift();
    await make(view);
  }

  /** Closes what is open until nothing holds the screen. */
  private async rests(): Promise<void> {
    this.player.game.servers.faults.clear();
    while (await this.player.page.evaluate(() => eyes.listUnrest().length)) await this.takesTurn();
    await this.player.readsCoins();
    await this.checksBooks();
  }

  private async checksBooks(): Promise<void> {
    const { player } = this;
    const faults = audit(await player.page.evaluate(() => readBooks!()));
    if (faults.length) throw new Error(faults.join('\n'));
  }

  private checksErrors(): void {
    const faults = this.player.errors.filter((error) => !NETWORK_ERRORS.test(error));
    if (faults.length) throw new Error(`The page reported errors:\n${faults.join('\n')}`);
  }

  // Moves

  /** Unless a window, a force or the map has come in between. */
  private async joins(word: string): Promise<void> {
    const find = (letters: string) => {
      const { environment, focusManager } = vandrel;
      const isGone = !environment.isGameScene() || focusManager.listWindows().length;
      const isForcedElsewhere = vandrel.forces.isRunningForce() && !eyes.findLetters(letters);
      return isGone || isForcedElsewhere ? [] : eyes.atRest(eyes.findLetters(letters));
    };
    const spots = await this.player.waitFor(`joins "${word}"`, find, word);
    if (spots.length) await this.player.swipes(spots);
  }

  private async tapsAt({ x, y }: Spot): Promise<void> {
    await this.player.page.touchscreen.tap(x, y);
  }

  /** Early levels do not have every button. */
  private async taps(name: string): Promise<void> {
    const spot = await this.player.page.evaluate((what) => eyes.findControl(what), name);
    if (spot) await this.tapsAt(spot);
  }

  /** Among so many windows, taps at random would hardly ever come to a level. */
  private async goesOn({ controls }: View): Promise<void> {
    const way = await this.player.page.evaluate(() =>
      vandrel.focusManager.listWindows().length ? 'back' : eyes.findControl('play_button'),
    );
    if (way === 'back') await this.player.pressesBack();
    else await this.tapsAt(way ?? this.pick(controls));
  }

  private async opensLetter(letter: string): Promise<void> {
    await this.taps('hint_24');
    await this.joins(letter);
  }

  // Troubles

  private async turnsScreen(): Promise<void> {
    await this.player.page.setViewportSize(this.pick(Object.values(LAYOUTS)));
  }

  private async leavesApp(): Promise<void> {
    const { page } = this.player;
    await page.evaluate(() => phone.setForeground(false));
    await page.waitForTimeout(this.random() * 500);
    await page.evaluate(() => phone.setForeground(true));
  }

  private async opens(): Promise<void> {
    await this.player.opens();
    await this.player.waitFor('opens the game', lookAround, null);
    await this.player.page.evaluate(keepBooks);
    await this.checksBooks();
  }

  /** The player does not notice, and goes on. */
  private async losesConnection(): Promise<void> {
    const context = this.player.page.context();
    await context.setOffline(true);
    for (let turns = Math.ceil(this.random() * 5); turns; turns--) await this.takesTurn();
    await context.setOffline(false);
  }

  private failsServers(): void {
    const { faults } = this.player.game.servers;
    const times = Math.ceil(this.random() * 5);
    faults.add({ kind: 'fail', status: 500, times });
    faults.add({ kind: 'cut', done: this.random() < 0.5, times });
    faults.add({ kind: 'stall', ms: this.random() * 5000, times });
  }

  private async changesLanguage(): Promise<void> {
    await this.player.page.evaluate((language) => {
      vandrel.settings.setLanguage(language);
    }, this.pick(LANGUAGES));
    await this.opens();
  }

  private pick<T>(list: readonly T[]): T {
    return list[Math.floor(this.random() * list.length)]!;
  }

  private shuffle<T>(list: readonly T[]): T[] {
    const places = list.map((entry) => [this.random(), entry] as const);
    return places.sort(([a], [b]) => a - b).map(([, entry]) => entry);
  }
}
