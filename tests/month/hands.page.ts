/** The robot's part in the page: it looks, touches, and holds the ledger against the player at every write. */
import type { Sheet } from '../../local/host/Sheets';
import type { Control, Spot } from '../eyes.page';
import { type Entry, Ledger } from './Ledger';
import { followDeeds, listOrders, listReceipts, noteOrders, overhear, readHoldings } from './receipts';
import './time.page';

/** One spot is a tap. */
export type Gesture = { spots: Spot[] } | { word: string } | 'back';

interface Turn {
  gesture?: Gesture;
  afterMs: number;
  patienceMs: number;
}

export interface View {
  time: number;
  /** "start" until the game runs. */
  place: 'start' | 'map' | 'level' | 'cup' | 'elsewhere';
  level: number;
  /** The player has left the game by its own button. */
  isClosed: boolean;
  /** What the phone shows over the page. */
  sheet?: Pick<Sheet, 'title' | 'buttons'>;
  window?: string;
  /** What holds the screen. */
  unrest: string[];
  /** The one thing that a forced step lets through. */
  forced?: Spot;
  controls: Control[];
  /** On the map, where it looks like every other event's. */
  cupIcon?: Spot;
  /** What the wheel can still join for the board; empty when it takes nothing. */
  words: string[];
  extras: string[];
  letters: string[];
  isChoosingLetter: boolean;
  /** Since the last look. */
  entries: Entry[];
  faults: string[];
  hasLedger: boolean;
}

/**
 * The number of entries, kept in the game's own store: a kill then takes from the ledger exactly the moments that it
 * takes from the player.
 */
const BOOKMARK = 'quillery_robot';
const TOUCH_MS = 50;

let ledger: Ledger | undefined;
let [told, marked] = [0, 0];
let faults: string[] = [];

function audit(): void {
  if (!ledger || faults.length) return;
  for (const receipt of listReceipts(ledger)) ledger.add(receipt);
  faults = ledger.audit(readHoldings());
  if (marked !== ledger.entries.length) vandrel.dataLoader.save(BOOKMARK, ledger.entries.length);
  marked = ledger.entries.length;
}

function findSheet(): View['sheet'] {
  const sheets = phone.sheets.open.map(({ sheet }) => sheet);
  const sheet = sheets.filter(({ look }) => look !== 'strip' && look !== 'notification').at(-1);
  return sheet && { title: sheet.title, buttons: sheet.buttons };
}

function findPlace(): View['place'] {
  const { allInitialized, environment } = globalThis.vandrel ?? {};
  if (!allInitialized) return 'start';
  if (environment.isGameScene()) return 'level';
  if (environment.isDailyCupScene()) return 'cup';
  return environment.isMainScene() ? 'map' : 'elsewhere';
}

function findCupIcon(): Spot | undefined {
  const view = vandrel.sideBar.icons.find((icon) => icon instanceof vandrel.DailyCupIcon)?.onGetView();
  return view?.isDisplayed() ? eyes.locate(view) : undefined;
}

function canAct(): boolean {
  if (findSheet() || !phone.isForeground) return true;
  const place = findPlace();
  if (place === 'start') return false;
  if (!ledger) return true;
  const { focusManager, forces, Game } = vandrel;
  const isPlaying = place === 'level' && !focusManager.currentWindow() && !forces.isRunningForce();
  if (isPlaying && !Game.currentGame!.outcome && Game.currentGame!.counter.isActive()) return false;
  return Boolean(eyes.listNextWords()?.length || eyes.listControls().length || eyes.findForced());
}

function look(): View {
  const place = findPlace();
  const hasStarted = place !== 'start';
  const game = place === 'level' ? vandrel.Game.currentGame : undefined;
  const window = hasStarted ? vandrel.focusManager.currentWindow() : undefined;
  audit();
  const entries = ledger?.entries.slice(told) ?? [];
  told += entries.length;
  return {
    time: Date.now(),
    place,
    level: hasStarted ? vandrel.user.getVirtualLevel() : 0,
    isClosed: !phone.isForeground,
    sheet: findSheet(),
    window: window && (window.name || window.constructor.name),
    unrest: hasStarted ? eyes.listUnrest() : ['the game has not begun'],
    forced: hasStarted ? eyes.findForced() : undefined,
    controls: hasStarted ? eyes.listControls() : [],
    cupIcon: place === 'map' ? findCupIcon() : undefined,
    words: (game && !window && eyes.listNextWords()) || [],
    extras: [...(game?.extra.wordsSet ?? [])],
    letters: game?.keypad.letters.map(({ symbol }) => symbol) ?? [],
    isChoosingLetter: Boolean(game?.openLetterBooster?.isActive()),
    entries,
    faults,
    hasLedger: Boolean(ledger),
  };
}

function touch(type: string, { x, y }: Spot): void {
  const canvas = vandrel.getCanvas();
  // The browser lets no page capture a finger that it has not seen itself.
  canvas.setPointerCapture = () => {};
  const event = new PointerEvent(type, { clientX: x, clientY: y, pointerId: 2, pointerType: 'touch' });
  canvas.dispatchEvent(Object.defineProperty(event, 'timeStamp', { value: performance.now() }));
}

async function make(gesture: Gesture): Promise<void> {
  if (gesture === 'back') return phone.pressBack();
  const spots = 'word' in gesture ? eyes.findLetters(gesture.word) : gesture.spots;
  if (!spots) return;
  for (const [index, spot] of spots.entries()) {
    touch(index ? 'pointermove' : 'pointerdown', spot);
    await pageTime.pass(TOUCH_MS);
  }
  touch('pointerup', spots.at(-1)!);
}

const control = {
  /** So long after the gesture; then until there is something to do, or the patience is over. */
  async look({ gesture, afterMs, patienceMs }: Turn): Promise<View> {
    if (gesture) await make(gesture);
    await pageTime.pass(afterMs, () => !ledger && findPlace() !== 'start' && !hands.isGuest);
    for (const end = Date.now() + patienceMs; Date.now() < end && !canAct(); ) {
      await pageTime.pass(ledger ? 250 : 1);
    }
    return look();
  },

  /** The phone has not yet got the player's progress, so there is nothing to hold a ledger against. */
  isGuest: false,

  answer(button: string | undefined): void {
    if (button) phone.sheets.press(button);
    else phone.sheets.pressBack();
    noteOrders();
  },

  /** From now on nothing reaches the phone's store. */
  die(): void {
    Object.assign(Storage.prototype, { setItem() {}, removeItem() {} });
  },

  /** How many entries had been made when the phone last stored something. */
  readBookmark: (): number => vandrel.dataLoader.load<number>(BOOKMARK) ?? 0,

  openLedger(entries: Entry[]): void {
    ledger = new Ledger(entries);
    told = entries.length;
    if (!entries.length) {
      // A described player has no record of boosters yet, and would get the first ones on the other phone.
      vandrel.boosters.addInitAmount();
      for (const receipt of [...listReceipts(ledger)]) ledger.add({ for: receipt.for });
      ledger.add({ for: 'the beginning', ...readHoldings() });
    }
    followDeeds(ledger);
    // Whatever is written may be the last thing that the app does.
    overhear(vandrel.dataLoader, 'processSaveQueue', audit);
  },

  /** Purchases that were paid for, and have not come. */
  listOwed: (): string[] => listOrders().flatMap((order) => (ledger!.has(order.for) ? [] : order.for)),
};

declare global {
  var hands: typeof control;
}

globalThis.hands = control;
// Each line would be sent to the driver.
console.log = () => {};
