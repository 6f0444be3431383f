/*
 * Gives the page its key-value storage on top of the phone's appStore. The page reads everything
 * at once through initialize, and later sends single changes.
 */
import { type HostPlugin, SUCCEEDED } from '../HostPlugin';
import type { PhoneHost } from '../PhoneHost';

export function hostStorage({ appStore }: PhoneHost) {
  return {
    methods: {
      'LocalStoragePlugin.initialize': () => ({ data: { data: Object.fromEntries(appStore.list()) } }),
      'LocalStoragePlugin.setItem': ({ key, value }) => {
        // Keys and values are turned into text, and removeItem converts its key likewise, so 5 and
        // '5' name the same entry.
        appStore.set(String(key), String(value));
        return SUCCEEDED;
      },
      'LocalStoragePlugin.removeItem': ({ key }) => {
        appStore.delete(String(key));
        return SUCCEEDED;
      },
      'LocalStoragePlugin.clear': () => {
        appStore.clear();
        return SUCCEEDED;
      },
    },
  } satisfies HostPlugin;
}
