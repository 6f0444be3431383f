/** Daily cup, leagues and the profile. */
import type { Node } from '#engine';
import type { Next } from '../../core/ActionPlayer';

export interface CupsToCome {
  dailyCup?: { type: string; addAmount(stars: number): void; reload(force: boolean): void };
  leagues?: { wantsLeaguesUpgradeWindow?: boolean; onChangeLeague(done: Next): void };
  ProfileWindow?: { new (): Node; IsSelectionAvailable(): boolean };
}
