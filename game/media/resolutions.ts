export interface Resolution {
  /** Pixels of the resource files for one unit of the scene. */
  scale: number;
  id: string;
  height: number;
  webp?: boolean;
}

/** The name of a set is also the folder of its files. */
export const resolutions: Record<string, Resolution> = {
  high: { scale: 1, id: 'high', height: 1334, webp: true },
};

/** Pictures that must be enlarged look blurred, so a set that is too small costs far more than one too large. */
const TOO_SMALL = 100;

/** The name of the set that suits a screen of so many device pixels in height. */
export function chooseResolution(
  sets: Record<string, Resolution>,
  screenPixels: number,
  sceneHeight: number,
  webpSupport: boolean,
): string {
  const names = Object.keys(sets);
  const readable = names.filter((name) => Boolean(sets[name]!.webp) === webpSupport);
  const cost = (name: string): number => {
    const spare = sets[name]!.scale * sceneHeight - screenPixels;
    return spare >= 0 ? spare : -spare * TOO_SMALL;
  };
  return (readable.length ? readable : names)
    .sort((a, b) => sets[a]!.scale - sets[b]!.scale)
    .reduce((best, name) => (cost(name) < cost(best) ? name : best));
}
