import { bundles } from '../../bundles/catalogue';
import { throwAsync } from '../../core/errors';
import { whenAllInitialized } from '../../core/initialized';
import { parseInterval } from '../../core/intervals';
import { findSkeletonFile, hasAnimation } from '../../media/skeletonFiles';
import { styles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import { type LocationMeta, toTime } from './LocationMeta';
import type { Meta } from './Meta';

/** As a stage of a dialogue names one. */
type Speaker = string | { role: string; emotion?: string };

const LATEST_RETIREMENT = parseInterval('30 days');

/** Tells the maker about a location whose end was planned wrongly; play goes on. */
export class LocationsClientValidator {
  constructor(private readonly meta: Meta) {}

  validate(): void {
    whenAllInitialized(() => {
      for (const location of Object.values(this.meta.locations)) this.validateLocation(location);
    });
  }

  validateLocation({ locationId, locationConfig, schedule }: LocationMeta): void {
    const { retire, unknown } = locationConfig;
    if (unknown) return;
    if (retire === undefined) {
      throwAsync(`${locationId} must have retire date`);
      return;
    }
    if (!schedule) return;
    const latest = schedule.finish + LATEST_RETIREMENT;
    const time = retire ? toTime(retire) : Infinity;
    if (time >= schedule.finish && time <= latest) return;
    const [from, to] = [schedule.finish, latest].map((ms) => new Date(ms).toLocaleDateString());
    throwAsync(`${locationId} must have retire date between ${from} and ${to}`);
  }

  /** For the console, while a story is written: the feelings for which a speaker's loaded skeleton has no animation. */
  validateDialogues({ locationId, locationConfig }: LocationMeta): void {
    const { locationBundleId } = locationConfig;
    const missing = new Map<string, { count: number; path: string }>();
    const check = (person: Speaker, path: string) => {
      const { role, emotion = 'idle' } = typeof person === 'object' ? person : { role: person };
      const json = vandrel.persons.getRole(role)?.json;
      if (!json || !findSkeletonFile(json) || hasAnimation(emotion, json)) return;
      const fault = missing.get(`${role} ${emotion}`) ?? { count: 0, path };
      missing.set(`${role} ${emotion}`, { ...fault, count: fault.count + 1 });
    };
    const walk = (value: unknown, path: string) => {
      if (typeof value !== 'object' || value === null) return;
      for (const [key, member] of Object.entries(value)) {
        const isSpeaker = member && (key === 'person' || key === 'person2');
        if (isSpeaker) check(member, `${path}.${key}`);
        else walk(member, `${path}.${key}`);
      }
    };
    walk(styles.dialogues, 'dialogues');
    for (const [name, { jsons }] of Object.entries(bundles)) {
      if (name !== locationBundleId && !name.startsWith(`${locationBundleId}_`)) continue;
      for (const [key, json] of Object.entries(jsons)) walk(json.getJson(), `${name}.${key}`);
    }
    if (!missing.size) return;
    const lines = [...missing].map(([speaker, { count, path }]) => `${speaker}: ${count}, ${path}`);
    throwAsync([`Missing dialogue animations (${locationId}):`, ...lines].join('\n'));
  }
}
