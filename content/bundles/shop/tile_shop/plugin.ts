/*
 * Makes the shop's components known to the prefab system and withdraws them again. Prefab
 * descriptions refer to components by name only, so one has to be registered here before a
 * description that mentions it can be built.
 */
import { Prefab } from '#game';
import { ProductTileController } from './ProductTileController';
import { ProductTilePropertySource } from './ProductTilePropertySource';
import { ShopController } from './ShopController';
import { ShopWindowController } from './ShopWindowController';
import { ShopWindowPropertySource } from './ShopWindowPropertySource';
import {
  CoinsProductTileController,
  OfferProductTileController,
  SoftCurrencyTileController,
  SubscriptionTileController,
} from './tileControllers';
import {
  BadgePropertySource,
  CoinsProductTilePropertySource,
  OfferProductTilePropertySource,
  PackProductTilePropertySource,
  SoftCurrencyTilePropertySource,
  SubscriptionTilePropertySource,
} from './tileSources';

/**
 * The keys are the very names used in the descriptions, as in '#BadgePropertySource.getText', so
 * renaming a class means changing those strings too.
 */
const components = {
  ProductTilePropertySource,
  ProductTileController,
  OfferProductTilePropertySource,
  OfferProductTileController,
  BadgePropertySource,
  CoinsProductTilePropertySource,
  CoinsProductTileController,
  SoftCurrencyTilePropertySource,
  SoftCurrencyTileController,
  PackProductTilePropertySource,
  SubscriptionTilePropertySource,
  SubscriptionTileController,
  ShopController,
  ShopWindowPropertySource,
  ShopWindowController,
};

/**
 * Registers the same object that uninstall hands back.
 */
export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
