import type { TypedUrl } from './manifest';
import type { VirtualResource } from './VirtualResource';

/** The address under which the engine's loader keeps a file; plugins are no files. */
export function addressOf(resource: VirtualResource): string | undefined {
  const url = resource.getUrl();
  if (typeof url === 'string') return url || undefined;
  const { type, name, src } = (url ?? {}) as Partial<TypedUrl>;
  return type && type !== 'plugin' ? (src ?? `${name}.${type}`) : undefined;
}

export function addressesOf(resources: readonly VirtualResource[]): string[] {
  return resources.map(addressOf).filter((address) => address !== undefined);
}
