/** The game script: fills the page's namespaces and hands its start to the engine. */
import './fillCatalogue';
import { run } from '#engine';
import * as bundlesRoom from '../bundles';
import * as core from '../core';
import * as features from '../features';
import * as hud from '../hud';
import * as levelsRoom from '../levels';
import * as media from '../media';
import * as missions from '../missions';
import * as network from '../network';
import { installErrorHandler } from '../network/ErrorHandler';
import * as player from '../player';
import * as scenes from '../scenes';
import * as shop from '../shop';
import * as social from '../social';
import * as system from '../system';
import * as tutorials from '../tutorials';
import * as ui from '../ui';
import { levels, vandrel } from '../vandrel';
import * as words from '../words';
import { afterResourceLoaded } from './afterLoading';
import { LogTimeStart } from './LogTimeStart';
import { loadResources } from './loadResources';
import { onPlatformStart, waitSocialConnect } from './platformStart';
import { initServiceWorker } from './portals';
import { ResourceProcessor } from './ResourceProcessor';
import { onStart } from './start';
import { checkWebpSupport } from './webp';

Object.assign(vandrel, core, network, bundlesRoom, media, ui, scenes, player, hud);
Object.assign(vandrel, tutorials, levelsRoom, words, shop, missions, social, system, features);
Object.assign(vandrel, { onStart, onPlatformStart, waitSocialConnect, loadResources, checkWebpSupport });
Object.assign(vandrel, { initServiceWorker, afterResourceLoaded, ResourceProcessor, LogTimeStart });
Object.assign(globalThis, { vandrel, levels });
// Bundles tell it of their effects from the first one on.
vandrel.effects = new media.Effects();

installErrorHandler();
LogTimeStart.active = new LogTimeStart();
run({ debugMode: Number(vandrel.config.debugMode) }, onStart);
