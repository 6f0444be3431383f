const LETTERS = 'abcdefghijklmnopqrstuvwxyz';

/** Key codes by the names that the game uses for them. */
export const KEY = {
  back: 6,
  backspace: 8,
  enter: 13,
  shift: 16,
  ctrl: 17,
  alt: 18,
  escape: 27,
  space: 32,
  left: 37,
  up: 38,
  right: 39,
  down: 40,
  Delete: 46,
  meta: 91,
  dash: 189,
  ...(Object.fromEntries([...LETTERS].map((letter, index) => [letter, 65 + index])) as Record<
    string,
    number
  >),
};

/** Browsers disagree about the code of the "Meta" key. */
export function GetKeyCode(event: KeyboardEvent): number {
  return event.key === 'Meta' ? KEY.meta : event.keyCode;
}
