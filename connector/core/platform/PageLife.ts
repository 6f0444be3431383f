import { connector } from '../connector';
import { NativeBridge } from './NativeBridge';

/** Pixels at each side that the device covers with a notch, a bar or a round corner. */
export interface SafePadding {
  top: number;
  bottom: number;
  left: number;
  right: number;
}

const SIDES = ['top', 'bottom', 'left', 'right'] as const;

/** Knows whether the page is seen, has the player's attention, and which part of it can be seen. */
export class PageLife extends NativeBridge {
  paused = false;
  _pageHidden = false;
  _windowFocused = true;
  /** A portal's own pause, beside that of the page. */
  _sdkPaused = false;
  safePadding?: SafePadding;
  _lastSafePadding?: string;
  safeAreaDiv?: HTMLElement;

  subscribeToBrowserEvents(): void {
    this.watchVisibility();
    if (!connector.info.isMobile) this.watchFocus();
    window.addEventListener('resize', () => this.reportSafePadding());
    this.onActivity(() => connector.notifyActive());
  }

  isPaused(): boolean {
    return this.paused;
  }

  pause(): void {
    if (this.paused) return;
    this.paused = true;
    this.trigger('pause');
  }

  resume(): void {
    if (!this.paused) return;
    this.paused = false;
    this.trigger('resume');
  }

  isPageHidden(): boolean {
    return this._pageHidden;
  }

  /** The game stays paused while either the page or the portal holds it. */
  _toggleSdkPaused(isPaused: boolean): void {
    this._sdkPaused = isPaused;
    if (isPaused) this.pause();
    else if (!this._pageHidden) this.resume();
  }

  setSafePadding(padding?: SafePadding): void {
    this.safePadding = padding;
    this.reportSafePadding();
  }

  getSafePadding(): SafePadding | undefined {
    this.safeAreaDiv ??= createSafeAreaDiv();
    const style = getComputedStyle(this.safeAreaDiv);
    const padding = { top: 0, bottom: 0, left: 0, right: 0 };
    for (const side of SIDES) padding[side] = Number.parseInt(style[side], 10) || 0;
    return padding;
  }

  private watchVisibility(): void {
    if (document.hidden) this.setPageHidden(true);
    for (const event of ['visibilitychange', 'webkitvisibilitychange']) {
      document.addEventListener(event, () => this.setPageHidden(document.hidden));
    }
    window.addEventListener('pagehide', () => this.setPageHidden(true));
    window.addEventListener('pageshow', () => this.setPageHidden(false));
  }

  private setPageHidden(isHidden: boolean): void {
    // "pageshow" also comes to a page that is restored in the background.
    const isReallyHidden = isHidden || document.hidden;
    if (isReallyHidden === this._pageHidden) return;
    this._pageHidden = isReallyHidden;
    if (isReallyHidden) {
      this.pause();
      return;
    }
    if (!connector.info.isMobile) this.checkFocus();
    if (!this._sdkPaused) this.resume();
  }

  private watchFocus(): void {
    window.addEventListener('focus', () => this.setWindowFocused(true));
    window.addEventListener('blur', () => this.setWindowFocused(false));
    this.onActivity(() => this.setWindowFocused(true));
    this.checkFocus();
  }

  private checkFocus(): void {
    if (!document.hasFocus()) this.setWindowFocused(false);
  }

  private setWindowFocused(isFocused: boolean): void {
    if (isFocused === this._windowFocused) return;
    this._windowFocused = isFocused;
    this.trigger(isFocused ? 'windowFocus' : 'windowBlur');
  }

  private reportSafePadding(): void {
    const text = JSON.stringify(this.getSafePadding());
    if (text === this._lastSafePadding) return;
    this._lastSafePadding = text;
    this.trigger('updateSafePadding');
  }

  private onActivity(listener: () => void): void {
    for (const event of ['pointerdown', 'keydown']) document.addEventListener(event, listener, true);
  }
}

function createSafeAreaDiv(): HTMLElement {
  const div = document.createElement('div');
  Object.assign(div.style, {
    position: 'absolute',
    pointerEvents: 'none',
    visibility: 'hidden',
    zIndex: '-1',
    ...Object.fromEntries(SIDES.map((side) => [side, `env(safe-area-inset-${side})`])),
  });
  document.body.appendChild(div);
  return div;
}
