/**
 * How pictures are written down: shapes are SVG text, and gradients and blurs are asked for where they are
 * used (`fill="${fade('#8BDD4E', '#35A536')}"`). `picture` finds them in the text and defines them once.
 */

const definitions = new Map<string, string>();

/** A definition's id is made of its content, so that a picture's text is the same on every run. */
function define(kind: string, content: string, tag: (id: string) => string): string {
  const id = `${kind}${content.replace(/#|rgba?/g, '').replace(/[^\w.]+/g, '_')}`;
  definitions.set(id, tag(id));
  return `url(#${id})`;
}

/** A stop is a colour, its opacity and its place: '#FFFFFF', '#FFFFFF/.4' or '#FFFFFF/.4@.5'. */
function stops(list: string[]): string {
  return list
    .map((stop, index) => {
      const [paint, place] = stop.split('@');
      const [colour, opacity] = paint!.split('/');
      const offset = place ?? index / Math.max(1, list.length - 1);
      return `<stop offset="${offset}" stop-color="${colour}"${opacity ? ` stop-opacity="${opacity}"` : ''}/>`;
    })
    .join('');
}

/** From top to bottom of the shape. */
export function fade(...colours: string[]): string {
  return define('fade', colours.join(' '), (id) => {
    return `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1">${stops(colours)}</linearGradient>`;
  });
}

/** From left to right of the shape. */
export function sweep(...colours: string[]): string {
  return define(
    'sweep',
    colours.join(' '),
    (id) => `<linearGradient id="${id}">${stops(colours)}</linearGradient>`,
  );
}

/** From the middle of the shape to its edge. */
export function glow(...colours: string[]): string {
  return define(
    'glow',
    colours.join(' '),
    (id) => `<radialGradient id="${id}">${stops(colours)}</radialGradient>`,
  );
}

/** A blur, for the attribute `filter`. */
export function soft(deviation: number): string {
  return define('soft', String(deviation), (id) => {
    const room = 'x="-50%" y="-50%" width="200%" height="200%"';
    return `<filter id="${id}" ${room}><feGaussianBlur stdDeviation="${deviation}"/></filter>`;
  });
}

/** Light of another colour on everything below, for the attribute `filter`: how much of red, green and blue is left. */
export function tint(red: number, green: number, blue: number): string {
  return define('tint', `${red} ${green} ${blue}`, (id) => {
    const values = `${red} 0 0 0 0 0 ${green} 0 0 0 0 0 ${blue} 0 0 0 0 0 1 0`;
    return `<filter id="${id}" color-interpolation-filters="sRGB"><feColorMatrix values="${values}"/></filter>`;
  });
}

/** Shapes that a picture shows several times and its text holds once. */
export function once(name: string, draw: () => string): string {
  if (!definitions.has(name)) definitions.set(name, `<g id="${name}">${draw()}</g>`);
  return `<use href="#${name}"/>`;
}

function collectUsed(shapes: string, used: Map<string, string>): void {
  for (const [, link, reused] of shapes.matchAll(/url\(#([^)]+)\)|href="#([^"]+)"/g)) {
    const id = link ?? reused!;
    const definition = definitions.get(id);
    if (!definition || used.has(id)) continue;
    used.set(id, definition);
    collectUsed(definition, used);
  }
}

export interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** A whole picture, in design units. Its shapes count from the middle, or from where `view` says. */
export function picture(width: number, height: number, shapes: string, view?: Box): string {
  const box = view ?? { x: -width / 2, y: -height / 2, width, height };
  const used = new Map<string, string>();
  collectUsed(shapes, used);
  const defs = [...used.values()].join('');
  return [
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"`,
    ` viewBox="${round(box.x)} ${round(box.y)} ${round(box.width)} ${round(box.height)}">`,
    defs && `<defs>${defs}</defs>`,
    shapes,
    '</svg>',
  ].join('');
}

export interface Place {
  x?: number;
  y?: number;
  /** One number, or one for each axis. */
  scale?: number | readonly [number, number];
  /** Clockwise, in degrees. */
  turn?: number;
  opacity?: number;
}

export function at(place: Place, ...shapes: string[]): string {
  const { x = 0, y = 0, scale = 1, turn = 0, opacity = 1 } = place;
  const moves = [`translate(${round(x)} ${round(y)})`];
  if (turn) moves.push(`rotate(${round(turn)})`);
  if (scale !== 1) moves.push(`scale(${typeof scale === 'number' ? scale : scale.join(' ')})`);
  return `<g transform="${moves.join(' ')}"${opacity < 1 ? ` opacity="${opacity}"` : ''}>${shapes.join('')}</g>`;
}

/** A rectangle with round corners, its middle at `x`, `y`. */
export function plate(
  x: number,
  y: number,
  width: number,
  height: number,
  radius: number,
  paint: string,
): string {
  const corner = Math.min(radius, width / 2, height / 2);
  const place = `x="${round(x - width / 2)}" y="${round(y - height / 2)}"`;
  return `<rect ${place} width="${round(width)}" height="${round(height)}" rx="${round(corner)}" ${paint}/>`;
}

export function round(value: number): number {
  return Math.round(value * 100) / 100;
}
