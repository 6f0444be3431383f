/** Innermost `<svg>` elements. */
const NESTED = /<svg\b([^>]*)>((?:(?!<svg\b|<\/svg>)[\s\S])*)<\/svg>/g;
/** Drawings may reach beyond their box by this part of it. */
const ROOM = 0.25;

const attribute = (attributes: string, name: string) =>
  new RegExp(`\\s${name}="([^"]*)"`).exec(attributes)?.[1];

function isComplete(content: string): boolean {
  const defined = new Set([...content.matchAll(/\bid="([^"]+)"/g)].map(([, id]) => id));
  return [...content.matchAll(/url\(#([^)]+)\)|href="#([^"]+)"/g)].every(([, a, b]) => defined.has(a ?? b));
}

/**
 * The renderer gives each filter a surface as large as the whole picture, so that a few shells on a beach took twenty
 * seconds. Drawings with filters of their own become pictures in the picture, whose surfaces are small.
 */
export function separateFilters(svg: string): string {
  return svg.replace(NESTED, (nested: string, attributes: string, content: string, start: number) => {
    const box = attribute(attributes, 'viewBox')
      ?.split(/[\s,]+/)
      .map(Number);
    const [x = 0, y = 0, width, height] = ['x', 'y', 'width', 'height'].map((name) => {
      const value = attribute(attributes, name);
      return value === undefined ? undefined : Number(value);
    });
    if (!start || !box || !width || !height || !content.includes('<filter') || !isComplete(content))
      return nested;
    const [left, top, across, down] = box as [number, number, number, number];
    const part = 1 + 2 * ROOM;
    const seen = [left - across * ROOM, top - down * ROOM, across * part, down * part].join(' ');
    const size = `width="${width * part}" height="${height * part}"`;
    const alone = `<svg xmlns="http://www.w3.org/2000/svg" ${size} viewBox="${seen}">${content}</svg>`;
    const address = `data:image/svg+xml;base64,${Buffer.from(alone).toString('base64')}`;
    return `<image x="${x - width * ROOM}" y="${y - height * ROOM}" ${size} href="${address}"/>`;
  });
}
