import { Messages } from '../../bundles/Messages';
import { fromBit, SYNCED_BITS, toBit } from '../../core/bits';
import { EventEmitter, type NoEvents } from '../../core/EventEmitter';
import { FORCE_IDS } from '../../core/forceIds';
import { isRecord } from '../../core/records';
import { readAs, shape } from '../../core/shapes';
import type { LocationConfig, LocationId } from '../../player/locations/LocationConfig';
import { TYPES } from '../../player/store/storageKeys';
import { registerSyncTable, storeTable } from '../../player/sync/SyncAdapters';
import { sizedRecords } from '../../ui/styles/scaling';
import { vandrel } from '../../vandrel';
import { type ForceConfig, type ForceElement, type ForceOptions, NO_ELEMENT } from './ForceConfig';
import { ForceView } from './ForceView';

declare module '../../player/sync/SyncAdapters' {
  interface SyncTables {
    /** Bit i stands for the force with the id i. */
    forces: { forces: number };
  }
}

const IDS = shape.list(shape.count());
const SERVER_COPY = shape.record({ forces: shape.count() });
/** A dictionary may hold a wording for a simple map besides it. */
const PLAY_BUTTON_TEXT = 'MethaPlayButton.force';
const LOCATION_KEY = 'forces';

/** Shows forced steps, one at a time, and remembers which ones the player has seen. */
export class Forces extends EventEmitter<NoEvents> {
  static readonly FREE_HINT_FORCE: ForceConfig = {
    id: FORCE_IDS.FREE_HINT_FORCE,
    text: 'hintTutorialMessage',
  };
  static readonly MINIGAME_FORCE: ForceConfig = { id: FORCE_IDS.MINIGAME_FORCE, text: 'Forces.MiniGame' };
  static readonly DAILY_CUP: ForceConfig = { id: FORCE_IDS.DAILY_CUP, text: 'Cups.daily.force' };
  static readonly METHA_PLAY_BUTTON: ForceConfig = {
    id: FORCE_IDS.METHA_PLAY_BUTTON,
    text: () => String(Messages.has(`Simple${PLAY_BUTTON_TEXT}`) || Messages.get(PLAY_BUTTON_TEXT)),
    controls: 'play_button',
  };
  static readonly KEYPAD: ForceConfig = { id: FORCE_IDS.KEYPAD, text: 'Keypad.force' };
  static readonly LIGHTNING_RUSH: ForceConfig = {
    id: FORCE_IDS.LIGHTNING_RUSH,
    text: 'LightningRush.Force',
    shadow: false,
    finger: false,
    pointer: true,
  };
  static readonly COOKIEJAR: ForceConfig = {
    id: FORCE_IDS.COOKIEJAR,
    text: () => Messages.get('Cookiejar.force', { cookiesToReward: vandrel.CookieJar.calcCookiesToReward() }),
    closeByTouchInShadow: true,
  };
  static readonly TREASURE_SEARCH: ForceConfig = {
    id: FORCE_IDS.TREASURE_SEARCH,
    text: 'TreasureSearchTutorial.Force0',
  };
  static readonly FREE_OPEN_LETTER_FORCE: ForceConfig = {
    id: FORCE_IDS.FREE_OPEN_LETTER_FORCE,
    text: 'OpenLetter.force',
  };
  static readonly STICKERS_BOOK_FORCE: ForceConfig = {
    id: FORCE_IDS.STICKERS_BOOK_FORCE,
    text: 'StickersBook.force',
  };

  shownForces: number[] = [];
  locationShownForces: number[] = [];
  locationConfig?: LocationConfig;
  forceView?: ForceView;
  private closeListener?: () => void;
  /** The last `create` made nothing, and its caller has not yet asked to hear of the end. */
  private wasRefused = false;

  constructor() {
    super();
    this.load();
    const { selectedLocationId } = vandrel.meta;
    if (selectedLocationId !== undefined) this.loadLocationForces(selectedLocationId);
  }

  // The running force

