/** What takes a tap on the screen, and what comes of one. Runs in the page, and looks through `eyes`. */
import type { Node, Point } from '#engine';
import type { PointerHandler } from '../game/ui/input/PointerHandler';
import type { PointerTouch } from '../game/ui/input/PointerTouch';
import type { OpenSheet } from '../local/host/Sheets';
import type { Control } from './eyes.page';

export interface Screen {
  /** The window on top, else the scene. A sheet of the phone lies over both. */
  place: string;
  sheet?: string;
  isFree: boolean;
  /** Whether the back key would close the window. */
  takesBack: boolean;
  /** The player's settings, and whether something is being typed: what a press may leave behind unseen. */
  mood: string;
  controls: Control[];
}

export interface Answer {
  /** Names of the files that began to sound, and how many milliseconds after the finger had left. */
  sounds: [name: string, afterMs: number][];
  /** The first thing that changed; nothing for a dead control. */
  effect?: string;
  /** It looks like something that answers. Others, such as a row of a list, may answer only at times. */
  isButton: boolean;
}

const LOOK_MS = 50;
/** In units of the scene. */
const FINGER = 8;
/** A screen that has shown the same controls for so many looks rests. */
const RESTING_LOOKS = 6;
const SETTLE_MS = 8000;
/** So long an effect may take, and so long the pressed control itself needs to come back to its old look. */
const EFFECT_MS = 2000;
const RELEASE_MS = 350;

/** Asked of the phone whatever the player does. */
const BACKGROUND_CALLS =
  /vibrate|log|Console|LocalStorage|sendBatch|LocalPushes|getAttribution|refresh|PurchasesPlugin.restore/i;

const wait = (ms: number) => new Promise((done) => setTimeout(done, ms));

// What can be pressed

interface Pressable {
  node: Node;
  control: Control;
}

/** The handler that would get a click there, found as the dispatcher finds it. */
function findClicked(x: number, y: number): PointerHandler | undefined {
  const location = () => ({ x, y });
  const touch = { getLocation: location, getStartLocation: location, getLocationX: () => x } as PointerTouch;
  let innermost: Node | undefined;
  const isAbove = (target: Node) => {
    for (let node: Node | null = innermost!; node; node = node.parent) if (node === target) return true;
    return false;
  };
  for (const handler of vandrel.inputDispatcher.getHandlersSortedByZOrder()) {
    const { target, options } = handler;
    if (!handler.needsToHandleTouches || !handler.isEnabled() || !handler.hitTestTouch(touch)) continue;
    if ((options.filter && !options.filter(touch)) || (innermost && !isAbove(target))) continue;
    innermost ??= target;
    if (handler.usesClick) return handler;
    if (handler.swallowEvents) return undefined;
  }
  return undefined;
}

/** A finger is no needle: what has its middle on the edge of a list is pressed elsewhere. */
const isClickedAround = ({ x, y }: Point, node: Node) =>
  [0, -FINGER, FINGER].every((aside) => findClicked(x + aside, y + aside)?.target === node);

/** From the middle outwards: another control may lie over a part of it, and a window is closed beside its frame. */
const SHARES = [0.5, 0.1, 0.9];

function findSpot(node: Node): Control | undefined {
  // What lies under a banner can be scrolled from there.
  const bannerHeight = phone.sheets.open.find(({ sheet }) => sheet.look === 'strip')?.sheet.height ?? 0;
  const box = node.getGlobalBoundingBox();
  for (const down of SHARES) {
    for (const across of SHARES) {
      const point = { x: box.x + across * box.width, y: box.y + down * box.height };
      const spot = eyes.toSpot(point);
      const isOnScreen =
        spot.x > 0 && spot.y > 0 && spot.x < innerWidth && spot.y < innerHeight - bannerHeight;
      if (isOnScreen && isClickedAround(point, node)) {
        return { ...spot, name: nameIcon(node) + eyes.describe(node) };
      }
    }
  }
  return undefined;
}

