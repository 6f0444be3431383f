import { readAs, type Shape } from '../../core/shapes';
import type { Slot } from './UniversalSlot';

/** For locations that this app does not know: nothing reaches the device or the server. */
export class FakeSlot implements Slot {
  private readonly values = new Map<string, unknown>();

  load<T = unknown>(name: string): T | undefined {
    return this.values.get(name) as T | undefined;
  }

  read<T>(name: string, form: Shape<T>): T {
    return readAs(form, this.load(name));
  }

  save(name: string, value: unknown): void {
    this.values.set(name, value);
  }

  remove(name: string): void {
    this.values.delete(name);
  }

  reset(): void {
    this.values.clear();
  }

  getInfo(): undefined {}

  updateInfo(): void {}
}
