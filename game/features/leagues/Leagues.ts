import type { Next } from '../../core/ActionPlayer';
import { windowStep } from '../../scenes/focus/windowStep';
import { vandrel } from '../../vandrel';
import { LeaguesUpgradeWindow } from './LeaguesUpgradeWindow';
import { LeaguesWindow } from './LeaguesWindow';
import { getLeagueId, LEVELS_BORDERS } from './leaders';

declare module '../../core/config' {
  interface Availables {
    LEADER_BOARD: Availability;
  }
}

/** Ranks the player by how far they have come in the levels. */
export class Leagues {
  static readonly LEVELS_BORDERS = LEVELS_BORDERS;

  league = this.calcLeague();
  /** The league has changed during play, and the player has not been told yet. */
  wantsLeaguesUpgradeWindow = false;

  constructor() {
    vandrel.user.on('changePhysicalLevel', () => this.sendLeagueRating());
    vandrel.user.on('updateLeague', (quiet) => this.updateLeague(quiet));
  }

  isAvailable(): boolean {
    return vandrel.user.checkAvailable(vandrel.config.availables.LEADER_BOARD);
  }

  calcLeagueRating(): number {
    return vandrel.user.getVirtualLevel();
  }

  calcLeague(): number {
    const rating = this.calcLeagueRating();
    return LEVELS_BORDERS.findIndex((border) => border === false || rating <= border);
  }

  updateLeague(quiet?: boolean): void {
    const league = this.calcLeague();
    if (league === this.league) return;
    this.league = league;
    if (!quiet) this.wantsLeaguesUpgradeWindow = true;
  }

  sendLeagueRating(): void {
    this.updateLeague();
    if (vandrel.flags.nomulti) return;
    connector.multi.leagues.postRating(getLeagueId(this.league), this.calcLeagueRating());
  }

  onChangeLeague(done: Next): void {
    if (vandrel.flags.nomulti) {
      done();
      return;
    }
    this.wantsLeaguesUpgradeWindow = false;
    vandrel.focusManager.compound(done, [
      windowStep(() => new LeaguesUpgradeWindow()),
      windowStep(() => new LeaguesWindow({ fromTop: true })),
    ]);
  }
}
