/** Daily cup, leagues and the profile. */
import type { Next } from '../../core/ActionPlayer';

export interface CupsToCome {
  dailyCup?: { type: string; addAmount(stars: number): void; reload(force: boolean): void };
  leagues?: { wantsLeaguesUpgradeWindow?: boolean; onChangeLeague(done: Next): void };
  ProfileWindow?: { IsSelectionAvailable(): boolean };
}
