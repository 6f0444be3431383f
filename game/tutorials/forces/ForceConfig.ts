import type { Node } from '#engine';
import type { DialoguePosition, Gravity } from '../../hud/persons/MinimalDialogue';
import type { ControlNames } from '../../scenes/focus/HudControls';
import type { PointerOptions } from '../../scenes/stage/PointerView';
import type { FingerOptions } from '../finger/FingerView';
import type { FingerTarget } from '../finger/fingerTargets';

/** In the place of an element: the force is only a message. */
export const NO_ELEMENT = 'emptyForceElement';
export type ForceElement = Node | typeof NO_ELEMENT;

/** A drag along `path`, else a swipe, else a tap on `tap` or on the element. */
export interface ForceFinger extends FingerOptions {
  path?: readonly FingerTarget[];
  swipe?: readonly [from: FingerTarget, to: FingerTarget];
  tap?: FingerTarget | readonly FingerTarget[];
  /** For the upright layout. */
  mobile?: ForceFinger;
}

export interface ForceConfig {
  /** One of `FORCE_IDS`. A force without one is shown every time. */
  id?: number;
  /** The key of what the hero says, or what gives the words themselves. */
  text?: string | ((config: ForceConfig, element?: Node) => string);
  finger?: boolean | ForceFinger | (() => ForceFinger);
  /** An arrow at the element. */
  pointer?: boolean;
  shadow?: false | { delay: boolean };
  /** Any touch closes it, after the delay in milliseconds. */
  closeByTouchInShadow?: boolean | { delay: number };
  tapToContinue?: boolean;
  okButton?: boolean;
  /** Milliseconds after which it closes by itself. */
  timeout?: number;
  disableFallbackTimeout?: boolean;
  /** Stays while the player drags, and where its speech box is in the way. */
  persistent?: boolean;
  controls?: ControlNames;
  /** Shown once in each location. */
  saveInLocation?: boolean;
  person?: string;
  /** Without one the speech box finds a free place near the element. */
  position?: DialoguePosition | (() => DialoguePosition | undefined);
  gravitate?: Gravity;
  /** Seconds until the speech box comes. */
  minimal?: { delay: number };
  /** The name of the fly target that is its element when none is given. */
  target?: string;
  /** Sizes of its own, which are fitted to the resolution like all styles. */
  style?: object;
}

export interface ForceOptions {
  /** Take input, besides the element. */
  actives?: readonly Node[];
  /** Stay bright, besides the actives. */
  highlights?: readonly Node[];
  /** False: element and actives are neither kept bright nor kept clear of. */
  highlightActives?: boolean;
  /** The speech box keeps clear of them. */
  importantNodes?: readonly Node[];
  /** Debug builds show a button for it. */
  onSkip?(): void;
  pointerDirection?: PointerOptions['direction'];
}
