/** What a player makes out on the screen: whole-game tests look through these. Runs in the page. */
import type { Node } from '#engine';
import type { KeypadLetter } from '../game/words/wheel/KeypadLetter';

/** In CSS pixels of the page. */
export interface Spot {
  x: number;
  y: number;
}

export interface Control extends Spot {
  /** All that tells it from others: its class, the name of its node, its texts. */
  name: string;
}

interface TextNode extends Node {
  getString?(): string;
}

/** Less than this nobody can read. */
const READABLE_OPACITY = 128;

const FRAMES_AT_REST = 3;
let restingFrames = 0;
let lastPlaces: string | undefined;

/** Those on top first. */
function listDisplayed(): TextNode[] {
  const found: TextNode[] = [];
  const visit = (node: TextNode) => {
    if (!node.visible) return;
    found.push(node);
    for (const child of [...node.protectedChildren, ...node.children]) visit(child);
  };
  const scene = globalThis.vandrel?.Scenes.GetRunningScene();
  if (scene) visit(scene);
  return found.reverse();
}

function toSpot({ x, y }: Spot): Spot {
  const { scale, devicePixelRatio, viewportRect, isRotated } = vandrel.resolution;
  const [unit, ratio] = [scale / devicePixelRatio, devicePixelRatio];
  const canvas = vandrel.getCanvas().getBoundingClientRect();
  const [left, top] = [canvas.left + viewportRect.x / ratio, canvas.top + viewportRect.y / ratio];
  const [width, height] = [viewportRect.width / ratio, viewportRect.height / ratio];
  return isRotated
    ? { x: left + height - y * unit, y: top + width - x * unit }
    : { x: left + x * unit, y: top + height - y * unit };
}

function isOnScreen({ x, y }: Spot): boolean {
  return x > 0 && y > 0 && x < innerWidth && y < innerHeight;
}

function centerOf(node: Node): Spot {
  const { x, y, width, height } = node.getGlobalBoundingBox();
  return toSpot({ x: x + width / 2, y: y + height / 2 });
}

const simplify = (text: string) => text.replace(/\s+/g, ' ').trim().toLowerCase();

function readText(node: TextNode): string | undefined {
  if (!node.getString || node.displayedOpacity < READABLE_OPACITY) return undefined;
  return isOnScreen(centerOf(node)) ? simplify(node.getString()) : undefined;
}

function describe(control: Node): string {
  const listTexts = (node: TextNode): string[] =>
    node.visible ? [node.getString?.() ?? '', ...node.children.flatMap(listTexts)] : [];
  return [control.constructor.name, control.name, ...listTexts(control)]
    .filter(Boolean)
    .slice(0, 5)
    .join(' ')
    .replace(/\s+/g, ' ');
}

/** The node that would answer a tap on this one: itself, or what it stands on. */
function findTouchable(node: Node): Node | undefined {
  for (let owner: Node | null = node; owner; owner = owner.parent) {
    const handlers = vandrel.pointerManager.listHandlersForTarget(owner);
    if (handlers.some((handler) => handler.usesClick && handler.isEnabled())) return owner;
  }
  return undefined;
}

/** The step of a lesson, while the next move is the player's. */
function findWaitingStep() {
  const step = globalThis.vandrel?.tutorial?.getCurrentStep();
  const element = step?.force?.element;
  return !step?.finished && element && vandrel.focusManager.checkEventNode(element) ? step : undefined;
}

