/** A small cache that forgets what was stored longest ago. */
export class Cache<T> {
  capacity: number;
  /** Without a prototype: strangers choose keys, and "constructor" would be found in any other object. */
  data: Record<string, T> = Object.create(null);
  queue: string[] = [];

  constructor(capacity?: number) {
    this.capacity = capacity || 100;
  }

  set(key: string, value: T): void {
    const place = this.queue.indexOf(key);
    if (place >= 0) this.queue.splice(place, 1);
    this.queue.push(key);
    this.data[key] = value;
    if (this.queue.length > this.capacity) delete this.data[this.queue.shift()!];
  }

  get(key: string): T | undefined {
    return this.data[key];
  }
}