  /** Undefined when the force was shown before, or when its element is not on the scene. */
  create(
    given: ForceElement | undefined,
    config: ForceConfig,
    options?: ForceOptions,
  ): ForceView | undefined {
    const element =
      given ?? (config.target ? vandrel.aims.getTarget(config.target, { noDefault: true }) : undefined);
    this.wasRefused = !this.isAvailable(element, config);
    if (this.wasRefused) return undefined;
    this.closeRunningForce();
    const view = new ForceView(element!, config, options);
    this.forceView = view;
    // However it goes, with its scene too, whoever waits for it goes on.
    view.addCleaner(() => {
      if (this.forceView === view) this.release()?.();
    });
    return view;
  }

  /**
   * Set it right after `create`, usually to the `next` of a focus. When that made no force it is called at once, so no
   * step waits for what never comes.
   */
  set onceForceClosed(listener: (() => void) | undefined) {
    const isRunning = this.isRunningForce() && !this.wasRefused;
    this.wasRefused = false;
    if (isRunning || !listener) this.closeListener = listener;
    else listener();
  }
  get onceForceClosed(): (() => void) | undefined {
    return this.closeListener;
  }

  isAvailable(element: ForceElement | undefined, config: ForceConfig): boolean {
    return (element === NO_ELEMENT || Boolean(element?.running)) && !this.isShown(config);
  }

  isRunningForce(config?: ForceConfig): boolean {
    return this.forceView !== undefined && (!config || config.id === this.forceView.id);
  }

  getRunningForce(): ForceView | undefined {
    return this.forceView;
  }

  closeRunningForce(): void {
    const view = this.forceView;
    if (!view) return;
    const listener = this.release();
    view.close();
    this.saveForce({ id: view.id, saveInLocation: view.saveInLocation });
    listener?.();
  }

  private release(): (() => void) | undefined {
    const { closeListener } = this;
    this.forceView = undefined;
    this.closeListener = undefined;
    return closeListener;
  }

  // What has been shown

  isShown(config: ForceConfig): boolean {
    return config.id !== undefined && this.listShown(config).includes(config.id);
  }

  saveForce(config: ForceConfig): void {
    if (!config.id || this.isShown(config)) return;
    this.listShown(config).push(config.id);
    this.save();
  }

  /** It may be shown again. */
  clearForce(config: ForceConfig): void {
    if (!this.isShown(config)) return;
    const ids = this.listShown(config);
    ids.splice(ids.indexOf(config.id!), 1);
    this.save();
  }

  private listShown({ saveInLocation }: ForceConfig): number[] {
    return saveInLocation ? this.locationShownForces : this.shownForces;
  }

  load(): void {
    this.shownForces = readShown();
  }

  loadLocationForces(id: LocationId): void {
    this.locationConfig = vandrel.meta.getLocationMeta(id).locationConfig;
    this.locationShownForces = this.locationConfig.slot.read(LOCATION_KEY, IDS);
  }

  save(): void {
    storeTable('forces', TYPES.FORCES, this.shownForces);
    this.locationConfig?.slot.save(LOCATION_KEY, this.locationShownForces);
  }
}

/** An id that stood there twice would count as the next bit. */
function readShown(): number[] {
  return [...new Set(vandrel.dataLoader.read(TYPES.FORCES, IDS))].filter((id) => id < SYNCED_BITS);
}

// By way of the store, for the synchronizer may ask before the service is made.
registerSyncTable('forces', {
  blank: { forces: 0 },
  getInfo: () => ({ forces: toBit(readShown()) as number }),
  updateInfo(record) {
    const { forces } = readAs(SERVER_COPY, record);
    if (forces === undefined) return;
    vandrel.dataLoader.save(TYPES.FORCES, fromBit(forces));
    vandrel.forces?.load();
  },
});

sizedRecords.push(() =>
  (Object.values(Forces) as ForceConfig[]).flatMap(({ style, finger }) => [style, finger]).filter(isRecord),
);
