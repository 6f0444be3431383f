import { hooks } from '../hooks';

type Callback = (dt: number) => void;

interface Task {
  target: object;
  /** Nothing for the target's own `update`. */
  callback: Callback | undefined;
  priority: number;
  interval: number;
  /** Calls still to make after the next one. */
  repeat: number;
  wait: number;
  sinceCall: number;
  paused: boolean;
  ended: boolean;
}

export interface Updatable {
  update(dt: number): void;
}

/** Calls targets back with the time of each frame, in seconds, the lowest priority first. */
export class Scheduler {
  /** Before everything else: what the game's own clocks run on. */
  static readonly PRIORITY_SYSTEM = -(2 ** 31);

  /** By priority, then by age. Ended tasks stay until the end of the frame, so that a running walk is safe. */
  private readonly tasks: Task[] = [];
  private readonly byTarget = new Map<object, Task[]>();
  private updating = false;
  private hasEnded = false;
  private timeScale = 1;

  scheduleUpdateForTarget(target: Updatable, priority: number, paused = false): void {
    const known = this.find(target, undefined);
    if (known?.priority === priority) {
      known.paused = paused;
      return;
    }
    if (known) this.end(known);
    this.add({
      target,
      callback: undefined,
      priority,
      interval: 0,
      repeat: Infinity,
      wait: 0,
      sinceCall: 0,
      paused,
      ended: false,
    });
  }

  unscheduleUpdate(target: object): void {
    const task = this.find(target, undefined);
    if (task) this.end(task);
  }

  /** `repeat` counts the calls after the first. The callback gets the time since its last call. */
  schedule(
    callback: Callback,
    target: object,
    interval = 0,
    repeat = Infinity,
    delay = 0,
    paused = false,
  ): void {
    const known = this.find(target, callback);
    if (known) this.end(known);
    const wait = delay > 0 ? delay : interval;
    this.add({
      target,
      callback,
      priority: 0,
      interval,
      repeat,
      wait,
      sinceCall: 0,
      paused,
      ended: false,
    });
  }

  unschedule(callback: Callback, target: object): void {
    const task = this.find(target, callback);
    if (task) this.end(task);
  }

  unscheduleAllForTarget(target: object): void {
    const tasks = this.byTarget.get(target);
    while (tasks?.length) this.end(tasks[tasks.length - 1]!);
  }

  pauseTarget(target: object): void {
    for (const task of this.byTarget.get(target) ?? NONE) task.paused = true;
  }

  resumeTarget(target: object): void {
    for (const task of this.byTarget.get(target) ?? NONE) task.paused = false;
  }

  setTimeScale(scale: number): void {
    this.timeScale = scale;
  }

  getTimeScale(): number {
    return this.timeScale;
  }

  update(frameTime: number): void {
    const dt = frameTime * this.timeScale;
    const { tasks } = this;
    this.updating = true;
    // What is scheduled during the frame waits for the next one.
    for (let i = 0, count = tasks.length; i < count; i++) {
      const task = tasks[i]!;
      if (task.ended || task.paused) continue;
      try {
        this.run(task, dt);
      } catch (error) {
        // One faulty view must not stop the clocks of all others.
        hooks.reportError(error);
      }
    }
    this.updating = false;
    this.settle();
  }

  private run(task: Task, dt: number): void {
    const { callback } = task;
    if (!callback) {
      (task.target as Updatable).update(dt);
      return;
    }
    task.wait -= dt;
    task.sinceCall += dt;
    if (task.wait > 0) return;
    const since = task.sinceCall;
    task.sinceCall = 0;
    // After a long frame one call makes up for all that were missed.
    task.wait = Math.max(task.wait + task.interval, 0);
    if (task.repeat-- <= 0) this.end(task);
    callback.call(task.target, since);
  }

  private find(target: object, callback: Callback | undefined): Task | undefined {
    return this.byTarget.get(target)?.find((task) => task.callback === callback);
  }

  private add(task: Task): void {
    const own = this.byTarget.get(task.target);
    if (own) own.push(task);
    else this.byTarget.set(task.target, [task]);
    this.tasks.push(task);
    if (!this.updating) this.settle();
  }

  private end(task: Task): void {
    task.ended = true;
    this.hasEnded = true;
    const own = this.byTarget.get(task.target);
    if (!own) return;
    own.splice(own.indexOf(task), 1);
    if (own.length === 0) this.byTarget.delete(task.target);
  }

  private settle(): void {
    const { tasks } = this;
    if (this.hasEnded) {
      this.hasEnded = false;
      let kept = 0;
      for (const task of tasks) if (!task.ended) tasks[kept++] = task;
      tasks.length = kept;
    }
    // Nearly sorted at all times: new tasks stand at the end, and most have the usual priority.
    for (let i = 1; i < tasks.length; i++) {
      const task = tasks[i]!;
      let at = i;
      for (; at > 0 && tasks[at - 1]!.priority > task.priority; at--) tasks[at] = tasks[at - 1]!;
      tasks[at] = task;
    }
  }
}

const NONE: readonly Task[] = [];
