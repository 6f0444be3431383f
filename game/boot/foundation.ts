/** The rooms that make the first of the game's two scripts. */
import './fillCatalogue';
import '../core';
import '../network';
import '../bundles';
import '../media';
import '../ui';
import '../scenes';
import '../player';
import '../hud';
