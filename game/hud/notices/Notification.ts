import type { FrameHandle, Node } from '#engine';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { getRunningScene } from '../../media/runningScene';
import { vandrel } from '../../vandrel';
import { NotificationView } from './NotificationView';

export interface NotificationProgress {
  amount: number;
  total: number;
  /** Where the bar moves once the banner has arrived. */
  newAmount?: number;
}

export interface NotificationOptions {
  progress?: NotificationProgress;
  /** Left of the text, in place of Penna. */
  image?: Node | FrameHandle;
  /** Only queued: it shows with the next message or the next scene. */
  defer?: boolean;
  noSound?: boolean;
  /** Not to be missed, but no hurry: it waits while a window is open, a clock runs or a won level celebrates, and outlives the scene. */
  isNews?: boolean;
  /** Shows at once and over everything, also while the scene is still covered. */
  onTop?: boolean;
  /** Debug builds: what the error window tells when the banner is pressed. */
  debugInfo?: string;
}

interface Entry {
  msg: string;
  options: NotificationOptions;
}

const MAX_QUEUE = 3;

/** Short messages in a banner at the top edge, one at a time. */
export class Notification {
  queue: Entry[] = [];
  private news: Entry[] = [];
  current?: { msg: string };
  /** The banner on the screen puts itself into these. */
  onRemove: () => void = EMPTY_FUNCTION;
  onUpdateProgress: (amount: number, total: number) => void = EMPTY_FUNCTION;

  constructor() {
    vandrel.eventBus.on('closeWindows', () => this.processQueue());
  }

  /** A message that shows or waits already is not repeated: only its progress is taken. */
  create(msg: string, options: NotificationOptions = {}): void {
    if (!msg && !options.debugInfo) return;
    const { progress } = options;
    if (msg === this.current?.msg) {
      if (progress) this.onUpdateProgress(progress.newAmount ?? progress.amount, progress.total);
      return;
    }
    const waiting = [...this.queue, ...this.news].find((entry) => entry.msg === msg)?.options;
    if (waiting) {
      if (!progress || !waiting.progress) return;
      const { newAmount } = progress;
      waiting.progress = newAmount === undefined ? progress : { ...waiting.progress, newAmount };
      return;
    }
    const list = options.isNews ? this.news : this.queue;
    list.push({ msg, options: { ...options } });
    if (list.length > MAX_QUEUE) list.shift();
    if (!options.defer) this.processQueue();
  }

  processQueue(): void {
    const scene = getRunningScene();
    const list = this.queue.length || !isMomentForNews() ? this.queue : this.news;
    const [entry] = list;
    if (this.current || !entry || !scene || !this.canShow(entry)) return;
    list.shift();
    // Built first: a banner that cannot be built must not block all later ones.
    const view = new NotificationView(this, entry.msg, entry.options);
    this.current = view.ticket;
    scene.addChild(view);
    view.show();
  }

  canShow({ options }: Entry): boolean {
    if (vandrel.gameModes.noNotifications) return false;
    if (options.debugInfo || options.onTop) return true;
    if (!vandrel.allInitialized || vandrel.environment.isLoaderScene()) return false;
    return Boolean(getRunningScene()?.sceneComponent?.isSceneReady());
  }

  /** Whoever reads an answer long after its cause only wonders: what waits is let go, what shows may stay. */
  forgetWaiting(): void {
    this.queue = [];
  }

  /** How far down from the top of the scene a window keeps its title clear of banners. */
  calcReach(): number {
    // A wide or a square screen has no height to spare for one that may come.
    return this.current || vandrel.resolution.isVertical() ? NotificationView.calcReach() : 0;
  }

  reset(): void {
    this.onRemove();
    this.current = undefined;
  }

  clear(): void {
    this.reset();
    this.queue = [];
  }
}

function isMomentForNews(): boolean {
  const { bonusTimer, outcome } = vandrel.Game.currentGame ?? {};
  // It would lie over the window's title or its time.
  return !bonusTimer && !outcome && !vandrel.focusManager.currentWindow();
}
