// biome-ignore lint/suspicious/noExplicitAny: forwards functions of every shape and keeps their types
type AnyFunction = (...args: any[]) => any;

type Methods<T> = { [K in keyof T]: T[K] extends AnyFunction ? K : never }[keyof T] & keyof T;

/** The facade of an emitter keeps the types of its events. */
type Facade<T, K extends keyof T> = Pick<T, K | (keyof T & 'eventTypes')>;

/** A record of methods, each of which looks the service up when it is called and passes everything on. */
export function forward<T extends object, K extends Methods<T>>(
  findService: () => T,
  ...names: K[]
): Facade<T, K> {
  const facade: Record<PropertyKey, AnyFunction> = {};
  for (const name of names) {
    facade[name] = (...args) => {
      const service = findService() as Record<PropertyKey, AnyFunction>;
      return service[name]!(...args);
    };
  }
  return facade as Facade<T, K>;
}

/** The promise form of an operation with a call-back. It never rejects: a failure is a value like any other. */
export function settle<T>(operation: (callback: (value: T) => void) => void): Promise<T> {
  return new Promise((resolve) => operation(resolve));
}

/** What the facades of all plugin services share. */
export const SHARED = [
  'getPlugins',
  'getPlugin',
  'getName',
  'on',
  'once',
  'oneOf',
  'getStatus',
  'connect',
  'disconnect',
  'isConnected',
  'whenConnected',
] as const;
