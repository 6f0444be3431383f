/*
 * Puts a row of the cup's table into a prefab node. A property source picks the pictures by
 * whether the row is the player's own, and the controller then builds the row view from them, adds
 * it to the node and keeps the node as large as the view. The upright variant only swaps the
 * pictures.
 */
import {
  ComponentMap,
  PrefabBuilder,
  type RowDesign,
  type RowOptions,
  type RowPictures,
  RowView,
  ScriptComponent,
  type TableRow,
  vandrel,
} from '#game';

/**
 * Not exported, since the plugin registers every export of this module as a component.
 */
class RowPart extends ScriptComponent<{ args: unknown }> {
  readonly args = PrefabBuilder.resolveProperty<[TableRow, RowOptions]>(this.options.args, this.context);
  /**
   * Settled once from the first data; a later updateRow doesn't change it.
   */
  readonly isPlayer = Boolean(this.args[0].data.player);
}

export class KingsCupTableRowViewPropertySource extends RowPart {
  getPictures(): RowPictures {
    const { frames } = vandrel.bundles.kingscup_table!;
    const plate = this.isPlayer ? frames.amount_bg_you_png! : frames.amount_bg_png!;
    return {
      ground: this.isPlayer ? frames.row_you_png! : frames.row_player_png!,
      rim: this.isPlayer ? frames.row_you_frame_png : undefined,
      score: plate,
      place: plate,
      placeFont: vandrel.styles.FONTS.ROW_SCORE_TEXT,
      badges: frames,
    };
  }
}

export class KingsCupVerticalTableRowViewPropertySource extends KingsCupTableRowViewPropertySource {
  /**
   * Takes only score plate and badges from the parent, so upright rows have no rim and no place
   * font of their own.
   */
  override getPictures(): RowPictures {
    const { frames } = vandrel.bundles.kingscup_table!;
    const { score, badges } = super.getPictures();
    return {
      ground: this.isPlayer ? frames.row_you_bg_vertical_png! : frames.row_player_bg_vertical_png!,
      place: this.isPlayer ? frames.substrate_you_png : frames.substrate_player_png,
      score,
      badges,
    };
  }
}

/** Both a present and a score leave little room for a name on an upright screen. */
class CupRow extends RowView {
  /**
   * Copies each level it changes instead of writing to it, so the design that other races use
   * stays as it is.
   */
  static override getDesign(): RowDesign {
    const { style, fonts } = RowView.getDesign();
    const { content, place, prize } = style;
    return {
      fonts,
      style: {
        ...style,
        paddingX: 22,
        content: { ...content, verticalMargin: 8 },
        place: { ...place, withBadge: { width: 70 } },
        prize: { ...prize, verticalWidth: 90 },
      },
    };
  }
}

/** Fills its node with the row of all races, in the pictures that the prefab has chosen. */
export class KingsCupTableRowViewController extends RowPart {
  declare private view: RowView;

  override onAttach(): void {
    const { node } = this;
    const [row, options] = this.args;
    // The source has to be on the node before this controller attaches.
    const pictures = ComponentMap.get(node, KingsCupTableRowViewPropertySource)!.getPictures();
    const scoreTooltip = options.scoreTooltip ?? 'KingsCupWindow.tooltip.amount';
    this.view = new CupRow(row, { ...options, scoreTooltip, pictures });
    node.addChild(this.view);
    // Gives the node itself an updateRow, so its holder needn't know the view inside.
    Object.assign(node, { updateRow: (changed: TableRow) => this.view.updateRow(changed) });
    this.onResize();
  }

  override onResize(): void {
    const { node, view } = this;
    // The size comes first because the position is half of it: a view of 800 by 100 goes to 400,
    // 50.
    node.setContentSize(view.getContentSize());
    view.setPosition(node.width / 2, node.height / 2);
  }
}
