/*
 * Collects the names by which the code of the game and its bundles asks for content. `readCode`
 * puts each source through esbuild, `findNeeds` runs the patterns over the result, and each
 * distinct need is kept with the place where it first turned up. On the same pass it gathers class
 * and component names and the text of files that register primitives, against which prefabs are
 * checked. The search is textual, so it sees names that are written out in the code.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { transform } from 'esbuild';
import { root } from '../paths';
import { KINDS, type Kind } from './inventory';
import type { CodeNames } from './prefabs';

/** One name in the code that the content must answer. */
export type Need =
  | { what: 'resource'; bundle: string; kind: Kind; key: string }
  | { what: 'key' | 'text' | 'effect' | 'animation'; key: string };

export interface Place {
  file: string;
  line: number;
}

const NAME = '[\\w$]+';

/** Read off JavaScript as esbuild writes it: no comments, double quotes, no types. */
const PATTERNS: [pattern: RegExp, need: (found: string[]) => Need][] = [
  [
    new RegExp(`\\bbundles\\??\\.(${NAME})\\??\\.(frames|jsons|urls)\\??\\.(${NAME})`, 'g'),
    ([bundle, kind, key]) => ({ what: 'resource', bundle: bundle!, kind: kind as Kind, key: key! }),
  ],
  [
    /\bbundle: "([\w]+)",\s*(frame|json|url): "([\w]+)"/g,
    ([bundle, kind, key]) => ({ what: 'resource', bundle: bundle!, kind: KINDS[kind!]!, key: key! }),
  ],
  // Tables name a bundle once and its pictures many times; the ending gives them away.
  [/"([a-z][\w]*_(?:png|json|ttf))"/g, ([key]) => ({ what: 'key', key: key! })],
  // A booster's icons as a prize.
  [
    /\b(?:large|small): "(\w+)"/g,
    ([key]) => ({ what: 'resource', bundle: 'reward_icons', kind: 'frames', key: key! }),
  ],
  [/\bMessages\.get\("([^"]+)"/g, ([key]) => ({ what: 'text', key: key! })],
  [/\blocalize: "([^"]+)"/g, ([key]) => ({ what: 'text', key: key! })],
  // "AudioPlugin.sendBatch" is a call of the host app; a focus has a name and no text.
  [/(?<!focus: )"([A-Z]\w*(?<!Plugin)(?:\.\w+)+)"/g, ([key]) => ({ what: 'text', key: key! })],
  [/\beffects\.(?:fire|fireAction|preload)\(\s*"([^"]+)"/g, ([key]) => ({ what: 'effect', key: key! })],
  [/\b(?:\w*[eE]ffect|sound): "([a-z]\w*(?:\.\w+)+)"/g, ([key]) => ({ what: 'effect', key: key! })],
  [/\b(?:set|add)Animation\(\s*\d+,\s*"([^"]+)"/g, ([key]) => ({ what: 'animation', key: key! })],
  [/\bsetIdle\(\s*"([^"]+)"/g, ([key]) => ({ what: 'animation', key: key! })],
];

export function findNeeds(source: string): Need[] {
  // Bracket access becomes dot access, so that one pattern covers both:
  // `bundles.shop.frames["a_png"]` turns into `bundles.shop.frames.a_png`. The lookbehind wants a
  // value before the bracket, which leaves an array such as `= ["a_png"]` alone.
  const code = source.replace(/(?<=[\w$)\]])(?:\?\.)?\["([\w$]+)"\]/g, '.$1');
  // `matchAll` needs the `g` flag and works on a copy of the pattern, so no position carries over
  // to the next file. One string may answer several patterns: `bundle: "shop", frame: "a_png"`
  // gives a resource and a plain key.
  return PATTERNS.flatMap(([pattern, need]) =>
    [...code.matchAll(pattern)].map(([, ...found]) => need(found as string[])),
  );
}

function listCode(folder: string): string[] {
  return readdirSync(join(root, folder), { recursive: true, encoding: 'utf8' })
    .map((name) => `${folder}/${name.replaceAll('\\', '/')}`)
    .filter((file) => /\.ts$/.test(file) && !/\.(test|d|pictures|skeleton)\.ts$|\/testing\//.test(file));
}

export interface Code {
  /** With the first place of each. */
  needs: [Need, Place][];
  names: CodeNames;
}

export async function readCode(): Promise<Code> {
  const classes = new Set<string>();
  let primitives = '';
  const needs = new Map<string, [Need, Place]>();
  const files = [
    ...listCode('game'),
    ...listCode('content/bundles').filter((file) => !/_json\.ts$/.test(file)),
  ];
  // Sorted, because the first file that names something gives the place in the message, and that
  // should not hang on the order of the disk.
  for (const file of files.sort()) {
    const source = readFileSync(join(root, file), 'utf8');
    const { code } = await transform(source, { loader: 'ts', legalComments: 'none' });
    for (const [, name] of code.matchAll(/(?:\bclass |registerComponent\(")(\w+)/g)) classes.add(name!);
    if (code.includes('registerPrimitive(')) primitives += code;
    for (const need of findNeeds(code)) {
      const id = JSON.stringify(need);
      if (needs.has(id)) continue;
      const line = source.slice(0, source.indexOf(need.key)).split('\n').length;
      needs.set(id, [need, { file, line }]);
    }
  }
  return { needs: [...needs.values()], names: { classes, primitives } };
}
