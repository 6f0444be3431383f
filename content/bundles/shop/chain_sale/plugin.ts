/*
 * Registers the chain sale's controllers and property sources with Prefab, and removes them again.
 * Both calls take the same object, so a class added to it is covered twice.
 */
import { Prefab } from '#game';
import { ChainSaleTilesController } from './ChainSaleTilesController';
import { ChainSaleLotController, ChainSaleLotPropertySource } from './lot';
import { ChainSaleWindowController, ChainSaleWindowPropertySource } from './window';

const components = {
  ChainSaleLotController,
  ChainSaleLotPropertySource,
  ChainSaleTilesController,
  ChainSaleWindowController,
  ChainSaleWindowPropertySource,
};

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
