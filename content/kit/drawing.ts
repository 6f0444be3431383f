import { readFileSync } from 'node:fs';

const known = new Map<string, string>();

/**
 * The text of a drawing in this folder. Tools run in the project's folder, which the path counts from: a built
 * module no longer knows where its source was.
 */
export function readDrawing(name: string): string {
  const drawing = known.get(name) ?? readFileSync(`content/kit/${name}.svg`, 'utf8').trim();
  known.set(name, drawing);
  return drawing;
}

/** A whole drawing as a part of another picture, `width` wide, its middle at 0, 0. */
export function drawing(name: string, width: number): string {
  const prefix = name.replace(/\W/g, '-');
  const text = readDrawing(name);
  const size = text.match(/<svg[^>]* width="([\d.]+)" height="([\d.]+)"/);
  if (!size) throw new Error(`${name}.svg says no width and height`);
  const height = (width * Number(size[2])) / Number(size[1]);
  const place = `x="${-width / 2}" y="${-height / 2}" width="${width}" height="${height}" overflow="visible"`;
  return (
    text
      .replace(/^<!--.*?-->\s*/s, '')
      .replace(/ width="[\d.]+" height="[\d.]+"/, ` ${place}`)
      // Two drawings in one picture must not take each other's gradients.
      .replace(/\bid="/g, `id="${prefix}-`)
      .replace(/url\(#/g, `url(#${prefix}-`)
      .replace(/href="#/g, `href="#${prefix}-`)
  );
}

/** One of the everyday things in `things/`. */
export const thing = (name: string, size: number) => drawing(`things/${name}`, size);
