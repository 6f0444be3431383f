import * as build from './build';
import * as references from './references';
import * as values from './values';

/** How components, factories of node types and views read what a prefab says, and build parts of it. */
export const PrefabBuilder = { ...references, ...values, ...build };
