import * as engine from './index';
import { openWebGL } from './render/createRenderer';

// A plain object: plugin scripts and the game copy members from it, and a module record has no prototype.
Object.assign(globalThis, { engineLibrary: { ...engine } });

// The page of the game names its engine. The other scripts are still on their way, so this is the time to wait.
const canvas = document.getElementById('GameCanvas');
if (globalThis.engine && canvas instanceof HTMLCanvasElement) openWebGL(canvas);
