import { throwAsync } from '../../core/errors';
import { whenAllInitialized } from '../../core/initialized';
import { parseInterval } from '../../core/intervals';
import { type LocationMeta, toTime } from './LocationMeta';
import type { Meta } from './Meta';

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
}