/** What stands at the edges of the map has no name of its own, and often no text. */
function nameIcon(node: Node): string {
  const { ComponentMap, ToolbarItemController } = vandrel;
  const item = ComponentMap.get(node, ToolbarItemController)?.model;
  if (item) return `toolbar ${item.type} `;
  const icon = node.getChildByName('icon') as (Node & { jsonName?: unknown }) | null | undefined;
  return icon?.jsonName ? `${icon.jsonName} ` : '';
}

/** Timers and amounts change by themselves. Twins are numbered. */
function listPressables(): Pressable[] {
  const { pointerManager, focusManager } = vandrel;
  const nodes = new Set([...pointerManager.handlers].filter((one) => one.usesClick).map((one) => one.target));
  const counts = new Map<string, number>();
  return [...nodes].flatMap((node) => {
    if (!node.isDisplayed() || !focusManager.checkEventNode(node)) return [];
    const found = findSpot(node);
    if (!found) return [];
    // The bundler renames some classes.
    const name = found.name.replace(/^_|(?<=^[a-z]+)\d+/gi, '').replace(/(?<!toolbar )[\d.,:]*\d/g, '#');
    const count = (counts.get(name) ?? 0) + 1;
    counts.set(name, count);
    return [{ node, control: { ...found, name: count > 1 ? `${name} (${count})` : name } }];
  });
}

const isButton = (node: Node) =>
  node instanceof vandrel.UI.Button ||
  vandrel.pointerManager.listHandlersForTarget(node).some((one) => one.usesClick && one.interactiveScale);

// What is seen

interface Shown extends Node {
  getString?(): string;
  getTextureRect?(): { x: number; y: number };
}

type Look = Map<Node, string>;

const kindOf = (node: Node) => `${node.constructor.name} ${node.name}`;

function takeLook(): Look {
  const look: Look = new Map();
  const visit = (node: Shown) => {
    if (!node.visible || !node.opacity || node instanceof vandrel.CountDownView) return;
    const { x, y, scaleX, scaleY, opacity } = node;
    const picture = node.getTextureRect?.();
    const numbers = [x, y, 20 * scaleX, 20 * scaleY, opacity / 16, picture?.x ?? 0, picture?.y ?? 0];
    look.set(node, `${numbers.map(Math.round)} ${node.getString?.() ?? ''}`);
    for (const child of [...node.protectedChildren, ...node.children]) visit(child);
  };
  const scene = vandrel.Scenes.GetRunningScene();
  if (scene) visit(scene);
  return look;
}

function listChanges(before: Look, after: Look): Node[] {
  const changed = [...after].filter(([node, look]) => before.get(node) !== look).map(([node]) => node);
  return [...changed, ...[...before.keys()].filter((node) => !after.has(node))];
}

/** What moves on a screen that rests: clouds, timers, butterflies. */
const restless = new Set<Node | string>();

function isWithin(node: Node, owner: Node): boolean {
  for (let above: Node | null = node; above; above = above.parent) if (above === owner) return true;
  return false;
}

// What is going on

function describeState(): string {
  const { focusManager } = vandrel;
  const windows = focusManager.listWindows().map((window) => window.name || window.constructor.name);
  const sheets = phone.sheets.open.map(({ sheet }) => sheet.title);
  const scene = vandrel.Scenes.GetRunningScene()?.constructor.name;
  const focuses = focusManager.stack.map(({ focus }) => focus);
  return [scene, ...focuses, ...windows, ...sheets, describeMood()].join(' ');
}

function describeMood(): string {
  const { sound, music, vibrate, language } = vandrel.settings;
  const isTyping = document.activeElement instanceof HTMLInputElement;
  return [sound, music, vibrate, language, isTyping, phone.isForeground].join(' ');
}

/** Strips and notifications leave the game playable. */
const isCovering = ({ sheet: { look } }: OpenSheet) => look !== 'strip' && look !== 'notification';

