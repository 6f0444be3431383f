/*
 * Reads source text with regular expressions, without running it, to learn two things: which
 * values a module exports, following its re-exports into other files, and which members of
 * `vandrel` a text uses.
 */
import { existsSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { root } from './paths';

const RE_EXPORT = /^export (?:\{([^}]*)\}|\*(?: as (\w+))?)(?: from '([^']+)')?/gm;
const DECLARATION = /^export (?:abstract |async )?(?:class|const|let|function) (\w+)/gm;

/** The names of the values that a module of the project exports. */
export function listExports(module: string): string[] {
  const file = existsSync(`${root}${module}.ts`) ? `${module}.ts` : `${module}/index.ts`;
  const text = readFileSync(root + file, 'utf8');
  const passedOn = [...text.matchAll(RE_EXPORT)].flatMap(([, list, namespace, source]) => {
    // Compared with undefined because `export {}` gives an empty list: it must end here with no
    // names, and not go on to look for a source that it doesn't have.
    if (list !== undefined)
      return splitNames(list).flatMap((name) => (/^type /.test(name) ? [] : name.split(' as ').pop()!));
    return namespace ?? listExports(join(dirname(file), source!));
  });
  return [...passedOn, ...[...text.matchAll(DECLARATION)].map(([, name]) => name!)];
}

/**
 * A `//` counts only at the start of a line or after white space, so the one in a web address
 * stays.
 */
const COMMENT = /\/\*[\s\S]*?\*\/|(?<=^|\s)\/\/.*/gm;
/**
 * Skips types such as `typeof vandrel.x`, paths, quoted names, and properties of another object
 * such as `a.vandrel.x`. A spread `...vandrel.x` still counts.
 */
const MEMBER = /(?<!typeof |[\w/`'"]|\w\.)vandrel\.(\w+)/g;
const TAKEN_APART = /\{((?:[^{}]|\{\})*)\} = vandrel;/g;

/** The members of `vandrel` that a source text reads at run time. */
export function readLookUps(text: string): string[] {
  const code = text.replace(COMMENT, '');
  const members = [...code.matchAll(MEMBER)].map(([, name]) => name!);
  const parts = [...code.matchAll(TAKEN_APART)].flatMap(([, list]) => splitNames(list!));
  // `{ a: b, c = {} } = vandrel;` gives `a` and `c`: the name of the member, not the local name or
  // the default.
  return [...new Set([...members, ...parts.map((part) => part.split(/\W/)[0]!)])];
}

function splitNames(list: string): string[] {
  return list
    .split(',')
    .map((name) => name.trim())
    .filter(Boolean);
}
