/** What the phone shows over the page. */
export interface Sheet<Button extends string = string> {
  /**
   * A "dialog" rises from the bottom (store, consent, sign-in); a "video" and a "page" fill the screen; a
   * "notification" hangs at the top; a "strip" lies along the bottom. The last two leave the game playable.
   */
  look: 'dialog' | 'video' | 'page' | 'notification' | 'strip';
  title: string;
  text?: string;
  /** Labels by name; the first is the main one. */
  buttons?: Record<Button, string>;
  /** What the back key presses. Without it the key does nothing on a dialog, a video or a page. */
  back?: NoInfer<Button>;
  /** Presses itself after so long: the end of a video. */
  timeout?: { ms: number; button: NoInfer<Button> };
  /** Pressed at once, and nothing is shown: the value of a choice of outcomes. */
  outcome?: NoInfer<Button> | 'ask';
  /** The page is paused meanwhile. Always so for a video and a page. */
  isFullScreen?: boolean;
  /** Address of a page. */
  address?: string;
  /** Height of a strip, in CSS pixels. */
  height?: number;
}

export interface OpenSheet<Button extends string = string> {
  readonly sheet: Sheet<Button>;
  /** Closes it and tells its owner. */
  press(button: Button): void;
  /** Closes it and tells nobody. */
  close(): void;
}

/** The sheets that are up. Knows no screen: `SheetsView` draws them, and a test presses their buttons here. */
export class Sheets {
  /** Oldest first. */
  readonly open: OpenSheet[] = [];
  private readonly listeners: (() => void)[] = [];

  get top(): Sheet | undefined {
    return this.open.at(-1)?.sheet;
  }

  get isCovering(): boolean {
    return this.open.some(({ sheet }) => sheet.isFullScreen || ['video', 'page'].includes(sheet.look));
  }

  onChange(listener: () => void): void {
    this.listeners.push(listener);
  }

  /** `onPress` is called at most once, when the sheet is gone and the page runs again. */
  show<Button extends string = never>(
    sheet: Sheet<Button>,
    onPress?: (button: Button) => void,
  ): OpenSheet<Button> {
    const { timeout, outcome = 'ask' } = sheet;
    const timer = timeout && setTimeout(() => shown.press(timeout.button), timeout.ms);
    const close = (): boolean => {
      const index = this.open.indexOf(shown);
      if (index < 0) return false;
      clearTimeout(timer);
      this.open.splice(index, 1);
      this.tell();
      return true;
    };
    const shown: OpenSheet<Button> = {
      sheet,
      close,
      press(button) {
        if (close()) onPress?.(button);
      },
    };
    this.open.push(shown);
    this.tell();
    if (outcome !== 'ask') shown.press(outcome);
    return shown;
  }

  /** On the newest sheet that has such a button. */
  press(button: string): void {
    const found = this.findNewest(({ buttons = {} }) => button in buttons);
    if (!found) {
      const titles = this.open.map(({ sheet }) => `"${sheet.title}"`).join(', ');
      throw new Error(`No sheet has a button "${button}". Open: ${titles || 'none'}.`);
    }
    found.press(button);
  }

  /** Whether a sheet took the key. */
  pressBack(): boolean {
    const found = this.findNewest(({ look }) => look !== 'notification' && look !== 'strip');
    if (found?.sheet.back) found.press(found.sheet.back);
    return found !== undefined;
  }

  private findNewest(fits: (sheet: Sheet) => boolean): OpenSheet | undefined {
    return this.open.filter(({ sheet }) => fits(sheet)).at(-1);
  }

  private tell(): void {
    for (const listener of this.listeners) listener();
  }
}
