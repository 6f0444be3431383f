/** Named reasons to call for attention, each with a priority. It is on while the highest is above 0. */
export class Alarm {
  /** Told the highest priority whenever that changes. */
  readonly onChangeListeners: Record<string, (priority: number) => void> = {};
  private readonly alarms = new Map<string, number>();
  private highest = 0;

  isOn(): boolean {
    return this.highest > 0;
  }

  start(name: string, priority = 1): void {
    this.alarms.set(name, priority);
    this.update();
  }

  stop(name: string): void {
    this.alarms.delete(name);
    this.update();
  }

  clear(): void {
    this.alarms.clear();
    this.update();
  }

  private update(): void {
    const highest = Math.max(0, ...this.alarms.values());
    if (highest === this.highest) return;
    this.highest = highest;
    for (const listener of Object.values(this.onChangeListeners)) listener(highest);
  }
}
