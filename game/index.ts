/**
 * What bundle plugin scripts import as `#game`. At run time it is the page's `vandrel`; this file gives the types
 * and lets tests run plugin code without a page.
 */
export * from './bundles';
export * from './core';
export * from './features';
export * from './hud';
export * from './levels';
export * from './media';
export * from './missions';
export * from './network';
export * from './player';
export * from './scenes';
export * from './shop';
export * from './social';
export * from './system';
export * from './tutorials';
export * from './ui';
export { levels, vandrel } from './vandrel';
export * from './words';
