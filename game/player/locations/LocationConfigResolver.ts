import { bundles } from '../../bundles/catalogue';
import { toArray } from '../../core/lists';
import type { MissionConfig } from '../../missions/model/MissionConfig';
import type { OfferConfig } from '../../shop/offers/OfferConfig';
import { vandrel } from '../../vandrel';
import { getSlotId } from '../store/slots';
import type { LocationDescription, LocationId } from './LocationConfig';

/** A mission that a location has for itself: a copy of the type `base`, with these keys over it. */
type ChildMission = Partial<MissionConfig> & { base: number };
/** The same for an offer, whose type gets a number of its own. */
type ChildOffer = Partial<OfferConfig> & { id: number; base: number };

/** One entry of the page's list. What it leaves out stands in the location's bundle. */
export interface ListedLocation
  extends Pick<LocationDescription, 'id' | 'retire' | 'schedule' | 'available' | 'finishQuest' | 'abTest'> {
  /** Index of a name in `SLOT_NAMES`. */
  slot?: number;
  missions?: (number | ChildMission)[];
  /** After `registerOffers` only ids. */
  offers?: (number | ChildOffer)[];
  /** It exists only in products of these names. */
  projectName?: string | string[];
  /** It exists only in debug builds. */
  debugMode?: boolean;
}

declare module '../../core/config' {
  interface BootConfig {
    /** Beside the map. This game has no other places. */
    locations?: ListedLocation[];
  }
}

declare module '../../bundles/Bundle' {
  interface BundleMeta {
    locationConfig?: Partial<LocationDescription>;
  }
}

/** The places that a product lists in its page, with what belongs to each. */
export const LocationConfigResolver = {
  SLOT_NAMES: [
    'SLOT_MAIN',
    'EXPEDITION_SLOT1',
    'EXPEDITION_SLOT2',
    'EXPEDITION_SLOT3',
    'EXPEDITION_SLOT4',
    'EXPEDITION_SLOT5',
  ],

  listLocations(): ListedLocation[] {
    const { locations = [], name, debugMode } = vandrel.config;
    return locations.filter(
      ({ projectName, debugMode: onlyDebug }) =>
        (!projectName || toArray(projectName).includes(name)) && (!onlyDebug || debugMode),
    );
  },

  resolve(): Record<LocationId, LocationDescription> {
    return Object.fromEntries(this.listLocations().map((entry) => [entry.id, resolveLocation(entry)]));
  },

  /** They are over, and their files gone: what is stored of them goes, too. */
  listRetiredLocationIds(): string[] {
    const retired = this.listLocations().filter(
      ({ id, retire }) => retire !== false && !bundles[`location_${id}`],
    );
    return retired.map(({ id }) => String(id));
  },

  /** Before the missions are read. */
  registerMissions(): void {
    for (const { id, missions = [] } of this.listLocations()) {
      for (const mission of missions) this.resolveChildMission(mission, id);
    }
  },

  /** Once the offers that they are copies of are there. */
  registerOffers(): void {
    for (const location of this.listLocations()) {
      location.offers &&= location.offers.map((offer) => this.resolveOffer(offer));
    }
  },

  resolveOffer(offer: number | ChildOffer): number {
    if (typeof offer === 'number') return offer;
    const { id, base, ...keys } = offer;
    const { Offers } = vandrel;
    Offers[id] = { ...Offers[base]!, ...keys, type: id };
    return id;
  },

  resolveChildMission(mission: number | ChildMission, location: LocationId): void {
    const { Mission } = vandrel;
    const { base, ...keys } = typeof mission === 'number' ? { base: mission } : mission;
    const create = Mission.REGISTRATIONS.get(base);
    if (!create) return;
    Mission.REGISTRATIONS.set(Mission.CompoundType(base, location), () => ({
      ...create(),
      ...keys,
      location,
    }));
  },
};

function resolveLocation(entry: ListedLocation): LocationDescription {
  const { id, slot, retire, schedule, finishQuest, abTest } = entry;
  const { availables, features } = vandrel.config;
  const ruleName = `${String(id).toUpperCase()}_LOCATION`;
  const ownRule = id === 'main' ? undefined : availables[ruleName as keyof typeof availables];
  const available = ownRule ?? entry.available;
  return {
    locationType: 'merge',
    version: 0,
    ...bundles[`location_${id}`]?.meta.locationConfig,
    id,
    slotId: slot === undefined ? undefined : getSlotId(slot),
    retire,
    schedule,
    available,
    finishQuest,
    abTest,
    unknown: Boolean(available?.feature && !features.includes(available.feature)),
  };
}