function look(): Screen {
  const { focusManager, environment } = vandrel;
  const window = focusManager.currentWindow();
  const sheet = phone.sheets.open.find(isCovering)?.sheet.title;
  return {
    place: window ? window.name || window.constructor.name : (environment.getScreen() ?? ''),
    sheet,
    isFree: !eyes.listUnrest().length,
    takesBack: Boolean(window?.closeByHardwareBackButton),
    mood: describeMood(),
    // What lies under a sheet waits for it.
    controls: sheet ? [] : listPressables().map(({ control }) => control),
  };
}

let released = 0;
let sounds: Answer['sounds'] = [];
let pressed: { node: Node; isButton: boolean; look: Look; state: string } | undefined;

function listen(): void {
  const { engine } = vandrel.audio;
  const { playSound } = engine;
  engine.playSound = (url, ...rest) => {
    const files = Object.values(vandrel.bundles).flatMap((bundle) => Object.values(bundle!.urls));
    const name = files.find((file) => file?.getUrl() === url)?.key ?? url;
    sounds.push([name, Math.round(performance.now() - released)]);
    playSound.call(engine, url, ...rest);
  };
  window.addEventListener('pointerup', () => (released = performance.now()), true);
}

function findEffect({ node, look: before, state }: NonNullable<typeof pressed>): string | undefined {
  if (describeState() !== state) return `${state} -> ${describeState()}`;
  const call = phone.calls.find(({ method }) => !BACKGROUND_CALLS.test(method));
  if (call) return call.method;
  const isReleased = performance.now() - released > RELEASE_MS;
  const change = listChanges(before, takeLook()).find(
    (changed) =>
      !restless.has(changed) && !restless.has(kindOf(changed)) && (isReleased || !isWithin(changed, node)),
  );
  return change && `${kindOf(change)} changes`;
}

const control = {
  /** Waits until the screen stays as it is, and learns what moves meanwhile. */
  async settle(): Promise<Screen> {
    while (!globalThis.vandrel?.allInitialized) await wait(LOOK_MS);
    let [state, looks] = ['', 0];
    let last: Look = new Map();
    for (const end = performance.now() + SETTLE_MS; performance.now() < end; await wait(LOOK_MS)) {
      const next = takeLook();
      const now = `${describeState()} ${vandrel.pointerManager.handlers.size}`;
      looks = now === state ? looks + 1 : 0;
      state = now;
      for (const node of looks >= RESTING_LOOKS / 2 ? listChanges(last, next) : []) {
        restless.add(node);
        if (!last.has(node)) restless.add(kindOf(node));
      }
      last = next;
      if (looks < RESTING_LOOKS) continue;
      const screen = look();
      // A window that comes up, or a force, takes no touch yet.
      if (screen.controls.length || screen.sheet) return screen;
    }
    return look();
  },

  /** As its owner would: by the back key, or by the last of its buttons. */
  leaveSheet(): void {
    const { back, buttons = {} } = phone.sheets.open.find(isCovering)!.sheet;
    phone.sheets.press(back ?? Object.keys(buttons).pop()!);
  },

  /** Where the control is now; nothing when it has gone. */
  prepare(name: string): Control | undefined {
    if (!released) listen();
    released = performance.now();
    const found = listPressables().find(({ control: { name: own } }) => own === name);
    if (!found) return undefined;
    sounds = [];
    const { node } = found;
    phone.calls.splice(0);
    pressed = { node, isButton: isButton(node), look: takeLook(), state: describeState() };
    return found.control;
  },

  /** After the tap. */
  async judge(): Promise<Answer> {
    let effect: string | undefined;
    for (const end = performance.now() + EFFECT_MS; !effect && performance.now() < end; await wait(LOOK_MS)) {
      effect = findEffect(pressed!);
    }
    return { sounds, effect, isButton: pressed!.isButton };
  },
};

declare global {
  var presses: typeof control;
}

globalThis.presses = control;
