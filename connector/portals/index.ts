/** Enters what only the portals of the web need into the connector's tables. The app's script goes without it. */
import { AdsManager } from '../ads/AdsManager';
import { builtInECPM } from '../ads/ecpm';
import { CloudStorage } from '../core/cloud/CloudStorage';
import { SOURCES } from '../core/constants';
import { SdkManager } from '../core/plugins/SdkManager';
import { SyncTransportClient } from '../core/sync/SyncTransportClient';
import { YooKassaPayments } from '../payments/plugins/YooKassaPayments';
import { builtInProducts } from '../payments/tables/products';
import { Notifications } from '../pushes/Notifications';
import { PORTAL_ECPM } from './ads/ecpm';
import { probeAdBlock } from './ads/probeAdBlock';
import { MSStartCloudStorage } from './cloud/MSStartCloudStorage';
import { closeShops } from './payments/closedShops';
import { MicrosoftSender, MSStartSender } from './pushes/deviceSenders';
import { SocialSender } from './pushes/SocialSender';
import { createLoaders } from './sdk/loaders';
import {
  ArkadiumTransportAdapter,
  InstantTransportAdapter,
  SamsungTransportAdapter,
} from './sync/bucketAdapters';
import { MSStartTransportAdapter, TestTransportAdapter, YandexTransportAdapter } from './sync/recordAdapters';
import { VKTransportAdapter } from './sync/VKTransportAdapter';
import { openWidgetFrame } from './widgetFrame';

// All of this runs while the module loads and changes shared tables in place. It therefore has to
// be imported before the code that reads them, as the page's script does.
Object.assign(SdkManager.LOADERS, createLoaders());

YooKassaPayments.openFrame = openWidgetFrame;
AdsManager.probePage = probeAdBlock;
// Replaces a network's whole entry, not single figures within it.
Object.assign(builtInECPM, PORTAL_ECPM);
closeShops(builtInProducts);

// Put ahead of the senders already in the list, in this order. The three apply to different
// sources, so no two of them compete for a portal.
Notifications.SENDERS.unshift(MicrosoftSender, MSStartSender, SocialSender);

// The class itself is entered, not an instance, so nothing connects at this point.
CloudStorage.PLUGINS[SOURCES.MSSTART] = MSStartCloudStorage;

// Keyed by source; an adapter already entered under one of these sources would be replaced.
Object.assign(SyncTransportClient.adapters, {
  [SOURCES.INSTANT]: InstantTransportAdapter,
  [SOURCES.SAMSUNG]: SamsungTransportAdapter,
  [SOURCES.YANDEX]: YandexTransportAdapter,
  [SOURCES.TEST]: TestTransportAdapter,
  [SOURCES.MSSTART]: MSStartTransportAdapter,
  [SOURCES.VK]: VKTransportAdapter,
  [SOURCES.ARKADIUM]: ArkadiumTransportAdapter,
});
