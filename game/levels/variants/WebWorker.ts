import { vandrel } from '../../vandrel';

declare module '../../vandrel' {
  interface Optionals {
    /** Of games in which pieces are laid on a board. */
    pieceForms?: readonly unknown[];
  }
}

/** Thinks beside a game of blocks, on a thread of its own. Its script stands in the page of such a game. */
export const WebWorker = {
  IsAvailable(): boolean {
    return vandrel.config.type === 'blocks';
  },

  Build(): Worker {
    const task = document.getElementById('web-worker-task')?.textContent ?? '';
    const worker = new Worker(URL.createObjectURL(new Blob([task], { type: 'text/javascript' })));
    worker.postMessage(vandrel.pieceForms ?? []);
    return worker;
  },
};
