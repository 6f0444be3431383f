import type { Node } from '#engine';
import { bundles } from '../bundles/catalogue';
import { EventEmitter } from '../core/EventEmitter';
import { toArray, unique } from '../core/lists';
import { vandrel } from '../vandrel';

type Person = string | false | { role?: string };

/** One thought of one character. What else it holds is for the view. */
export interface DialogueStage {
  /** The hero, if absent. */
  person?: Person;
  person2?: Person;
  [part: string]: unknown;
}

export interface DialogueOptions {
  /** It ends after the last stage. */
  autoClose?: boolean;
  /** Seconds after which the view goes on by itself, counted from the end of a text. */
  autoScroll?: number;
  /** The view comes and goes with a movement. */
  showUp?: boolean;
  parentScene?: Node;
  /** Holds the pictures of the stages. */
  imageBundle?: string;
}

const AUTO_SCROLL_SECONDS = 3;
const TICK_MS = 1000;

interface DialogueEvents {
  changedStage: [stage: DialogueStage];
  showUp: [silent: boolean];
  contentChanged: [content: unknown];
  close: [silent: boolean];
  beforeClose: [];
  afterClose: [];
}

/**
 * A conversation, stage by stage. A view shows it and calls `next`. Events: "changedStage", "showUp", "contentChanged",
 * "close" and, when the view is gone, "afterClose".
 */
export class Dialogue extends EventEmitter<DialogueEvents> {
  readonly data: readonly DialogueStage[];
  stage = -1;
  stageData: DialogueStage;
  readonly autoScroll: number;
  readonly parentScene?: Node;
  readonly imageBundle?: string;
  readonly bundlesToLoad: string[];
  focus?: string | false;
  closing = false;
  closeCallback?: () => void;
  private advance?: ReturnType<typeof setTimeout>;

  constructor(
    stages: DialogueStage | readonly DialogueStage[],
    readonly options: DialogueOptions = {},
  ) {
    super();
    this.data = toArray(stages as DialogueStage | DialogueStage[]);
    this.stageData = this.data[0]!;
    this.autoScroll = options.autoScroll ?? AUTO_SCROLL_SECONDS;
    this.parentScene = options.parentScene;
    this.imageBundle = options.imageBundle;
    const ofPersons = this.data.flatMap(({ person, person2 }) => [bundleOf(person), bundleOf(person2)]);
    const all = ['dialogues', 'vertical_dialogue', ...ofPersons, options.imageBundle];
    this.bundlesToLoad = unique(all).filter((name) => name !== undefined && name in bundles) as string[];
  }

  run(): void {
    const { focusManager } = vandrel;
    if (!focusManager.isFocused()) {
      console.log('Dialogue:', this.data);
      focusManager.debugMessage('Trying to show dialogue without user focus!');
    }
    this.focus = focusManager.getFocus();
    this.next();
  }

  /** Under another focus, such as that of a window above it, the dialogue stands still. */
  next(delaySeconds?: number): void {
    clearTimeout(this.advance);
    const { focusManager } = vandrel;
    if (focusManager.isFocused() && focusManager.getFocus() !== this.focus) return;
    if (delaySeconds !== undefined) {
      this.advance = setTimeout(() => {
        if (!this.closing) this.next();
      }, delaySeconds * TICK_MS);
    } else if (this.stage < this.data.length - 1) this.incStage();
    else if (this.options.autoClose) this.close();
  }

  incStage(): void {
    this.stage++;
    this.stageData = this.data[this.stage]!;
    this.onChangeStage();
  }

  onChangeStage(): void {
    this.stageData.person ??= 'hero';
    this.trigger('changedStage', this.stageData);
    if (this.stage === 0) this.trigger('showUp', !this.options.showUp);
  }

  onContentChanged(content: unknown): void {
    this.trigger('contentChanged', content);
  }

  isStarted(): boolean {
    return this.stage !== -1;
  }

  /** The view ends with `finishClose`. */
  close(callback?: () => void): void {
    if (this.closing) return;
    this.closing = true;
    this.closeCallback = callback;
    this.trigger('close', !this.options.showUp);
  }

  finishClose(): void {
    const { closeCallback } = this;
    this.closeCallback = undefined;
    closeCallback?.();
    this.trigger('afterClose');
  }
}

function bundleOf(person?: Person): string | undefined {
  const role = typeof person === 'object' ? person.role : person;
  return role ? vandrel.persons.getRole(role)?.bundle : undefined;
}
