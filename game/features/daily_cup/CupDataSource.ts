import { bundles } from '../../bundles/catalogue';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { runCleaners } from '../../core/cleaners';
import { EventEmitter } from '../../core/EventEmitter';
import type { TableRow, TableSourceEvents } from '../../hud/tables';
import { vandrel } from '../../vandrel';
import type { Cup } from './Cup';

/** The table has a present for each of the first places. The last one stands for the rest. */
const PRIZE_ICONS = 5;

/** A cup's standings as rows. The player's own is always there, with the points that the server lacks. */
export class CupDataSource extends EventEmitter<TableSourceEvents> {
  constructor(private readonly cup: Cup) {
    super();
    cup.onUpdateResults = () => this.trigger('updateAll', true);
    vandrel.user.on('userInfoChanged', cup.onUpdateResults, this);
  }

  getData(): TableRow[] {
    const { participants, participantId, score } = this.cup;
    const listed = participants.find(({ id }) => id === participantId);
    const { name, avatar } = this.cup.getParticipantInfo();
    const own = { id: participantId, score, name: name || listed?.name, avatar: avatar || listed?.avatar };
    const all = listed ? participants.map((one) => (one === listed ? own : one)) : [...participants, own];
    return all
      .sort((one, other) => other.score - one.score)
      .map((entry, index) => {
        const place = index + 1;
        const player = entry === own;
        // Without points the player would win nothing.
        const isInRace = !player || this.cup.calcPlace() !== undefined;
        const prizeRewards = isInRace ? this.cup.listRewards()[index] : undefined;
        const prizeIcon = prizeRewards && bundles.table?.frames[`prize_${Math.min(place, PRIZE_ICONS)}`];
        const data = { name: entry.name, avatar: entry.avatar, place, player, prizeIcon, prizeRewards };
        return { id: entry.id, score: entry.score, pinned: player, weight: -place, data };
      });
  }

  destructor(): void {
    runCleaners(this);
    this.cup.onUpdateResults = EMPTY_FUNCTION;
  }
}
