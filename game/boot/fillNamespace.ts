// Loads the rooms, and puts what they and the engine export on `vandrel`.

import * as engine from '#engine';
import * as bundlesRoom from '../bundles';
import * as core from '../core';
import * as features from '../features';
import * as hud from '../hud';
import * as levelsRoom from '../levels';
import * as media from '../media';
import * as missions from '../missions';
import * as network from '../network';
import * as player from '../player';
import * as scenes from '../scenes';
import * as shop from '../shop';
import * as social from '../social';
import * as system from '../system';
import * as tutorials from '../tutorials';
import * as ui from '../ui';
import { levels, vandrel } from '../vandrel';
import * as words from '../words';

// The engine's members are inherited from its global, so `Object.assign` would find none.
for (const name in engine) Reflect.set(vandrel, name, Reflect.get(engine, name));
vandrel.Base = engine.Node;
Object.assign(vandrel, core, network, bundlesRoom, media, ui, scenes, player, hud);
Object.assign(vandrel, tutorials, levelsRoom, words, shop, missions, social, system, features);
Object.assign(globalThis, { vandrel, levels });
