import type { Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { createTableView } from '../../hud/tables';
import { createOrnament } from '../../media/animations/skeletons';
import { type MissionDesign, MissionView, MissionWindow } from '../../missions';
import { column, row } from '../../scenes/windows/parts';
import { createScale9Sprite, Scale9Rect } from '../../ui/images';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { Button } from '../../ui/widgets/Button';
import { IMAGES } from '../../ui/widgets/buttonStyles';
import { vandrel } from '../../vandrel';
import { LightningRushRowView } from './LightningRushRowView';
import type { LightningRushWindow } from './LightningRushWindow';

const STYLE = defineStyles('LightningRushWindow', {
  /** Height of all five rows. */
  tableHeight: 659,
  /** Beside the storm. */
  rowWidth: 780,
  margin: 6,
  button: { width: 400, height: 110 },
});

function createGround(slot: Node): Node {
  const ground = createScale9Sprite(
    bundles.mission_window!.frames.mission_board_bg_png!,
    Scale9Rect.TwoPixelXY,
  );
  ground.setContentSize(slot.getContentSize());
  return ground;
}

/** The board of a race, with a storm in the room that its five rows leave. */
export abstract class LightningRushContent extends MissionView {
  static override getDesign(): MissionDesign {
    const fonts = { title: FONTS.LIGHTNING_RUSH_TITLE_TEXT, timer: FONTS.LIGHTNING_RUSH_TIMER_TEXT };
    return { ...MissionWindow.View.getDesign(), fonts };
  }

  declare readonly window: LightningRushWindow;

  protected abstract arrange(slot: Node): Node;

  override createTable(): void {
    const hasGround = this.backgroundSpine.hasSlot('slot_board_bg');
    if (hasGround) this.fill('slot_board_bg', createGround);
    this.fill(hasGround ? 'slot_board_bg' : 'slot_table', (slot) => this.arrange(slot));
  }

  protected createRows(width: number): Node | undefined {
    const { controller } = this.window;
    const table = controller.getTable();
    const dataIcon = bundles.tablerow_icons!.frames.lighting_rush_tablerow_icon;
    this.tableView =
      table &&
      createTableView(table, {
        id: controller.getType(),
        height: STYLE.tableHeight,
        rowConstructor: LightningRushRowView,
        rowOptions: { width, dataIcon, mission: controller.getMission() },
      });
    return this.tableView;
  }

  protected override getTimeLeft(): number | undefined {
    return this.window.controller.getTimeLeft() || undefined;
  }

  protected override showRules(): void {
    vandrel.tutorial.trigger('infoClicked');
    super.showRules();
  }

  override createButton(): Button | undefined {
    const { window } = this;
    if (!window.controller.isPrizeState()) return undefined;
    const text = window.controller.getPrize() ? Messages.get('Claim') : Messages.get('Close');
    return new Button({ ...STYLE.button, text, type: IMAGES.button_blue, onClicked: () => window.close() });
  }
}

export class LightningRushVerticalContent extends LightningRushContent {
  protected arrange({ width }: Node): Node {
    const storm = createOrnament(bundles.lighting_rush!.jsons.storm_wide_json);
    return column([storm, this.createRows(width)], { margin: STYLE.margin });
  }
}

export class LightningRushHorizontalContent extends LightningRushContent {
  protected arrange({ height }: Node): Node {
    const storm = createOrnament(bundles.lighting_rush!.jsons.storm_tall_json);
    const rows = this.createRows(STYLE.rowWidth);
    rows?.setScale(height / rows.height);
    return row([storm, rows], { margin: STYLE.margin });
  }
}
