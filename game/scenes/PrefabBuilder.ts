import * as build from './prefabs/build';
import * as references from './prefabs/references';
import * as values from './prefabs/values';

/** How components, factories of node types and views read what a prefab says, and build parts of it. */
export const PrefabBuilder = { ...references, ...values, ...build };
