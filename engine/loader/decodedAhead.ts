import { textureCache } from '../render/TextureCache';

/** In the browser's own storage: what the page decoded at its last start. */
const LIST = 'decodedAtStart';

/** By address, pictures that are being decoded for a load that has not begun. */
const decoded = new Map<string, Promise<ImageBitmap>>();

/**
 * For the time in which the page's scripts still come: decoding runs on other threads, and a start waits for it longer
 * than for the files. Begins with the pictures that the last start needed, or with those that the page preloads for a
 * new player.
 */
export function decodeAhead(): void {
  for (const url of readList() ?? listPreloaded()) {
    const picture = fetch(url)
      .then((answer) => answer.blob())
      .then((blob) => createImageBitmap(blob, { premultiplyAlpha: 'premultiply' }));
    // The load will ask again, and tell of what is wrong.
    picture.catch(() => {});
    decoded.set(url, picture);
  }
}

/** Fails after the given time, like a request. */
export function takeDecoded(url: string, timeoutMs: number): Promise<ImageBitmap> | undefined {
  const picture = decoded.get(url);
  decoded.delete(url);
  return picture && Promise.race([picture, new Promise<never>((_, fail) => setTimeout(fail, timeoutMs))]);
}

/** When the first scene stands: frees what it did not ask for, and notes its pictures for the next start. */
export function endDecodingAhead(): void {
  for (const picture of decoded.values()) {
    picture.then(
      (bitmap) => bitmap.close(),
      () => {},
    );
  }
  decoded.clear();
  try {
    localStorage.setItem(LIST, JSON.stringify(textureCache.listDecoded()));
  } catch {
    // Full, or forbidden: the next start does without.
  }
}

function readList(): string[] | undefined {
  try {
    const list: unknown = JSON.parse(localStorage.getItem(LIST) ?? 'null');
    return Array.isArray(list) ? list.filter((url) => typeof url === 'string') : undefined;
  } catch {
    return undefined;
  }
}

function listPreloaded(): string[] {
  const links = document.querySelectorAll<HTMLLinkElement>('link[rel=preload][href$=".webp"]');
  return [...links]
    .filter(({ media }) => matchMedia(media).matches)
    .map((link) => link.getAttribute('href')!);
}
