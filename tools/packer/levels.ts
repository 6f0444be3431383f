import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { EpisodeSeries, Manifest, ManifestEntry } from '../../game/bundles/manifest';
import { Lexicon } from '../levels/Lexicon';
import { LANGUAGES, type Language, LEVELS_PER_EPISODE } from '../levels/languages';
import { parseEpisodes } from '../levels/puzzle';
import { type PackedLevel, unfoldLevel } from '../levels/unfold';
import { parseSections, parseWords } from '../levels/wordLists';
import { root } from '../paths';
import { hashOf, type Products } from './Products';
import type { Problems } from './problems';

interface Sources {
  levels: string;
  board: string;
  extra: string;
}

/** What the manifest says of a language, and then its packs, one a line: the levels of an episode in order. */
function unfoldEpisodes(language: Language, { levels, board, extra }: Sources): string {
  const lexicon = new Lexicon(language, parseSections(board), parseWords(extra));
  const episodes = parseEpisodes(levels).map((puzzles, episode) =>
    puzzles.map((puzzle, index) => unfoldLevel(puzzle, episode * LEVELS_PER_EPISODE + index, lexicon)),
  );
  const packs = episodes.map((pack) => ({ 0: pack }));
  return [describe(language.code, episodes), ...packs].map((line) => JSON.stringify(line)).join('\n');
}

function describe(language: string, episodes: PackedLevel[][]): EpisodeSeries {
  const lengths = episodes.map((levels) => {
    const all = levels.flatMap(({ words }) => words.map((word) => word.length));
    return `${Math.min(...all)}${Math.max(...all)}`;
  });
  const tags = episodes.map((levels) => levels.map(({ tag }) => tag?.[0] ?? '-').join(''));
  while (tags.length > 1 && tags.at(-1) === tags.at(-2)) tags.pop();
  return { language, lengths: lengths.join(''), tags };
}

/** The levels of one language change together, so their packs share a folder that is named by what they are made from. */
async function packLanguage(language: Language, folder: string, products: Products): Promise<ManifestEntry> {
  const read = (file: string) => readFileSync(join(folder, `${file}.txt`), 'utf8');
  const sources = { levels: read('levels'), board: read('board'), extra: read('extra') };
  const code = ['levels/Lexicon', 'levels/puzzle', 'levels/unfold', 'packer/levels'].map((name) =>
    readFileSync(join(root, `tools/${name}.ts`)),
  );
  const version = hashOf(...Object.values(sources), ...code).slice(0, 10);
  const lines = await products.remember(`${version}.levels`, async () =>
    Buffer.from(unfoldEpisodes(language, sources)),
  );
  const [series, ...packs] = lines.toString().split('\n');
  const address = `levels/${language.code}-${version}`;
  await Promise.all(packs.map((pack, episode) => products.writeAs(`${address}/${episode}.json`, pack)));
  return {
    urls: { json: `~${address}/*.json` },
    jsons: { levels: '0' },
    episodes: JSON.parse(series!),
  };
}

/** Every episode of every language is a bundle of its own, so that a player loads only where they are. */
export async function packLevels(content: string, products: Products, problems: Problems): Promise<Manifest> {
  const manifest: Manifest = {};
  for (const language of Object.values(LANGUAGES)) {
    const folder = join(content, 'levels', language.code);
    if (!existsSync(folder)) continue;
    const entry = await problems.guard(folder, () => packLanguage(language, folder, products));
    if (entry) manifest[`episode_*${language.code === 'en' ? '' : `_${language.code}`}`] = entry;
  }
  return manifest;
}
