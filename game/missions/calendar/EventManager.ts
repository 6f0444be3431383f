import { hooks } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { vandrel } from '../../vandrel';
import { type CalendarItem, FeatureEvent } from './FeatureEvent';

/** The element with the smallest value above 0. */
function findNearest(events: readonly FeatureEvent[], measure: (event: FeatureEvent) => number) {
  const candidates = events.filter((event) => measure(event) > 0);
  return candidates.sort((a, b) => measure(a) - measure(b))[0];
}

/** Knows which features are on now, from the calendar that comes with the game's resources. */
export class EventManager {
  /** In the order of the calendar. */
  events: FeatureEvent[];
  currentFeatures: Record<string, FeatureEvent> = {};

  constructor() {
    const { debugMode } = vandrel.config;
    // Services are made before any bundle is loaded: the calendar must stand in the manifest itself.
    const calendar = bundles.main?.jsons.friday_schedule?.getJson<CalendarItem[] | undefined>() ?? [];
    this.events = calendar.filter(({ debug }) => !debug || debugMode).map((item) => new FeatureEvent(item));
    this.setCurrentFeatures();
    // What began meanwhile is seen from the next scene on, all at once and in the right skin.
    hooks.beforeScene = () => {
      this.setCurrentFeatures();
      vandrel.skins.update();
    };
  }

  isEventApplicable(event: FeatureEvent): boolean {
    if (vandrel.config.debugMode && event.toolApplicable !== undefined) return event.toolApplicable;
    return event.isRunning() && event.isAvailable();
  }

  /** Of two events with the same feature the later one in the calendar counts. */
  setCurrentFeatures(): void {
    this.currentFeatures = {};
    for (const event of this.events) {
      if (!this.isEventApplicable(event)) continue;
      for (const feature of event.features) this.currentFeatures[feature] = event;
    }
  }

  isActive(feature: string): boolean {
    return Boolean(this.currentFeatures[feature]?.isRunning());
  }

  listCurrentFeatures(): string[] {
    return Object.keys(this.currentFeatures).filter((feature) => this.isActive(feature));
  }

  /** It may have finished since the scene began. */
  getFeatureEvent(feature: string): FeatureEvent | undefined {
    return this.currentFeatures[feature];
  }

  listFeatureEvents(feature: string): FeatureEvent[] {
    return this.events.filter((event) => event.features.includes(feature) && event.isAvailable());
  }

  getNextFeatureEvent(feature: string): FeatureEvent | undefined {
    return findNearest(this.listFeatureEvents(feature), (event) => event.getTimeBeforeStart());
  }

  getLastFeatureEvent(feature: string): FeatureEvent | undefined {
    return findNearest(this.listFeatureEvents(feature), (event) => event.getTimeAfterFinish());
  }

  /** Switches a feature on from now, for tools. It takes the options that the calendar has for this month. */
  setCustomFeature(feature: string, durationMs: number): void {
    this.events = this.events.filter(({ tool, features }) => !tool || !features.includes(feature));
    const now = new Date();
    const ofMonth = this.listFeatureEvents(feature).find(
      ({ options, start }) => 'period' in options && start.getMonth() === now.getMonth(),
    );
    const event = new FeatureEvent({ tool: true, features: [feature], options: { ...ofMonth?.options } });
    event.start = new Date(now.getTime() - 1000);
    event.finish = new Date(now.getTime() + durationMs);
    this.events.push(event);
    this.setCurrentFeatures();
  }
}
