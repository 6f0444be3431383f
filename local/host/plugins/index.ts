/*
 * Creates all plugins of a phone and hands them back under the names they have in PLUGINS. That
 * one table drives both the objects and their types, so a new plugin needs only its import and its
 * entry there.
 */
import type { PhoneHost } from '../PhoneHost';
import { adjust } from './adjust';
import { ads } from './ads';
import { androidSocial } from './androidSocial';
import { appUpdate } from './appUpdate';
import { facebook } from './facebook';
import { firebase } from './firebase';
import { hostConsole } from './hostConsole';
import { hostStorage } from './hostStorage';
import { links } from './links';
import { localPushes } from './localPushes';
import { messages } from './messages';
import { platform } from './platform';
import { purchases } from './purchases';
import { review } from './review';
import { ruStorePurchases } from './ruStorePurchases';
import { yooKassaWidget } from './yooKassaWidget';

/** In the order of their controls on the panel. */
const PLUGINS = {
  platform,
  hostStorage,
  hostConsole,
  appUpdate,
  adjust,
  firebase,
  review,
  messages,
  links,
  androidSocial,
  facebook,
  localPushes,
  purchases,
  ruStorePurchases,
  yooKassaWidget,
  ads,
};

/**
 * Derived from what the factories return, so members beyond HostPlugin, such as open in links,
 * stay visible to callers.
 */
export type Plugins = { [Name in keyof typeof PLUGINS]: ReturnType<(typeof PLUGINS)[Name]> };

/**
 * Object.fromEntries forgets which name goes with which type, hence the cast.
 */
export function createPlugins(phone: PhoneHost): Plugins {
  return Object.fromEntries(
    Object.entries(PLUGINS).map(([name, create]) => [name, create(phone)]),
  ) as Plugins;
}
