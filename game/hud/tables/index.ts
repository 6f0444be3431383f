export { type Participant, readParticipants, readProfile } from './participants';
export { type RowDesign, type RowOptions, type RowPictures, RowView } from './RowView';
export { ScrollTable } from './ScrollTable';
export { DefaultTableStyles, TableHandler, type TableOptions, type TableStyles } from './TableHandler';
export type { RowData, RowId, TableRow, TableSource, TableSourceEvents } from './TableRow';
export { createTableView } from './tablePrimitive';
