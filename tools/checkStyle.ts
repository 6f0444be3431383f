import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import type { CompatData, Identifier } from '@mdn/browser-compat-data';
import { root } from './paths';

/** The first web view that knows ES2020, as the scripts need it. */
const OLDEST_WEB_VIEW = 80;
const COMMENTS = /\/\*.*?\*\//gs;
/** What a younger web view alone is told. */
const GUARDED = /@supports[^{]*\{(?:[^{}]*\{[^{}]*\})*[^{}]*\}/g;
const BODY = /\{([^{}]*)\}/g;
const TEXT = /"[^"]*"/g;
const SELECTOR = /([^{};]*)\{/g;
const PSEUDO = /:([a-z][\w-]*)/g;

type KnownStyles = Record<'properties' | 'selectors', Identifier>;

/** Reports what the page's style uses and the oldest web view lacks: the rest of the page would not show it. */
export function findYoungStyles(css: string, { properties, selectors }: KnownStyles): string[] {
  const plain = css.replace(COMMENTS, '').replace(TEXT, '""').replace(GUARDED, '');
  const declarations = [...plain.matchAll(BODY)].flatMap(([, body]) => body!.split(';'));
  const pseudos = [...plain.matchAll(SELECTOR)].flatMap(([, selector]) => [...selector!.matchAll(PSEUDO)]);
  // One that is unknown takes its whole rule along.
  const youngPseudos = pseudos.flatMap(([text, name]) => {
    const known = Object.hasOwn(selectors, name!) ? selectors[name!] : undefined;
    return known ? tellAge(text, findFirstVersion(known)) : [];
  });
  const youngDeclarations = declarations.flatMap((declaration) => {
    const [name = '', value = ''] = declaration.split(':').map((part) => part.trim());
    const property = properties[name];
    // What only one browser family has is written with a prefix, and nothing is lost without it.
    if (!property || name.startsWith('-')) return [];
    const words: string[] = value.match(/[a-z][\w-]*/g) ?? [];
    // "gap" came to flexible boxes long after it had come to grids.
    const isUsed = (key: string) => words.includes(key) || key.endsWith('_context');
    const parts = [
      property,
      ...Object.keys(property)
        .filter(isUsed)
        .map((key) => property[key]!),
    ];
    return tellAge(`${name}: ${value}`, Math.max(...parts.map(findFirstVersion)));
  });
  return [...youngPseudos, ...youngDeclarations];
}

function tellAge(style: string, since: number): string[] {
  if (since <= OLDEST_WEB_VIEW) return [];
  return [
    `"${style}" needs version ${since}, and phones may have ${OLDEST_WEB_VIEW}: write it another way, or into an "@supports".`,
  ];
}

function findFirstVersion({ __compat }: Identifier): number {
  const support = [__compat?.support.chrome ?? []].flat();
  const whole = support.find((entry) => !entry.partial_implementation && !entry.flags);
  return Number(whole?.version_added || (support.length ? Number.POSITIVE_INFINITY : 0));
}

/** What browsers know of each property and selector. As an import, the 20 MB would first be turned into code. */
export function readKnownStyles(): KnownStyles {
  const file = createRequire(import.meta.url).resolve('@mdn/browser-compat-data');
  const { properties, selectors } = (JSON.parse(readFileSync(file, 'utf8')) as CompatData).css;
  return { properties: properties!, selectors: selectors! };
}

export function checkStyle(): string[] {
  const faults = findYoungStyles(readFileSync(`${root}page/style.css`, 'utf8'), readKnownStyles());
  return faults.map((fault) => `page/style.css: ${fault}`);
}
