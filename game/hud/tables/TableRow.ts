import type { Action, FrameHandle, Node, Point } from '#engine';
import type { Subscription } from '../../core/EventEmitter';
import type { AvatarImage } from '../../ui/widgets/Avatar';
import type { TooltipOptions } from '../../ui/widgets/Tooltip';

export type RowId = string | number;

/** What `RowView` shows. Other row views may want more. */
export interface RowData {
  /** The row of the one who plays. */
  player?: boolean;
  place?: number;
  name?: string;
  avatar?: AvatarImage | null;
  /** A dash stands for the place. */
  notInTop?: boolean;
  prizeIcon?: FrameHandle;
  prizeRewards?: TooltipOptions['rewards'];
}

export interface TableRow<Data extends RowData = RowData> {
  id: RowId;
  /** The heavier row stands higher: usually minus the place. */
  weight: number;
  score?: number;
  /** Held at the lower edge while its place lies below it. */
  pinned?: boolean;
  data: Data;
  ViewCtor?: RowViewClass;
  animations?: Partial<RowAnimations>;
  /** Set by the table on its own copy, while the row's view leaves. */
  removed?: boolean;
}

export interface RowNode extends Node {
  updateRow?(row: TableRow): void;
}

export type RowViewClass = new (row: never, options: never) => RowNode;

export interface RowAnimations {
  addRowAnimation(this: Node): Action;
  removeRowAnimation(this: Node): Action;
  moveRowAnimation(this: Node, position: Point): Action;
}

export interface TableSourceEvents {
  add: [row: TableRow];
  remove: [id: RowId, immediate?: boolean];
  /** The same rows have new data. */
  reorder: [];
  /** Without `force` a table that nobody sees stays as it is, and plays the changes when it opens. */
  updateAll: [force?: boolean];
}

/** Usually an `EventEmitter<TableSourceEvents>`. One that never changes needs only `getData`. */
export interface TableSource {
  /** In any order. */
  getData(): readonly TableRow[];
  on?<Name extends keyof TableSourceEvents>(
    event: Name,
    listener: (...args: TableSourceEvents[Name]) => void,
    owner?: object,
  ): Subscription | undefined;
  destructor?(): void;
}
