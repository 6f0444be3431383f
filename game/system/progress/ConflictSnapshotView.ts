import { Node, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { Reward } from '../../player/rewards/Reward';
import { column, row } from '../../scenes/windows/parts';
import { formatTimePeriod } from '../../shop/products/formatTimePeriod';
import { createScale9Sprite } from '../../ui/images';
import { fitToBox, HORIZONTAL } from '../../ui/layout/fitting';
import { COLORS } from '../../ui/styles/colors';
import { DECORATORS } from '../../ui/styles/decorators';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { createBalancedText } from '../../ui/text/paragraphs';
import { generateOnlyText, generateTTFText } from '../../ui/text/texts';
import { Layout } from '../../ui/widgets/Layout';
import type { Compared, ConflictHeader } from './conflictHeader';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    SNAPSHOT_LEVEL: FontStyle;
    SNAPSHOT_LEVEL_BETTER: FontStyle;
    SNAPSHOT_ITEMS: FontStyle;
    SNAPSHOT_ITEMS_BETTER: FontStyle;
    SNAPSHOT_STATUS: FontStyle;
  }
}

const ON_PLATE = { size: 45, stroke: DECORATORS.LIGHT_TEXT_STROKE, shadow: DECORATORS.LIGHT_TEXT_SHADOW };

addEntries(FONTS, {
  SNAPSHOT_LEVEL: { ...ON_PLATE, color: COLORS.WHITE },
  SNAPSHOT_LEVEL_BETTER: { ...ON_PLATE, name: 'nostroke', color: COLORS.LIFE_GREEN },
  SNAPSHOT_ITEMS: { name: 'nostroke', size: 50, color: COLORS.DARK_TEXT_COLOR },
  SNAPSHOT_ITEMS_BETTER: { name: 'nostroke', size: 50, color: COLORS.GREEN },
  SNAPSHOT_STATUS: { size: 40, color: COLORS.COLOR_WINDOW_TEXT },
});

const STYLE = defineStyles('ConflictSnapshotView', {
  panel: { width: 390, height: 390 },
  padding: { x: 20, top: 5, bottom: 124 },
  icon: { top: 30 },
  level: { dx: 8, top: 140, margin: 10, text: { dx: -15, dy: 10, padding: 45 } },
  items: { y: 82, height: 140, margin: 5 },
  /** Two lines, where one would be too small to read. */
  status: { dy: 6, height: 104, padding: 20 },
});

const ONE_MINUTE_MS = 60000;
const ITEMS = ['exp', 'wands', 'hard', 'soft'] as const;

export interface SnapshotViewOptions {
  local?: boolean;
  remote?: boolean;
  /** Shown in green. */
  betters?: readonly Compared[];
  badge?: boolean;
}

/** One copy of the progress as a card: where it is kept, its level, and what the player owns in it. */
export class ConflictSnapshotView extends Node {
  private status?: Node;

  constructor(
    private readonly header: ConflictHeader,
    private readonly options: SnapshotViewOptions,
  ) {
    super();
    const { panel, padding, status } = STYLE;
    const { frames } = bundles.conflict_window!;
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(panel.width + 2 * padding.x, panel.height + padding.top + padding.bottom);
    const background = createScale9Sprite(frames.tile_bg!);
    background.setContentSize(this.width, this.height);
    put(background, this, this.height / 2);
    put(this.createPanel(), this, padding.bottom + panel.height / 2);
    if (options.badge)
      put(new Sprite(frames.badge), this, this.height - padding.x, this.width / 2 - padding.x);

    const text = this.describeStatus();
    if (!text) return;
    const line = createBalancedText(
      text,
      FONTS.SNAPSHOT_STATUS,
      panel.width - 2 * status.padding,
      status.height,
    );
    put(line, this, padding.bottom / 2 + status.dy);
    this.status = line;
  }

  /** Makes the card pale, and leaves what is written under it to be read. */
  fade(opacity: number): void {
    for (const part of this.children) {
      if (part === this.status) continue;
      part.setCascadeOpacityEnabledRecursively();
      part.setOpacity(opacity);
    }
  }

  private createPanel(): Node {
    const { frames } = bundles.conflict_window!;
    const panel = createScale9Sprite(frames.save_bg!);
    panel.setContentSize(STYLE.panel.width, STYLE.panel.height);
    const icon = new Sprite(this.options.remote ? frames.server : frames.local);
    put(icon, panel, panel.height - STYLE.icon.top - icon.height / 2);
    const plate = this.createLevel();
    put(plate, panel, panel.height - STYLE.level.top - plate.height / 2, STYLE.level.dx);
    const items = this.createItems();
    fitToBox(items, { width: panel.width - 2 * STYLE.padding.x, height: STYLE.items.height });
    put(items, panel, STYLE.items.y);
    return panel;
  }

  private createLevel(): Node {
    const { margin, text } = STYLE.level;
    const plate = new Sprite(bundles.conflict_window!.frames.level_bg);
    const font = this.isBetter('level') ? FONTS.SNAPSHOT_LEVEL_BETTER : FONTS.SNAPSHOT_LEVEL;
    const words = new Layout(
      [
        generateOnlyText(Messages.get('ConflictWindow.level'), FONTS.SNAPSHOT_LEVEL),
        generateOnlyText(this.header.level, font),
      ],
      { direction: HORIZONTAL, margin },
    );
    fitToBox(words, { width: plate.width - 2 * text.padding });
    put(words, plate, plate.height / 2 + text.dy, text.dx);
    return plate;
  }

  /** Icons stand under icons, and amounts under amounts. */
  private createItems(): Node {
    const { margin } = STYLE.items;
    const items = ITEMS.flatMap((type) => {
      const value = this.header[type];
      if (value === undefined) return [];
      const font = this.isBetter(type) ? FONTS.SNAPSHOT_ITEMS_BETTER : FONTS.SNAPSHOT_ITEMS;
      return [{ icon: new Reward(type, value).getSmallIcon(), amount: generateTTFText(value, font) }];
    });
    const iconWidth = Math.max(...items.map(({ icon }) => icon.width));
    const amountWidth = Math.max(...items.map(({ amount }) => amount.width));
    const rows = items.map(({ icon, amount }) => {
      const padded = new Layout([icon], { padding: { x: (iconWidth - icon.width) / 2 } });
      const padding = { right: amountWidth - amount.width };
      return row([padded, amount], { margin, padding });
    });
    return column(rows, { margin });
  }

  private describeStatus(): string | undefined {
    if (!this.options.remote) return Messages.get('ConflictWindow.local');
    const { visited } = this.header;
    if (!visited) return undefined;
    // The other device's clock may be ahead of this one, and nobody says "0 minutes ago".
    const { title, toReplace } = formatTimePeriod(Math.max(ONE_MINUTE_MS, Date.now() - visited));
    return Messages.get('ConflictWindow.server', { time: Messages.get(title!, toReplace) });
  }

  private isBetter(name: Compared): boolean {
    return Boolean(this.options.betters?.includes(name));
  }
}

/** By its middle, `dx` beside the middle of the parent. */
function put(node: Node, parent: Node, y: number, dx = 0): void {
  node.setAnchorPoint(0.5, 0.5);
  node.setPosition(parent.width / 2 + dx, y);
  parent.addChild(node);
}
