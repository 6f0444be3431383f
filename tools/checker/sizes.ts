import { ICONS } from '../../game/ui/widgets/textIcons';
import type { Inventory } from './inventory';

interface Size {
  width: number;
  height: number;
}

/** A picture that takes the place of another one must not move what lies around it. */
const STATES = /_(on|off|disabled)(_png)?$/;

function checkStates(sizes: ReadonlyMap<string, Size>, path: string): string[] {
  return [...sizes].flatMap(([key, size]) => {
    if (!STATES.test(key)) return [];
    const base = [key.replace(STATES, '$2'), key.replace(STATES, '')].find((name) => sizes.has(name));
    const wanted = base && sizes.get(base)!;
    if (!wanted || (wanted.width === size.width && wanted.height === size.height)) return [];
    return `${path}: "${key}" is ${text(size)}, but takes the place of "${base}", ${text(wanted)}`;
  });
}

const text = ({ width, height }: Size) => `${width} x ${height}`;

/** Small pictures in a line of text are drawn for a size of the font, and are little lower or higher than it. */
function checkIcons(inventory: Inventory): string[] {
  return Object.values(ICONS)
    .flat()
    .flatMap(({ name, bundle, size }) => {
      const found = inventory.folders.get(bundle)?.sizes.get(name);
      if (!found || (found.height >= size * 0.7 && found.height <= size * 1.3)) return [];
      return `bundle ${bundle}: "${name}" is ${found.height} high and stands in text of size ${size}`;
    });
}

export function checkSizes(inventory: Inventory): string[] {
  const states = [...inventory.folders.values()].flatMap(({ sizes, name }) =>
    checkStates(sizes, `bundle ${name}`),
  );
  return [...states, ...checkIcons(inventory)];
}
