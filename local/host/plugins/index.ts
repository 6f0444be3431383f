import type { PhoneHost } from '../PhoneHost';
import { adjust } from './adjust';
import { androidSocial } from './androidSocial';
import { appUpdate } from './appUpdate';
import { hostConsole } from './hostConsole';
import { hostStorage } from './hostStorage';
import { messages } from './messages';
import { platform } from './platform';
import { review } from './review';

/** In the order of their controls on the panel. */
const PLUGINS = {
  platform,
  hostStorage,
  hostConsole,
  appUpdate,
  adjust,
  review,
  messages,
  androidSocial,
};

export type Plugins = { [Name in keyof typeof PLUGINS]: ReturnType<(typeof PLUGINS)[Name]> };

export function createPlugins(phone: PhoneHost): Plugins {
  return Object.fromEntries(
    Object.entries(PLUGINS).map(([name, create]) => [name, create(phone)]),
  ) as Plugins;
}
