import { availableParallelism } from 'node:os';
import { Worker } from 'node:worker_threads';

interface Task {
  name: string;
  sound: unknown;
  done: (bytes: Buffer) => void;
  failed: (error: Error) => void;
}

/** Runs in each worker: plays what it is sent. */
const PLAYER = `
  const { parentPort, workerData } = require('node:worker_threads');
  import(workerData).then(({ default: make }) => {
    parentPort.on('message', (sound) => {
      new Promise((done) => done(make(sound))).then(
        (bytes) => parentPort.postMessage({ bytes }),
        (error) => parentPort.postMessage({ error: String(error?.message ?? error) }),
      );
    });
  });`;

/** Plays sounds beside each other, one on each processor. They go when there is nothing left to play. */
export class Players {
  private readonly tasks: Task[] = [];
  private count = 0;

  /** `maker`: the address of a module whose default export makes an MP3 of a sound. */
  constructor(private readonly maker: string) {}

  play(name: string, sound: unknown): Promise<Buffer> {
    return new Promise((done, failed) => {
      this.tasks.push({ name, sound, done, failed });
      if (this.count < availableParallelism()) this.hire();
    });
  }

  private hire(): void {
    this.count++;
    const worker = new Worker(PLAYER, { eval: true, execArgv: [], workerData: this.maker });
    let task: Task | undefined;
    const next = () => {
      task = this.tasks.shift();
      if (task) worker.postMessage(task.sound);
      else void worker.terminate();
    };
    const fail = (reason: string) => task?.failed(new Error(`sound "${task.name}": ${reason}`));
    worker.on('message', ({ bytes, error }: { bytes?: Uint8Array; error?: string }) => {
      if (bytes) task!.done(Buffer.from(bytes));
      else fail(error!);
      next();
    });
    worker.on('error', (error) => fail(error.message));
    worker.on('exit', () => {
      this.count--;
      if (this.tasks.length) this.hire();
    });
    next();
  }
}
