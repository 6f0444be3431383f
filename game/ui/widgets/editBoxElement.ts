/*
 * Creates and adjusts the page element in which the text of an edit box is typed. `isMultiLine`
 * tells which kind of element a mode needs, `createElement` adds it hidden to the game container,
 * and `setKind` gives it its type and letter case. `placeOver` then turns the node's world
 * transform into CSS, and has to run again whenever the node has moved.
 */
import { type Color, type Node, view } from '#engine';
import { getGameContainer } from '../../media/gameContainer';
import { InputDispatcher } from '../input/InputDispatcher';
import {
  EDITBOX_INPUT_FLAG_INITIAL_CAPS_ALL_CHARACTERS as ALL_CAPITALS,
  EDITBOX_INPUT_MODE_ANY,
  EDITBOX_INPUT_MODE_DECIMAL,
  EDITBOX_INPUT_MODE_EMAILADDR,
  EDITBOX_INPUT_MODE_NUMERIC,
  EDITBOX_INPUT_MODE_PHONENUMBER,
  EDITBOX_INPUT_MODE_URL,
  EDITBOX_INPUT_FLAG_PASSWORD as PASSWORD,
  EDITBOX_INPUT_FLAG_INITIAL_CAPS_SENTENCE as SENTENCE_CAPITAL,
  EDITBOX_INPUT_FLAG_INITIAL_CAPS_WORD as WORD_CAPITALS,
} from './editBoxModes';

/** The canvas cannot edit text: an element of the page does, which lies over the box. */
export type TextElement = HTMLInputElement | HTMLTextAreaElement;

/** From the left edge of the box to its text. */
export const TEXT_INSET = 2;

const TYPES: Record<number, string> = {
  [EDITBOX_INPUT_MODE_EMAILADDR]: 'email',
  [EDITBOX_INPUT_MODE_DECIMAL]: 'number',
  [EDITBOX_INPUT_MODE_NUMERIC]: 'number',
  [EDITBOX_INPUT_MODE_PHONENUMBER]: 'number',
  [EDITBOX_INPUT_MODE_URL]: 'url',
};

const DISPLAY_CASES: Record<number, string> = { [ALL_CAPITALS]: 'uppercase', [WORD_CAPITALS]: 'capitalize' };

/** A text area cannot mask a password. */
export function isMultiLine(mode: number, flag: number): boolean {
  return mode === EDITBOX_INPUT_MODE_ANY && flag !== PASSWORD;
}

/**
 * Changes the string itself, where `setKind` only changes how it looks. Words begin at the start
 * or after a blank, so "ann lee" becomes "Ann Lee" but "ann-lee" becomes "Ann-lee".
 */
export function applyCaseRule(text: string, flag: number): string {
  const inCapitals = (part: string) => part.toUpperCase();
  if (flag === ALL_CAPITALS) return inCapitals(text);
  if (flag === WORD_CAPITALS) return text.replace(/(^| )[^ ]/gu, inCapitals);
  return flag === SENTENCE_CAPITAL ? text.replace(/^./u, inCapitals) : text;
}

export function createElement(hasLines: boolean, oneLine: boolean): TextElement {
  const element = document.createElement(hasLines ? 'textarea' : 'input');
  Object.assign(element.style, {
    position: 'absolute',
    left: `${TEXT_INSET}px`,
    bottom: '0',
    margin: '0',
    padding: '0',
    border: '0',
    outline: 'medium',
    background: 'transparent',
    resize: 'none',
    visibility: 'hidden',
    transformOrigin: '0px 100% 0px',
    // The page forbids selecting, and some browsers then refuse to type or paste.
    userSelect: 'text',
    webkitUserSelect: 'text',
  });
  // A text area that should hold one line would otherwise wrap long input or show scroll bars.
  if (hasLines && oneLine) {
    element.setAttribute('wrap', 'off');
    element.style.overflow = 'hidden';
  }
  getGameContainer().appendChild(element);
  return element;
}

export function setKind(element: TextElement, mode: number, flag: number, returnType: number): void {
  // CSS has no rule for a capital at the start of a sentence, so that flag shows the letters as
  // typed.
  element.style.textTransform = DISPLAY_CASES[flag] ?? 'none';
  if (!(element instanceof HTMLInputElement)) return;
  const plain = returnType === InputDispatcher.KEYBOARD_RETURNTYPE_SEARCH ? 'search' : 'text';
  // The password flag wins over the mode, so that a numeric password is masked too.
  element.type = flag === PASSWORD ? 'password' : (TYPES[mode] ?? plain);
  if (mode === EDITBOX_INPUT_MODE_PHONENUMBER) element.pattern = '[0-9]*';
}

export function toCss({ r, g, b }: Color): string {
  return `rgb(${r}, ${g}, ${b})`;
}

/** These browsers show a scaled text field at its old size: there it is made larger or smaller instead. */
const isZoomInvalid = /android.*(sogou|360 ?browser|qhbrowser)/i.test(globalThis.navigator?.userAgent ?? '');

/** Lays the element where the node was drawn. */
export function placeOver(element: TextElement, node: Node): void {
  // The view's scale counts device pixels, while CSS wants its own: a scale of 3 at a ratio of 2
  // becomes 1.5.
  const ratio = view.getDevicePixelRatio();
  const scaleX = view.getScaleX() / ratio;
  const scaleY = view.getScaleY() / ratio;
  const { a, b, c, d, tx, ty } = node.worldTransform;
  const { paddingLeft, paddingBottom } = getGameContainer().style;
  const x = tx * scaleX + (Number.parseFloat(paddingLeft) || 0);
  const y = ty * scaleY + (Number.parseFloat(paddingBottom) || 0);
  let across = a * scaleX;
  let down = d * scaleY;
  // The scale moves into the size: a node 200 wide at 1.5 becomes 300px wide with a factor of 1.
  if (isZoomInvalid) {
    Object.assign(element.style, { width: `${node.width * across}px`, height: `${node.height * down}px` });
    across = down = 1;
  }
  // The engine's y axis points up and that of CSS down, hence the minus signs. The element sits at
  // the container's bottom and turns about its lower left corner, so y = 300 lifts it by 300px.
  element.style.transform = `matrix(${across}, ${-b * scaleY}, ${-c * scaleX}, ${down}, ${x}, ${-y})`;
}
