import { color } from '#engine';
import { UI } from '#game';
import { Box } from './panelParts';

const NORMAL = { tint: color(0, 70, 145), lineHeight: 1 };
const HOVERED = { tint: color(0, 105, 195), lineHeight: 2 };

/** Makes the name of a picture a link to its file in the project. */
export class FileLink {
  /** For whoever holds the label: a label draws no children. */
  readonly line = new Box(0, 0);

  constructor(
    readonly label: UI.LabelTTF,
    path: string,
  ) {
    this.line.setAnchorPoint(0, 0);
    label.name = 'fileLink';
    this.show(NORMAL);
    UI.onClick(label, () => openFile(path), {
      interactiveScale: false,
      onMouseOver: () => this.show(HOVERED),
      onMouseOut: () => this.show(NORMAL),
    });
  }

  fitWidth(width: number): void {
    this.line.resize(width, this.line.height);
  }

  private show({ tint, lineHeight }: typeof NORMAL): void {
    this.label.setFontFillColor(tint);
    this.line.fill.setColor(tint);
    this.line.resize(this.line.width, lineHeight);
  }
}

/** In the developer's browser, where the local game server shows it. The phone would only tell of the address. */
function openFile(path: string): void {
  const link = document.createElement('a');
  link.href = path;
  link.target = '_blank';
  link.click();
}
