import * as engine from './index';

// A plain object: plugin scripts and the game copy members from it, and a module record has no prototype.
Object.assign(globalThis, { engineLibrary: { ...engine } });
