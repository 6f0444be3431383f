import { readdirSync, readFileSync } from 'node:fs';
import { root } from './paths';

const CLASS =
  /^(?:export )?(?:abstract )?class (\w+)(?:<[^{]*?>)?\s+extends (?:\w+\.)?(\w+).*?(?:\{\}$|^\}$)/gms;
/** With `override` in front, the compiler has checked the name. */
const HANDLER = /^ {2}(?:async )?(on[A-Z]\w*)(?:\(| =)/gm;
/** A call, or a name in a prefab or a description. */
const USE = /[.'"](on[A-Z]\w*)/g;

/**
 * The compiler cannot tell a misspelt hook (`onRedy`) from a handler that a prefab names (`onButtonClicked`). So a
 * component's `on…` method that overrides nothing must be named somewhere.
 */
export function findUncalledHooks(texts: Record<string, string>): string[] {
  const files = Object.entries(texts);
  const used = new Set(files.flatMap(([, text]) => [...text.matchAll(USE)].map(([, name]) => name)));
  const classes = files.flatMap(([file, text]) =>
    [...text.matchAll(CLASS)].map(([body, name, base]) => ({ file, body, name: name!, base: base! })),
  );
  // A set also visits what is added on the way: here, the subclasses of subclasses.
  const components = new Set(['BaseComponent', 'ScriptComponent']);
  for (const known of components)
    for (const { name, base } of classes) if (base === known) components.add(name);

  return classes
    .filter(({ base }) => components.has(base))
    .flatMap(({ file, body, name }) =>
      [...body.matchAll(HANDLER)]
        .filter(([, method]) => !used.has(method))
        .map(
          ([, method]) =>
            `${file}: nothing calls ${name}.${method}. If it is meant as a hook, see BaseComponent for the names and write "override" before it.`,
        ),
    );
}

export function checkHooks(): string[] {
  const files = ['game', 'content/bundles']
    .flatMap((folder) => readdirSync(root + folder, { recursive: true }).map((file) => `${folder}/${file}`))
    .filter((file) => /\.(ts|json)$/.test(file) && !/\.(test|page|soak)\.ts$|\/testing\//.test(file));
  return findUncalledHooks(
    Object.fromEntries(files.map((file) => [file, readFileSync(root + file, 'utf8')])),
  );
}
