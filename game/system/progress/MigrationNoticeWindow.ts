import { type Node, Sprite, TEXT_ALIGNMENT_LEFT } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { column, row } from '../../scenes/windows/parts';
import { TurningWindow } from '../../scenes/windows/TurningWindow';
import { forMode } from '../../ui/layout/forMode';
import { COLORS } from '../../ui/styles/colors';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import { balanceLines } from '../../ui/widgets/fitText';
import { vandrel } from '../../vandrel';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    MIGRATION_NOTICE_WINDOW_TEXT: FontStyle;
  }
}

addEntries(FONTS, {
  MIGRATION_NOTICE_WINDOW_TEXT: { size: 40, name: 'nostroke', color: COLORS.COLOR_WINDOW_TEXT },
});

const STYLE = defineStyles('MigrationNoticeWindow', {
  margin: 35,
  text: { margin: 20, width: [600, 900, 900] },
  button: { width: 300, height: 100 },
});

/** Tells that a migration has moved the player's progress to a single location. */
export class MigrationNoticeWindow extends TurningWindow<[]> {
  override listBundles(): string[] {
    return ['migration_notice_window'];
  }

  override onWindowLoaded(): void {
    super.onWindowLoaded({
      name: 'migrationnoticewindow',
      title: Messages.get('MigrationNoticeWindow.title'),
      content: this.getContent(),
      button: { text: Messages.get('MigrationNoticeWindow.play'), ...STYLE.button },
    });
  }

  protected createContent(): Node {
    return this.getContent();
  }

  getContent(): Node {
    const picture = new Sprite(bundles.migration_notice_window!.frames.renovation_window_png);
    return column([picture, this.getText()], { margin: STYLE.margin });
  }

  getText(): Node {
    const items = [0, 1, 2].map((index) => this.getTextItem(index));
    return column(items, { margin: STYLE.text.margin });
  }

  getTextItem(index: number): Node {
    const mark = new Sprite(bundles.migration_notice_window!.frames.check_mark_png);
    const text = generateOnlyText(
      Messages.get(`MigrationNoticeWindow.text.item${index}`),
      FONTS.MIGRATION_NOTICE_WINDOW_TEXT,
    );
    text.setHorizontalAlignment(TEXT_ALIGNMENT_LEFT);
    text.setDimensions(forMode(STYLE.text.width), 0);
    balanceLines(text);
    for (const node of [mark, text]) node.setAnchorPoint(0.5, 1);
    const item = row([mark, text], { margin: STYLE.text.margin });
    item.setAnchorPoint(0, 0.5);
    return item;
  }
}

registerPlacement('useSingleLocationMigrationNotice', {
  type: TRIGGERS.FREE_FOCUS,
  priority: 1000,
  filter: () => vandrel.dataVersion.useSingleLocationMigrationNotice,
  action: () =>
    vandrel.focusManager.showWindow({ focus: 'pelmoraMigrationNotice' }, () => {
      vandrel.dataVersion.useSingleLocationMigrationNotice = false;
      return new MigrationNoticeWindow();
    }),
});
