import { BoundParam, type BuildContext } from './BuildContext';

/** A value with the context in which it was written. */
export interface Unwrapped {
  value: unknown;
  context: BuildContext;
  /** Not written in a prefab but found in the game: a text in it is a text, also when a player is called "#1". */
  isData?: boolean;
}

export interface Walked extends Unwrapped {
  /** Whether the path was followed to its end. */
  found: boolean;
}

/** "#params.view", "#theme.button.height", "#item.name", or "#AlertWindowPropertySource.getTitle". */
export function isProperty(value: unknown): value is string {
  return typeof value === 'string' && value.startsWith('#');
}

/** Member by member, since a prefab takes its parameters one by one. */
export function bindParams(value: unknown, context: BuildContext): unknown {
  const bind = (member: unknown) => new BoundParam(member, context);
  if (Array.isArray(value)) return value.map(bind);
  if (typeof value !== 'object' || value === null) return value;
  return Object.fromEntries(Object.entries(value).map(([name, member]) => [name, bind(member)]));
}

const isGivenTheme = (path: readonly string[]) => path[0] === 'params' && path[1] === 'theme';

/** Follows a path of members from the context on; `reference` is the text that asked for it. */
export function walkParameter(path: readonly string[], context: BuildContext, reference: string): Walked {
  const isTheme = isGivenTheme(path) || path[0] === 'themeDefault';
  const isData = path[0] === 'item' ? context.isItemData : !isTheme;
  let at: Unwrapped = { value: context, context, isData };
  for (const [index, name] of path.entries()) {
    const { value } = at;
    if (value === undefined || value === null) return { ...at, found: false };
    if (isProperty(value) && !at.isData) {
      const walked = path.slice(0, index).join('.');
      throw new Error(
        `Reference "${reference}" continues after resolver "#${walked}" = "${value}", ` +
          'a resolver must be the last part of a chain',
      );
    }
    const member = (value as Record<string, unknown>)[name];
    at = member instanceof BoundParam ? unwrapParameter(member, context) : { ...at, value: member };
  }
  return { ...at, found: true };
}

/** Follows references to data; one to a component's method comes back as it is. */
export function unwrapParameter(value: unknown, context: BuildContext): Unwrapped {
  if (value instanceof BoundParam) return unwrapParameter(value._value, value._context);
  if (!isProperty(value)) return { value, context };
  let path = value.slice(1).split('.');
  if (path[0] === 'theme') path = ['params', ...path];
  if (path[0] !== 'params' && path[0] !== 'item') return { value, context };

  let result = walkParameter(path, context, value);
  if (isGivenTheme(path) && (result.value === undefined || result.value === null)) {
    const given = result;
    path = ['themeDefault', ...path.slice(2)];
    result = walkParameter(path, context, value);
    if (result.value === undefined && given.value === null) return given;
  }
  if (result.value === undefined && !result.found) throw new Error(`Unknown reference "${path.join('.')}"`);
  // A record that was passed in may hold references of its own.
  return isProperty(result.value) && !result.isData ? unwrapParameter(result.value, result.context) : result;
}

type Method = (...args: unknown[]) => unknown;

/** The method that a reference names, tied to its component and to the context of the node that asks. */
function findMethod({ value, context }: Unwrapped): () => unknown {
  const [name = '', method = ''] = (value as string).slice(1).split('.');
  const sources = context.propertySources ?? {};
  const component = sources[name] as Record<string, Method | undefined> | undefined;
  const found = component?.[method];
  if (typeof found === 'function') return found.bind(component, context);
  const known = Object.keys(sources).join(', ') || 'none';
  throw new Error(
    component
      ? `Prefab reference "${value}": ${name} has no method "${method}"`
      : `Prefab reference "${value}": no component "${name}" on this node or above it. Known: ${known}`,
  );
}

/** The value behind a reference, with the context in which references inside it are meant. */
export function resolveValue(value: unknown, context: BuildContext): Unwrapped {
  const unwrapped = unwrapParameter(value, context);
  if (!isProperty(unwrapped.value) || unwrapped.isData) return unwrapped;
  return { value: findMethod(unwrapped)(), context: unwrapped.context, isData: true };
}

export function resolveProperty<T = unknown>(value: unknown, context: BuildContext): T {
  return resolveValue(value, context).value as T;
}

/** A component's options, each of which may be a reference. */
export function resolveOptions<T>(options: Record<keyof T, unknown>, context: BuildContext): T {
  const resolved = Object.entries(options).map(([name, value]) => [name, resolveProperty(value, context)]);
  return Object.fromEntries(resolved) as T;
}

/** What one prefab hands to another: each value stays tied to where it was written. */
export function resolveParams(value: unknown, context: BuildContext): Record<string, unknown> {
  const { value: params, context: origin, isData } = resolveValue(value, context);
  return { ...((isData ? params : bindParams(params, origin)) as Record<string, unknown> | undefined) };
}

/** A handler, to be called with its own arguments after the context. */
export function resolveCallback<F = ((...args: never[]) => unknown) | undefined>(
  value: unknown,
  context: BuildContext,
): F {
  const unwrapped = unwrapParameter(value, context);
  return (isProperty(unwrapped.value) && !unwrapped.isData ? findMethod(unwrapped) : unwrapped.value) as F;
}
