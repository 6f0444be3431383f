/*
 * Turns each language's level texts and word lists into JSON packs and the manifest entries that
 * lead to them. packLevels hands every language with a folder to packLanguage, which derives a
 * version from the sources and the unfolding code. Under that version the result of unfoldEpisodes
 * goes through products as one text, the series first and then a pack a line. Lines and pack names
 * are matched by position alone, so their order must agree.
 */
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { listPackNames } from '../../game/bundles/expandEpisodes';
import type { EpisodeSeries, Manifest, ManifestEntry } from '../../game/bundles/manifest';
import { Lexicon } from '../levels/Lexicon';
import { LANGUAGES, type Language, LEVELS_PER_EPISODE } from '../levels/languages';
import { parseEpisodes, parsePacks } from '../levels/puzzle';
import { type PackedLevel, unfoldLevel, unfoldSpecial } from '../levels/unfold';
import { parseSections, parseWords } from '../levels/wordLists';
import { root } from '../paths';
import { hashOf, type Products } from './Products';
import type { Problems } from './problems';

interface Sources {
  levels: string;
  packs: string;
  board: string;
  extra: string;
}

/** What the manifest says of a language, and then its packs, one a line: the levels of an episode in order. */
function unfoldEpisodes(language: Language, { levels, packs, board, extra }: Sources): string {
  const lexicon = new Lexicon(language, parseSections(board), parseWords(extra));
  // Levels are numbered through the whole language from zero: the first of the third episode is 2
  // * LEVELS_PER_EPISODE, even if an earlier episode holds fewer puzzles.
  const episodes = parseEpisodes(levels).map((puzzles, episode) =>
    puzzles.map((puzzle, index) => unfoldLevel(puzzle, episode * LEVELS_PER_EPISODE + index, lexicon)),
  );
  const special = [...parsePacks(packs)].map(([name, puzzles]): [string, PackedLevel[]] => [
    name,
    puzzles.map((puzzle) => unfoldSpecial(puzzle, lexicon)),
  ]);
  const series: EpisodeSeries = {
    language: language.code,
    lengths: episodes.map(describeLengths).join(''),
    tags: episodes.map(describeTags),
    special: Object.fromEntries(
      special.map(([name, pack]) => [name, describeLengths(pack) + describeTags(pack)]),
    ),
  };
  // Equal tags at the end are kept once: ab, cd, cd, cd becomes ab, cd. Repeats further in must
  // stay, as the position tells the episode; lengths still covers them all.
  while (series.tags.length > 1 && series.tags.at(-1) === series.tags.at(-2)) series.tags.pop();
  const files = [...episodes, ...special.map(([, pack]) => pack)].map((pack) => ({ 0: pack }));
  return [series, ...files].map((line) => JSON.stringify(line)).join('\n');
}

function describeLengths(levels: readonly PackedLevel[]): string {
  const all = levels.flatMap(({ words }) => words.map((word) => word.length));
  // Words of 3 to 7 letters give "37". There is no separator, so an episode takes two characters
  // only while both lengths have one digit.
  return `${Math.min(...all)}${Math.max(...all)}`;
}

const describeTags = (levels: readonly PackedLevel[]) => levels.map(({ tag }) => tag?.[0] ?? '-').join('');

/** The levels of one language change together, so their packs share a folder that is named by what they are made from. */
async function packLanguage(language: Language, folder: string, products: Products): Promise<ManifestEntry> {
  const read = (file: string) => readFileSync(join(folder, `${file}.txt`), 'utf8');
  const sources = {
    levels: read('levels'),
    packs: read('packs'),
    board: read('board'),
    extra: read('extra'),
  };
  // A change in this code must give new packs even when the texts stay the same, so it counts
  // towards the version.
  const code = ['levels/Lexicon', 'levels/puzzle', 'levels/unfold', 'packer/levels'].map((name) =>
    readFileSync(join(root, `tools/${name}.ts`)),
  );
  const version = hashOf(...Object.values(sources), ...code).slice(0, 10);
  const lines = await products.remember(`${version}.levels`, async () =>
    Buffer.from(unfoldEpisodes(language, sources)),
  );
  const [first, ...packs] = lines.toString().split('\n');
  const series = JSON.parse(first!) as EpisodeSeries;
  const names = listPackNames(series);
  const address = `levels/${language.code}-${version}`;
  // Episodes come first and special packs after them, and names has to keep that order: packs[0]
  // is written under names[0].
  await Promise.all(packs.map((pack, index) => products.writeAs(`${address}/${names[index]}.json`, pack)));
  return {
    urls: { json: `~${address}/*.json` },
    jsons: { levels: '0' },
    episodes: series,
  };
}

/** Every episode of every language is a bundle of its own, so that a player loads only where they are. */
export async function packLevels(content: string, products: Products, problems: Problems): Promise<Manifest> {
  const manifest: Manifest = {};
  for (const language of Object.values(LANGUAGES)) {
    const folder = join(content, 'levels', language.code);
    // A language without a folder is left out silently, while one that fails inside guard is
    // reported and the others go on.
    if (!existsSync(folder)) continue;
    const entry = await problems.guard(folder, () => packLanguage(language, folder, products));
    if (entry) manifest[`episode_*${language.code === 'en' ? '' : `_${language.code}`}`] = entry;
  }
  return manifest;
}
