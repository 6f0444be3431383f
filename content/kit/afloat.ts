import { thing } from './drawing';

/** Middle and half width of the foam, as shares of the drawing's width. */
const FOAM = { sailboat: [0, 0.34, 0.33], island: [0, 0.385, 0.42] } as const;

/** On any water: the drawings bring none of their own, only the foam at their foot. */
export function afloat(kind: keyof typeof FOAM, width: number): string {
  const [x, y, radius] = FOAM[kind].map((share) => share * width) as [number, number, number];
  const line = (scale: number, opacity: number) =>
    `<ellipse cx="${x}" cy="${y}" rx="${scale * radius}" ry="${scale * 0.09 * radius}" fill="#FFFFFF" opacity="${opacity}"/>`;
  return thing(kind, width) + line(1.25, 0.35) + line(1, 0.8);
}
