import { ActionInterval, type Node } from '#engine';

/** What the typing needs of a label; texts are set as they are, without fitting. */
export interface TypedLabel extends Node {
  /** Keeps the last word from being counted as one that stands alone while the text is not whole. */
  _doNotAttachLastLine: boolean;
  setPlainString(text: string): void;
}

/** The text with a line break wherever wrapping puts one, so that no word jumps while its letters appear. */
export function freezeLines(label: TypedLabel, text: string): string {
  const characters = text.split('');
  label.setPlainString('');
  let height = label.height;
  let previous = 0;
  for (let position = 0; position <= text.length; position++) {
    const isEnd = position === text.length;
    if (!isEnd && text[position] !== ' ' && text[position] !== '\n') continue;
    label._doNotAttachLastLine = !isEnd;
    label.setPlainString(characters.slice(0, position).join(''));
    if (label.height !== height) {
      if (previous) characters[previous] = '\n';
      height = label.height;
    }
    previous = position;
  }
  return characters.join('');
}

/** Shows one more letter each `speed` seconds. */
export class TypeText extends ActionInterval {
  private shown = -1;

  constructor(
    private readonly text: string,
    private readonly startFrom: number,
    private readonly speed: number,
  ) {
    super(Math.max(0, text.length - startFrom - 1) * speed);
  }

  override update(progress: number): void {
    const letters =
      progress === 1 ? this.text.length : Math.floor((progress * this._duration) / this.speed) + 1;
    const shown = Math.min(this.text.length, progress === 1 ? letters : this.startFrom + letters);
    if (shown === this.shown) return;
    this.shown = shown;
    (this.target as TypedLabel).setPlainString(this.text.slice(0, shown));
  }
}
