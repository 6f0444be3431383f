import { type Node, view } from '#engine';
import { getGameContainer } from '../../media/gameContainer';
import { vandrel } from '../../vandrel';

/** A phone's keyboard has slid in or out by then. */
const SLIDE_MS = 400;
/** In page pixels. A page that has moved by `already` was scrolled by the browser itself. */
const SCROLL = { least: 35, most: 320, already: 40 };

/** Makes room for a phone's keyboard: the scene keeps its layout, and the page scrolls the box into view. */
export class EditBoxKeyboard {
  private isHolding = false;
  private wasRotated = false;
  private ending?: ReturnType<typeof setTimeout>;
  private scrolling?: ReturnType<typeof setTimeout>;

  constructor(private readonly box: Node) {}

  begin(): void {
    clearTimeout(this.ending);
    window.addEventListener('orientationchange', this.scrollIntoView);
    this.isHolding = true;
    vandrel.resolution.followsFrame = false;
  }

  /** The keyboard does not turn with a game that is shown turned. */
  onFocus(): void {
    clearTimeout(this.ending);
    this.wasRotated = vandrel.resolution.isRotated;
    if (this.wasRotated) {
      getGameContainer().classList.remove('rotate-container');
      window.scrollTo(SCROLL.least, SCROLL.least);
    }
    this.scrollIntoView();
  }

  endSoon(): void {
    clearTimeout(this.ending);
    this.ending = setTimeout(() => this.end(), SLIDE_MS);
  }

  end(): void {
    const { resolution } = vandrel;
    clearTimeout(this.ending);
    clearTimeout(this.scrolling);
    window.removeEventListener('orientationchange', this.scrollIntoView);
    window.scrollTo(0, 0);
    if (this.wasRotated) getGameContainer().classList.toggle('rotate-container', resolution.isRotated);
    this.wasRotated = false;
    if (!this.isHolding) return;
    this.isHolding = false;
    resolution.followsFrame = true;
    resolution.checkResize();
  }

  private readonly scrollIntoView = (): void => {
    const { y } = this.box.convertToWorldSpace();
    const { width, height } = view.getVisibleRect();
    const covered = height * (width > height ? 0.7 : 0.5);
    clearTimeout(this.scrolling);
    this.scrolling = setTimeout(() => {
      if (window.scrollY >= SCROLL.already || y >= covered) return;
      const way = Math.min(SCROLL.most, Math.max(SCROLL.least, covered - y - window.scrollY));
      window.scrollTo(way, way);
    }, SLIDE_MS);
  };
}
