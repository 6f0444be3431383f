import type { FrameHandle } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { EventEmitter } from '../../core/EventEmitter';
import type { TableRow, TableSourceEvents } from '../../hud/tables';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { vandrel } from '../../vandrel';
import type { Competition } from './Competition';

/** Stands for a prize that several places share. */
const COMMON_PRIZE = 'prize_5';

/** The rows of a race's table. */
export class CompetitionDataSource extends EventEmitter<TableSourceEvents> {
  constructor(private readonly competition: Competition) {
    super();
    competition.onChangeResultsListeners.dataSource = () => this.onChangeResults();
  }

  getData(): TableRow[] {
    const { competition } = this;
    return competition.getResults().map(({ id, amount, player, place }) => {
      const prizeRewards = competition.options.getPrizeByPlace?.(place - 1);
      const prizeIcon = prizeRewards && this.findPrizeIcon(place, prizeRewards);
      // Read when the row is drawn: a table is made at the start, before the texts are there, and keeps
      // its rows over a change of the language or the profile.
      const getProfile = () => (player ? vandrel.user.getPlayerInfo() : competition.getPlayerById(id));
      const data = {
        player,
        place,
        prizeIcon,
        prizeRewards,
        get name() {
          return getProfile()?.name;
        },
        get avatar() {
          return getProfile()?.avatar;
        },
      };
      return { id, weight: -place, score: amount, pinned: player, data };
    });
  }

  onChangeResults(): void {
    this.trigger('updateAll');
  }

  destructor(): void {
    delete this.competition.onChangeResultsListeners.dataSource;
  }

  private findPrizeIcon(place: number, prize: RewardRecord): FrameHandle | undefined {
    const { prizeIconsBundle = 'table', getPrizeByPlace } = this.competition.options;
    const { frames } = bundles[prizeIconsBundle] ?? bundles.table!;
    const own = `prize_${place}`;
    const isShared = JSON.stringify(prize) === JSON.stringify(getPrizeByPlace?.(place));
    return frames[!isShared && Object.keys(frames).includes(own) ? own : COMMON_PRIZE];
  }
}
