import type { Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { readAs, shape } from '../../core/shapes';
import {
  createTableView,
  type RowData,
  readParticipants,
  ScrollTable,
  type TableRow,
} from '../../hud/tables';
import { NARROW_FRAME } from '../../scenes/windows/parts';
import { TurningWindow } from '../../scenes/windows/TurningWindow';
import type { LoadTask } from '../../scenes/windows/WindowComponent';
import { forMode } from '../../ui/layout/forMode';
import { SCROLLS } from '../../ui/scroll/directions';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import { Cup } from './Cup';
import { DailyCupLeadersRow, type Medals } from './DailyCupLeadersRow';

const STYLE = defineStyles('DailyCupLeadersWindow', {
  table: [
    { width: 870, height: 1420 },
    { width: 1000, height: 732 },
    { width: 1130, height: 732 },
  ],
});

const MEDALS = shape.record({
  firstPlace: shape.count(0),
  secondPlace: shape.count(0),
  thirdPlace: shape.count(0),
});
const REPLY = shape.record({ leaders: shape.unknown(), playerResult: shape.optional(MEDALS) });
const UNKNOWN: Medals = { firstPlace: '-', secondPlace: '-', thirdPlace: '-' };

/** A player who is not among the leaders stands under them, without a place. */
export function listLeaderRows(reply: unknown): TableRow<RowData & Medals>[] {
  const { leaders, playerResult = UNKNOWN } = readAs(REPLY, reply);
  const ownId = connector.platform.getUserID() ?? '';
  const entries: (RowData & Medals & { id: string })[] = readParticipants(leaders, (one) =>
    readAs(MEDALS, one),
  );
  if (!entries.some(({ id }) => id === ownId)) {
    const { name, avatar } = vandrel.user.getPlayerInfo();
    entries.push({ id: ownId, name, avatar, notInTop: true, ...playerResult });
  }
  return entries.map(({ id, ...data }, index) => ({
    id,
    weight: -index,
    data: { ...data, place: index + 1, player: id === ownId },
  }));
}

/** Who has won the most cups. */
export class DailyCupLeadersWindow extends TurningWindow {
  override listBundles(): string[] {
    return ['daily_cup', 'table'];
  }

  override getLoadingTasks(): LoadTask[] {
    if (Cup.DailyCupLeadersCache) return [];
    const loadLeaders: LoadTask = (done) =>
      connector.multi.cups.getTop(vandrel.dailyCup!.name, connector.platform.getUserID() ?? '', (reply) => {
        Cup.DailyCupLeadersCache = reply;
        done();
      });
    return [loadLeaders];
  }

  override onWindowLoaded(): void {
    if (!Cup.DailyCupLeadersCache) vandrel.notification.create(Messages.get('LeadersLoadFailed'));
    super.onWindowLoaded({
      name: 'dailycupleaderswindow',
      title: Messages.get('DailyCupLeadersWindow.Title'),
      content: this.createContent(),
      styles: NARROW_FRAME,
    });
  }

  protected createContent(): Node {
    const { width, height } = forMode(STYLE.table);
    const rows = listLeaderRows(Cup.DailyCupLeadersCache);
    return createTableView(new ScrollTable({ getData: () => rows }, { parentView: this }), {
      id: 'dailyCupLeadersWindow',
      bg: bundles.daily_cup!.frames.table_bg_png,
      height,
      innerPadding: 16,
      scroll: SCROLLS.UPPER_LEFT,
      rowConstructor: DailyCupLeadersRow,
      rowOptions: { width, prizes: false, badges: false },
    });
  }
}
