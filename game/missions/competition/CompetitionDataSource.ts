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
    return competition.getResults().map(({ id, amount, player, name, place, avatar }) => {
      const prizeRewards = competition.options.getPrizeByPlace?.(place - 1);
      const prizeIcon = prizeRewards && this.findPrizeIcon(place, prizeRewards);
      // The stored "You" is in the language in which the race began.
      const shownName = player ? vandrel.user.getPlayerInfo().name : name;
      const data = { player, name: shownName, place, prizeIcon, prizeRewards, avatar };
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
