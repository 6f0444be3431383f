import { buildScript } from '../tools/scripts';
import { LAYOUTS, type Player } from './Player';
import type { Answer, Screen } from './presses.page';

type Layout = keyof typeof LAYOUTS;

/** Player, entry and layout of the visit that runs. */
interface Visit {
  player: Player;
  entry: string;
  layout: Layout;
  findings: string[];
}

const BACK = 'the back key';
/** Of those that come up one after the other before the map is free. */
const MOST_WINDOWS = 6;
const MOST_KEYS = 8;
/** The back key is deaf for so long after a press. */
const DEAF_MS = 260;
/** A later sound is not that of the finger. */
const PROMPT_MS = 150;
/** Sounds that come by themselves. */
const UNASKED = /music|word_last|finger_|butterfly|flying_visitor/;
/** Of a row of equal controls, two are pressed. */
const MORE_TWINS = /\(([3-9]|\d\d)\)$/;
const RESTARTED = /context was destroyed|navigat/i;
const ERRORS_OF_ENTRIES = /A sample of an error/;
/** Hidden squares for trying a release build, and text fields, over which the phone's keyboard rises. */
const MEANT_TO_BE_SILENT = /^(Node (cheap product|send notification)|EditBox)/;
/** The picture that the player has already. */
const MEANT_TO_DO_NOTHING = /^Avatar avatar_cat/;

/**
 * Presses all that can be pressed behind a "go to" entry: on the screens that come up by themselves until the map is
 * free, and on those that open from there. Notes what is silent, what does nothing, what reports an error and what the
 * back key doesn't close.
 */
export class Presser {
  count = 0;
  /** Whatever entry leads to a control, it is pressed once. */
  private readonly known = new Set<string>();
  /** A control of each screen that has led to another one: some windows are closed by nothing else. */
  private readonly waysOn = new Map<string, string>();
  private visit!: Visit;

  static async prepare({ page }: Player): Promise<void> {
    await page.context().addInitScript(await buildScript('tests/presses.page.ts'));
  }

  async visits(player: Player, entry: string, layout: Layout): Promise<string[]> {
    const findings: string[] = [];
    this.visit = { player, entry, layout, findings };
    const way: string[] = [];
    try {
      while (way.length <= MOST_WINDOWS) {
        const screen = await this.goes(way);
        await this.pressesAll(screen, way, 1);
        if (screen.isFree) break;
        const step = screen.takesBack || screen.sheet ? BACK : this.waysOn.get(screen.place);
        if (!step) {
          this.notes(way, `nothing leads on from ${screen.place}`);
          break;
        }
        way.push(step);
      }
    } catch (error) {
      this.notes(way, String(error));
    }
    return findings;
  }

  private async pressesAll(home: Screen, way: readonly string[], depth: number): Promise<void> {
    let isHome = true;
    for (const { name } of home.controls) {
      const key = `${home.place} / ${name}`;
      if (this.known.has(key) || MORE_TWINS.test(name)) continue;
      this.known.add(key);
      // An earlier press may have taken it away; and some things are there only now and then.
      let answer = isHome ? await this.presses(name) : undefined;
      if (!answer) {
        await this.goes(way);
        answer = await this.presses(name);
      }
      isHome = false;
      if (!answer) continue;
      const path = [...way, name];
      this.judges(path, answer);
      let next = await this.settles();
      if (next.place !== home.place && !next.sheet) {
        this.waysOn.set(home.place, name);
        if (depth) {
          await this.pressesAll(next, path, depth - 1);
          next = await this.settles();
        }
      }
      isHome = await this.returns(home, next, path);
    }
  }

  // Judging

  private judges(path: readonly string[], { sounds, effect, isButton }: Answer): void {
    const control = path.at(-1)!;
    const [first] = sounds.filter(([name]) => !UNASKED.test(name));
    if ((effect || isButton) && !MEANT_TO_BE_SILENT.test(control)) {
      if (!first) this.notes(path, `silent (${effect})`);
      else if (first[1] > PROMPT_MS) this.notes(path, `silent until ${first.join(' after ')} ms (${effect})`);
    }
    if (isButton && !effect && !MEANT_TO_DO_NOTHING.test(control)) this.notes(path, 'dead');
    this.judgesErrors(path);
  }

  private judgesErrors(path: readonly string[]): void {
    for (const error of this.visit.player.errors.splice(0)) {
      if (!ERRORS_OF_ENTRIES.test(error)) this.notes(path, `reports ${error}`);
    }
  }

  private notes(path: readonly string[], finding: string): void {
    const { entry, layout, findings } = this.visit;
    findings.push(`${[`${entry}, ${layout}`, ...path].join(' > ')}: ${finding}`);
  }

  // Ways

  /** From a fresh arrival. */
  private async goes(way: readonly string[]): Promise<Screen> {
    const { player, entry, layout } = this.visit;
    // An entry that asks for a debug build leaves it so.
    player.game.servers.makers.services.configuration.controls.debug.set('off');
    await player.page.setViewportSize(LAYOUTS[layout]);
    await player.page.goto(`${player.game.url}?wipe&goto=${entry}`, { waitUntil: 'commit', timeout: 0 });
    let screen = await this.settles();
    for (const step of way) {
      if (step === BACK) await this.leaves(screen);
      else await this.taps(step);
      screen = await this.settles();
    }
    this.judgesErrors(way);
    return screen;
  }

  /** By the back key. False when the screen is not the same any more. */
  private async returns(home: Screen, from: Screen, path: readonly string[]): Promise<boolean> {
    let screen = from;
    for (let keys = 0; keys < MOST_KEYS; keys++) {
      if (screen.place === home.place && screen.sheet === home.sheet) return screen.mood === home.mood;
      if (!screen.sheet && (screen.isFree || !screen.takesBack)) return false;
      await this.leaves(screen);
      const next = await this.settles();
      // A rewarded video that is closed early is followed by another.
      if (!screen.sheet && isSame(next, screen)) {
        this.notes(path, `the back key does not close ${screen.place}`);
        return false;
      }
      screen = next;
    }
    this.notes(path, `the screen does not come free: ${screen.place}`);
    return false;
  }

  private async presses(name: string): Promise<Answer | undefined> {
    if (!(await this.taps(name))) return undefined;
    this.count++;
    const answer = await this.asks(() => presses.judge());
    return answer ?? { sounds: [['', 0]], effect: 'the page starts again', isButton: true };
  }

  private async taps(name: string): Promise<boolean> {
    const { page } = this.visit.player;
    const spot = await page.evaluate((control) => presses.prepare(control), name);
    if (spot) await page.touchscreen.tap(spot.x, spot.y);
    return Boolean(spot);
  }

  private async leaves({ sheet }: Screen): Promise<void> {
    const { player } = this.visit;
    if (sheet) return player.page.evaluate(() => presses.leaveSheet());
    await player.page.waitForTimeout(DEAF_MS);
    await player.pressesBack();
  }

  private async settles(): Promise<Screen> {
    return (await this.asks(() => presses.settle())) ?? this.settles();
  }

  /** Nothing when the page has started again meanwhile. */
  private async asks<T>(question: () => Promise<T>): Promise<T | undefined> {
    try {
      return await this.visit.player.page.evaluate(question);
    } catch (error) {
      if (RESTARTED.test(String(error))) return undefined;
      throw error;
    }
  }
}

const describe = ({ place, sheet, mood, controls }: Screen) =>
  [place, sheet, mood, ...controls.map(({ name }) => name)].join();

const isSame = (one: Screen, other: Screen) => describe(one) === describe(other);
