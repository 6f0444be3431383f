import type { Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { column } from '../../scenes/windows/parts';
import { TurningWindow } from '../../scenes/windows/TurningWindow';
import { forMode } from '../../ui/layout/forMode';
import { DIR_VERTICAL, SCROLLS } from '../../ui/scroll/directions';
import { ScrollView } from '../../ui/scroll/ScrollView';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';

const STYLE = defineStyles('PrivacyWindow', {
  width: [640, 1150, 1500],
  height: [1000, 900, 800],
  text: { padding: 50 },
  scroll: { padding: { y: 50 }, bar: { cornerPadding: 40, sidePadding: 40 } },
  contentPadding: { y: 20 },
});

/** A label is one picture, and pictures have a greatest size. */
const CHUNK_LENGTH = 1000;

/** A legal text to scroll through. */
export class PrivacyWindow extends TurningWindow<[title: string, text: string]> {
  /** Each ends with a line. */
  static splitTextIntoChunks(text: string): string[] {
    const chunks: string[] = [];
    let chunk = '';
    for (const line of text.split('\n')) {
      chunk += line;
      if (chunk.length < CHUNK_LENGTH) chunk += '\n';
      else {
        chunks.push(chunk);
        chunk = '';
      }
    }
    return chunk ? [...chunks, chunk] : chunks;
  }

  override onWindowLoaded(): void {
    super.onWindowLoaded({
      title: this._windowArgs[0],
      name: 'privacywindow',
      content: this.createContent(),
      foreground: bundles.windows!.frames.window_foreground_png,
      noPadding: true,
      contentPadding: STYLE.contentPadding,
    });
  }

  protected createContent(): Node {
    const width = forMode(STYLE.width);
    const texts = PrivacyWindow.splitTextIntoChunks(this._windowArgs[1]).map((chunk) => {
      const text = generateOnlyText(chunk, FONTS.WINDOW_SMALL_TEXT);
      text.setDimensions(width - 2 * STYLE.text.padding, 0);
      return text;
    });
    const scroll = new ScrollView(column(texts, { padding: STYLE.scroll.padding }), {
      direction: DIR_VERTICAL,
    });
    scroll.setContentSize(width, forMode(STYLE.height));
    scroll.setBarPadding(STYLE.scroll.bar);
    scroll.scrollTo(SCROLLS.UPPER_LEFT);
    return scroll;
  }
}
