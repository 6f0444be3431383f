import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { findModule } from './modules';
import { Players } from './Players';
import { hashOf, type Products } from './Products';
import type { Problems } from './problems';

/** Gives the MP3 of a composed sound, or nothing for a name that the score lacks. */
export type SoundMaker = (name: string) => Promise<Buffer> | undefined;

/**
 * `content/sounds/index.ts` holds the score: each sound by its name, as data; `make.ts` turns one into an MP3 file. Music
 * takes seconds, so a sound is made again only when its own notes have changed, or what plays them.
 */
export async function readScore(
  content: string,
  products: Products,
  problems: Problems,
): Promise<SoundMaker> {
  const folder = join(content, 'sounds');
  if (!existsSync(folder)) return () => undefined;
  const score = await problems.guard(folder, async () => {
    const [sounds, maker] = await Promise.all([
      findModule(join(folder, 'index.ts')),
      findModule(join(folder, 'make.ts')),
    ]);
    const players = new Players(await maker.save());
    return { sounds: (await sounds.load()) as Record<string, unknown>, version: maker.hash, players };
  });
  return (name) => {
    const sound = score?.sounds[name];
    if (!score || sound === undefined) return undefined;
    const key = hashOf(score.version, JSON.stringify(sound));
    return products.remember(`${key}.mp3`, () => score.players.play(name, sound));
  };
}
