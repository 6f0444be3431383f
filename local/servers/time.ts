import { Action } from '../controls';
import { WEEKDAYS } from '../Setup';
import { HOUR_MS } from './Clock';
import type { MakersServers } from './MakersServers';
import type { Service } from './Service';

export function time({ clock }: MakersServers) {
  return {
    title: 'Clock',
    controls: {
      forward: new Action('Go forward', { hours: 'number' }, ({ hours }) => clock.forward(hours * HOUR_MS)),
      forwardTo: new Action('Go to the next', { weekday: WEEKDAYS }, ({ weekday }) =>
        clock.forwardTo(weekday),
      ),
    },
  } satisfies Service;
}
