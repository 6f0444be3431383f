import { ToolbarItem } from '../../hud/toolbar';
import { bringNear } from '../../scenes/windows/bringNear';
import { vandrel } from '../../vandrel';
import type { StickersBook } from './StickersBook';
import { isStartTutorialActive } from './StickersBookStartTutorial';
import { StickersBookWindow } from './windows/StickersBookWindow';

/** The album: marked while a new sticker has not been looked at. */
export class StickersBookToolbarItem extends ToolbarItem {
  constructor(private readonly book: StickersBook) {
    const type = ToolbarItem.STICKERS_BOOK;
    super(vandrel.config.features.includes('season_collections') ? { ...type, force: undefined } : type);
    this.enable();
    book.onChangeAttentionListener = () => this.onChangeState();
    this.onChangeState();
  }

  onChangeState(): void {
    if (this.book.hasAttention()) this.mark();
    else this.unmark();
  }

  override isVisible(): boolean {
    return this.book.isAvailable();
  }

  override listWindowBundles(): readonly string[] {
    return StickersBookWindow.prototype.listBundles();
  }

  /** The hand points at a new album, and the next tap opens it. */
  override bringWindowNear(): void {
    if (this.force && !vandrel.forces.isShown(this.force)) bringNear(this.listWindowBundles());
  }

  override onClick(): void {
    vandrel.focusManager.showWindow({ focus: 'StickersBook', stack: isStartTutorialActive() }, () => {
      vandrel.tutorial.trigger('stickers_book_toolbar_item_clicked');
      return new StickersBookWindow(this.book);
    });
  }
}
