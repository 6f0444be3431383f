/** The game script: fills the page's namespaces and hands its start to the engine. */
import './foundation';
import './fillNamespace';
import { run } from '#engine';
import { Effects } from '../media/Effects';
import { installErrorHandler } from '../network/ErrorHandler';
import { vandrel } from '../vandrel';
import { afterResourceLoaded } from './afterLoading';
import { applyLaunchConfig } from './applyLaunchConfig';
import { connectEngine } from './connectEngine';
import { initSynchronizer } from './initSynchronizer';
import { LogTimeStart } from './LogTimeStart';
import { loadResources } from './loadResources';
import { onPlatformStart, waitSocialConnect } from './platformStart';
import { initServiceWorker } from './portals';
import { ResourceProcessor } from './ResourceProcessor';
import { createGlobalObjects } from './services';
import { onStart } from './start';
import { checkWebpSupport } from './webp';

connectEngine();
Object.assign(vandrel, { onStart, onPlatformStart, waitSocialConnect, loadResources, checkWebpSupport });
Object.assign(vandrel, { createGlobalObjects, applyLaunchConfig, initSynchronizer });
Object.assign(vandrel, { initServiceWorker, afterResourceLoaded, ResourceProcessor, LogTimeStart });
// Bundles tell it of their effects from the first one on.
vandrel.effects = new Effects();

installErrorHandler();
LogTimeStart.active = new LogTimeStart();
run({ keepsCanvasSize: true }, onStart);
