import { bundles } from '../../bundles/catalogue';
import type { VirtualJson } from '../../bundles/VirtualJson';
import type { RowOptions, TableRow } from '../../hud/tables';
import type { RowViewClass } from '../../hud/tables/TableRow';
import { instantiate } from '../../scenes/prefabs/build';

/** A table makes its rows with `new`, which gives what the function returns: here a prefab. */
function createRowClass(getPrefab: () => VirtualJson): RowViewClass {
  function PrefabRow(row: TableRow, options: RowOptions) {
    return instantiate(getPrefab(), { args: [row, options] });
  }
  return PrefabRow as unknown as RowViewClass;
}

export const KingsCupTableRowView = createRowClass(
  () => bundles.kingscup_window!.jsons.kingscup_table_row_prefab_json!,
);

export const KingsCupVerticalTableRowView = createRowClass(
  () => bundles.kingscup_window!.jsons.kingscup_vertical_tablerow_prefab_json!,
);
