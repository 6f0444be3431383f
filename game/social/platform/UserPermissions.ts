import { once } from '../../core/callbacks';

/** Shows one question of the platform, and goes on when it is answered or was not necessary. */
type Prompt = (next: () => void) => void;

/** Questions such as "May this app send messages?", one after the other. */
export class UserPermissions {
  queue: Prompt[] = [];
  busy = false;

  queuePermission(prompt: Prompt): void {
    this.queue.push(prompt);
    this.process();
  }

  process(): void {
    if (this.busy) return;
    const prompt = this.queue.shift();
    if (!prompt) return;
    this.busy = true;
    prompt(
      once(() => {
        this.busy = false;
        this.process();
      }),
    );
  }
}
