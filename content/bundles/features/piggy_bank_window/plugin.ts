/*
 * Registers the bank window's components and removes the same set again.
 */
import { Prefab } from '#game';
import { PiggyBankWindowBehavior } from './PiggyBankWindowBehavior';
import { PiggyBankWindowController } from './PiggyBankWindowController';
import { PiggyBankWindowLogger, PiggyBankWindowPropertySource } from './PiggyBankWindowPropertySource';

/**
 * The shorthand keys are the names used in the prefab, so renaming a class means changing its
 * strings there too.
 */
const components = {
  PiggyBankWindowPropertySource,
  PiggyBankWindowLogger,
  PiggyBankWindowBehavior,
  PiggyBankWindowController,
};

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
