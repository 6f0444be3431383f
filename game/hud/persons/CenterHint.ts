import type { Node } from '#engine';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import type { Timeout } from '../../core/Timeouts';
import { vandrel } from '../../vandrel';

export type HintPosition = 'top' | 'bottom';
export type HintItem = { text: string } | { icon: Node };

export interface HintOptions {
  /** Not a key: the words themselves. */
  message?: string | readonly HintItem[];
  position?: HintPosition;
  /** The hint answers a wrong move, and waits until that has been seen. */
  wrongMerged?: boolean;
  wrongCrystalMerged?: boolean;
}

export class TextHintContent {
  readonly message: HintOptions['message'];

  constructor({ message }: HintOptions) {
    this.message = message;
  }

  static isApplicable({ message }: HintOptions): boolean {
    return message !== undefined;
  }

  hasSameContent({ message }: HintOptions): boolean {
    return Boolean(message) && message === this.message;
  }

  getMessages(): readonly HintItem[] {
    const { message = '' } = this;
    return typeof message === 'string' ? [{ text: message }] : message;
  }
}

/** A short message over everything, at the top or the bottom of the screen. There is one at a time. */
export class CenterHint {
  static readonly DURATION = 2500;
  static readonly DELAY_BEFORE_HIDING = 200;
  static readonly WRONG_MERGED_DELAY = 600;

  content?: TextHintContent;
  contentWasShown = false;
  /** Its end has been asked for. */
  hideWaitComplete = false;
  private timeout?: Timeout;

  // Set by the view of the running scene.
  onShowHint: (messages: readonly HintItem[], position: HintPosition) => void = EMPTY_FUNCTION;
  onHideHint: () => void = EMPTY_FUNCTION;
  onRemoveHint: () => void = EMPTY_FUNCTION;

  createTextHint(message: HintOptions['message'], position?: HintPosition): void {
    this.create({ message, position });
  }

  /** The hint that is shown already only stays longer. */
  create(options: HintOptions): void {
    if (this.content?.hasSameContent(options)) {
      this.hideWaitComplete = false;
      if (this.contentWasShown) this.schedule(CenterHint.DURATION, () => this.finishCenterHint());
      return;
    }
    const Content = this.listAvailableHints().find((kind) => kind.isApplicable(options));
    if (!Content) return;
    this.hideHint();
    this.contentWasShown = false;
    this.hideWaitComplete = false;
    this.content = new Content(options);
    const messages = this.content.getMessages();
    const show = () => this.showHint(messages, options.position ?? 'top');
    if (options.wrongMerged || options.wrongCrystalMerged) this.schedule(CenterHint.WRONG_MERGED_DELAY, show);
    else show();
  }

  listAvailableHints(): (typeof TextHintContent)[] {
    return [TextHintContent];
  }

  showHint(messages: readonly HintItem[], position: HintPosition): void {
    if (this.hideWaitComplete) {
      this.hideHint();
      return;
    }
    this.contentWasShown = true;
    this.onShowHint(messages, position);
    this.schedule(CenterHint.DURATION, () => this.finishCenterHint());
  }

  finishCenterHint(): void {
    if (!this.content) return;
    this.hideWaitComplete = true;
    if (this.contentWasShown) this.schedule(CenterHint.DELAY_BEFORE_HIDING, () => this.hideHint());
  }

  onCompleteAnimation(): void {
    if (this.hideWaitComplete) this.hideHint();
  }

  hideHint(): void {
    this.clearTimeout();
    this.onHideHint();
    this.content = undefined;
  }

  /** Takes it off the screen at once. */
  remove(): void {
    this.onRemoveHint();
  }

  destructor(): void {
    this.clearTimeout();
    this.content = undefined;
  }

  private schedule(delayMs: number, action: () => void): void {
    this.clearTimeout();
    this.timeout = vandrel.timeouts.setTimeout(action, delayMs);
  }

  private clearTimeout(): void {
    vandrel.timeouts.clearTimeout(this.timeout);
    this.timeout = undefined;
  }
}
