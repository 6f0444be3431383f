import { getGameContainer } from '../../media/gameContainer';
import { vandrel } from '../../vandrel';
import type { TextElement } from './editBoxElement';

/** A phone's keyboard has slid in or out by then. */
const SLIDE_MS = 400;
/** What a keyboard covers of a frame that does not tell of it. */
const USUAL_SHARE = { wide: 0.7, upright: 0.5 };
const MARGIN = 8;

/** Makes room for a phone's keyboard: the scene keeps its layout, and moves up until the box is in view. */
export class EditBoxKeyboard {
  private isHolding = false;
  /** Of the page when the typing began. */
  private width = 0;
  private wasCovered = false;
  private wasRotated = false;
  private ending?: ReturnType<typeof setTimeout>;
  private moving?: ReturnType<typeof setTimeout>;

  constructor(private readonly box: { readonly _edTxt?: TextElement }) {}

  begin(): void {
    clearTimeout(this.ending);
    if (this.isHolding) return;
    this.isHolding = true;
    this.width = window.innerWidth;
    this.wasCovered = false;
    window.addEventListener('resize', this.moveIntoView);
    vandrel.resolution.followsFrame = false;
  }

  /** The keyboard does not turn with a game that is shown turned. */
  onFocus(): void {
    // A box that stays on top is tapped itself, and has not begun.
    this.begin();
    this.wasRotated = vandrel.resolution.isRotated;
    if (this.wasRotated) getGameContainer().classList.remove('rotate-container');
    this.moveIntoView();
  }

  endSoon(): void {
    clearTimeout(this.ending);
    clearTimeout(this.moving);
    this.ending = setTimeout(() => this.end(), SLIDE_MS);
  }

  end(): void {
    const { resolution } = vandrel;
    clearTimeout(this.ending);
    clearTimeout(this.moving);
    window.removeEventListener('resize', this.moveIntoView);
    if (this.wasRotated) getGameContainer().classList.toggle('rotate-container', resolution.isRotated);
    this.wasRotated = false;
    if (!this.isHolding) return;
    this.isHolding = false;
    getGameContainer().style.marginTop = '';
    resolution.followsFrame = true;
    resolution.checkResize();
  }

  /** The page itself cannot scroll. */
  private readonly moveIntoView = (): void => {
    clearTimeout(this.moving);
    this.moving = setTimeout(() => {
      const { _edTxt: element } = this.box;
      if (!element) return;
      if (this.isOver()) {
        element.blur();
        return;
      }
      const { style } = getGameContainer();
      const moved = Number.parseFloat(style.marginTop) || 0;
      const { top, bottom } = element.getBoundingClientRect();
      const way = Math.min(bottom - moved + MARGIN - findVisibleEnd(), top - moved);
      style.marginTop = way > 0 ? `${-way}px` : '';
    }, SLIDE_MS);
  };

  /** The back key closes the keyboard and leaves the focus. A phone that is turned needs its other layout. */
  private isOver(): boolean {
    const { wasCovered } = this;
    this.wasCovered = findVisiblePart().height < vandrel.resolution.frameHeight;
    return window.innerWidth !== this.width || (wasCovered && !this.wasCovered);
  }
}

function findVisiblePart(): { height: number; offsetTop: number } {
  return window.visualViewport ?? { height: window.innerHeight, offsetTop: 0 };
}

/** Down to where the page can be seen. Some hosts make it smaller for their keyboard, others lay that over it. */
function findVisibleEnd(): number {
  const { frameWidth, frameHeight } = vandrel.resolution;
  const { height, offsetTop } = findVisiblePart();
  if (height < frameHeight) return offsetTop + height;
  return frameHeight * (1 - (frameWidth > frameHeight ? USUAL_SHARE.wide : USUAL_SHARE.upright));
}
