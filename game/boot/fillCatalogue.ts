// The first module of the game script: others read tables out of the catalogue while they load.

import { hooks } from '#engine';
import manifest from '#manifest';
import { BundleManifests } from '../bundles/BundleManifests';
import { bundles } from '../bundles/catalogue';

BundleManifests.add(manifest);
BundleManifests.injectPlugins();
hooks.findBundle = (name) => bundles[name];
