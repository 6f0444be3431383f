import { type App, pass } from '../../../testing/startGame';

export const MINUTE = 60_000;
export const DAY = 86_400_000;

/** The events that the server has got, from the connector and from the game, in the order of their arrival. */
export function listArrived(app: App, pattern: RegExp) {
  return app.servers.services.metrics.listEvents().filter(({ name }) => pattern.test(name));
}

export function nameArrived(app: App, pattern: RegExp): string[] {
  return listArrived(app, pattern).map(({ name }) => name);
}

/** What the game has logged in this run. */
export function listLogged(app: App, pattern: RegExp) {
  return app.events.filter(([name]) => pattern.test(name));
}

/** With a touch every ten seconds. */
export function playFor(ms: number): void {
  for (let left = ms; left > 0; left -= 10_000) {
    connector.notifyActive();
    pass(Math.min(left, 10_000));
  }
}
