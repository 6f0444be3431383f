import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import type { EpisodeMeta, Manifest, ManifestEntry } from '../../game/bundles/manifest';
import type { Products } from './Products';
import type { Problems } from './problems';

/** As far as the packer reads it; a level may also be a list of its versions. */
interface Level {
  words: string[];
  tag?: 'hard' | 'bonus';
}

/** `content/levels/packs/<language>/<episode>.json`: the levels of one episode, in order. */
interface Episode {
  file: string;
  language: string;
  name: string;
  levels: (Level | Level[])[];
}

function readEpisodes(content: string): Episode[] {
  const packs = join(content, 'levels/packs');
  if (!existsSync(packs)) return [];
  return readdirSync(packs).flatMap((language) =>
    readdirSync(join(packs, language))
      .filter((file) => file.endsWith('.json'))
      .map((file) => {
        const path = join(packs, language, file);
        const levels = JSON.parse(readFileSync(path, 'utf8')) as Episode['levels'];
        return { file: path, language, name: basename(file, '.json'), levels };
      }),
  );
}

function describe({ name, language, levels }: Episode): EpisodeMeta {
  const firsts = levels.map((level) => (Array.isArray(level) ? level[0]! : level));
  const lengths = firsts.flatMap(({ words }) => words.map((word) => word.length));
  return {
    episodeNo: /^\d+$/.test(name) ? Number(name) : name,
    language,
    levelsAmount: levels.length,
    levels: firsts.map(({ tag }) => (tag ? { tag } : {})),
    minLength: Math.min(...lengths),
    maxLength: Math.max(...lengths),
  };
}

/** Every episode of every language is a bundle of its own, so that a player loads only where they are. */
export async function packLevels(content: string, products: Products, problems: Problems): Promise<Manifest> {
  const manifest: Manifest = {};
  for (const episode of readEpisodes(content)) {
    const { file, language, name, levels } = episode;
    const bundle = `episode_${name}${language === 'en' ? '' : `_${language}`}`;
    const entry = await problems.guard(file, async (): Promise<ManifestEntry> => {
      const pack = await products.write(bundle, 'json', JSON.stringify({ 0: levels }));
      return { urls: { json: `~#/${pack}` }, jsons: { levels: '0' }, meta: { episode: describe(episode) } };
    });
    if (entry) manifest[bundle] = entry;
  }
  return manifest;
}