const sight = {
  readAll(): string[] {
    return listDisplayed().flatMap((node) => readText(node) || []);
  },

  /** Whether such a text stands there, alone or within a longer one. */
  sees(text: string): boolean {
    return eyes.readAll().some((shown) => shown.includes(simplify(text)));
  },

  /** A control that would answer now, by its text or by the name of its node. */
  findControl(what: string): Spot | undefined {
    for (const node of listDisplayed()) {
      if (node.name !== what && readText(node) !== simplify(what)) continue;
      const owner = findTouchable(node);
      const spot = owner && centerOf(owner);
      if (owner && spot && isOnScreen(spot) && vandrel.focusManager.checkEventNode(owner)) return spot;
    }
    return undefined;
  },

  locate: centerOf,
  toSpot,
  describe,

  /** Everything that would answer a tap now. */
  listControls(): Control[] {
    return listDisplayed()
      .filter((node) => node === findTouchable(node) && vandrel.focusManager.checkEventNode(node))
      .map((node) => ({ ...centerOf(node), name: describe(node) }))
      .filter(isOnScreen);
  },

  /** The one thing that a forced step outside the wheel lets through. */
  findForced(): Spot | undefined {
    const element = globalThis.vandrel?.forces?.getRunningForce()?.element;
    if (!element || vandrel.tutorial.getCurrentStep()?.word) return undefined;
    return vandrel.focusManager.checkEventNode(element) ? centerOf(element) : undefined;
  },

  /** Undefined where the screen has no counter. */
  readCoinCounter(): number | undefined {
    const icon = globalThis.vandrel?.aims?.getTarget('hard', { noDefault: true });
    const text = icon?.parent?.getChildByName('amount') as TextNode | undefined;
    return text?.isDisplayed() ? Number(text.getString!()) : undefined;
  },

  /** Where the finger goes on the wheel; nothing while the wheel takes no words. */
  findLetters(word: string): Spot[] | undefined {
    const { keypad } = globalThis.vandrel?.Game?.currentGame ?? {};
    const views = keypad?.letters.map((letter) => letter.onLocateView() as Node | undefined) ?? [];
    const wheel = views[0]?.parent;
    if (!keypad || !wheel?.isDisplayed() || !vandrel.focusManager.checkEventNode(wheel)) return undefined;
    if (keypad.game.counter.isActive() || !vandrel.pointerManager.listHandlersForTarget(wheel).length)
      return undefined;
    const free = new Set<KeypadLetter>(keypad.letters);
    return [...word].map((symbol) => {
      const letter = [...free].find((candidate) => candidate.symbol === symbol);
      if (!letter) throw new Error(`The wheel has no "${symbol}" for "${word}"`);
      free.delete(letter);
      return centerOf(letter.onLocateView() as Node);
    });
  },

  /** The words that the board still lacks, a lesson's first; nothing while the wheel takes none. */
  listNextWords(): string[] | undefined {
    const { outcome, board, scoreBar } = globalThis.vandrel?.Game?.currentGame ?? {};
    if (outcome) return [];
    // Its prize may be the last letter of a word.
    if (scoreBar?.isStageCompleted() || scoreBar?.movingNextStage) return undefined;
    const taught = globalThis.vandrel?.tutorial?.getCurrentStep()?.word;
    const words =
      board?.getUndiscoveredWords().sort((a, b) => Number(b === taught) - Number(a === taught)) ?? [];
    return words[0] && eyes.findLetters(words[0]) ? words : undefined;
  },

  /** What a lesson that teaches no word wants to be tapped. */
  findLessonTarget(): Spot | undefined {
    const step = findWaitingStep();
    return step && !step.word ? centerOf(step.force!.element!) : undefined;
  },

  /** Places that have stopped moving, when asked in every frame. */
  atRest(found: Spot | Spot[] | undefined): Spot[] | undefined {
    const spots = found && [found].flat();
    // Letters that wait to be chosen tremble for as long as they wait.
    if (globalThis.vandrel?.Game?.currentGame?.openLetterBooster?.isActive()) return spots;
    const places = JSON.stringify(spots);
    restingFrames = places === lastPlaces ? restingFrames + 1 : 0;
    lastPlaces = places;
    return restingFrames >= FRAMES_AT_REST ? spots : undefined;
  },

  /** Draw calls of a frame that is drawn now. */
  countDrawCalls(): number {
    testFrames.paint();
    return engineLibrary.renderState.drawCalls;
  },

  /** Makes everything that moves so many times as fast. */
  hurry(pace: number): void {
    engineLibrary.director.scheduler.setTimeScale(pace);
  },

  /** What still holds the screen; nothing when the next move is the player's, also in a lesson. */
  listUnrest(): string[] {
    if (findWaitingStep()) return [];
    const { focusManager } = vandrel;
    const states = focusManager.stack.slice(1).map(({ focus }) => `the focus "${focus}" is held`);
    const windows = focusManager.listWindows().map((window) => `the window "${window.name}" is open`);
    const waits = focusManager.pendingListeners.length;
    const steps = focusManager.stack.filter(
      ({ action, onceNoWindowsListener }) => action ?? onceNoWindowsListener,
    );
    return [
      ...states,
      ...windows,
      ...steps.map(({ focus }) => `a step under "${focus || 'no focus'}" has not gone on`),
      ...(waits ? [`${waits} wait for a free screen`] : []),
    ];
  },
};

declare global {
  var eyes: typeof sight;
  var engineLibrary: typeof import('#engine');
  var vandrel: typeof import('../game/vandrel').vandrel;
}

globalThis.eyes = sight;
