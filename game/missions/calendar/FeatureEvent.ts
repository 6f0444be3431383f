import { convertFromTimezone, convertToTimezone } from '../../core/intervals';
import { vandrel } from '../../vandrel';

/** One line of the calendar. Its times are texts, written as the player's own clock shall show them. */
export interface CalendarItem {
  features?: string[];
  /** For the features alone. */
  options?: Record<string, unknown>;
  /** Everywhere when absent. */
  projects?: string[];
  networks?: string[] | { except?: string[] };
  start?: string | number | Date;
  finish?: string | number | Date;
  /** Only in builds for developers. */
  debug?: boolean;
  /** On or off whatever the dates say, in the same builds. */
  toolApplicable?: boolean;
  /** Made by hand while the game ran. */
  tool?: boolean;
}

/** A time in which some features are on. It begins at the same hour of the clock everywhere, midnight as a rule. */
export class FeatureEvent {
  features: string[];
  options: Record<string, unknown>;
  projects?: string[];
  networks?: CalendarItem['networks'];
  start: Date;
  finish: Date;
  toolApplicable?: boolean;
  tool?: boolean;

  constructor(item: CalendarItem) {
    const { features = [], options = {}, start = Number.NaN, finish = Number.NaN } = item;
    this.features = features;
    this.options = options;
    this.projects = item.projects;
    this.networks = item.networks;
    this.toolApplicable = item.toolApplicable;
    this.tool = item.tool;
    this.start = convertToTimezone(start);
    this.finish = convertToTimezone(finish);
  }

  /** As a line of the calendar. */
  getInfo(): CalendarItem {
    return { ...this, start: convertFromTimezone(this.start), finish: convertFromTimezone(this.finish) };
  }

  isRunning(): boolean {
    const now = Date.now();
    return this.start.getTime() <= now && now <= this.finish.getTime();
  }

  getStartTime(): number {
    return this.start.getTime();
  }
  getTimeBeforeStart(): number {
    return Math.max(0, this.start.getTime() - Date.now());
  }
  /** Below 0 when it is over. */
  getTimeLeft(): number {
    return this.finish.getTime() - Date.now();
  }
  getTimeAfterFinish(): number {
    return Math.max(0, Date.now() - this.finish.getTime());
  }

  isAvailable(): boolean {
    const { networks, projects } = this;
    const { source } = connector.info;
    if (Array.isArray(networks)) {
      if (!networks.includes(source)) return false;
    } else if (networks?.except?.includes(source)) return false;
    return !projects || projects.includes(vandrel.config.name);
  }
}
