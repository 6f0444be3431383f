import './placements/placementEntries';

export { EventManager } from './calendar/EventManager';
export { type CalendarItem, FeatureEvent as Event } from './calendar/FeatureEvent';
export { type BotProfile, Bots } from './competition/Bots';
export { type Placement, Placements } from './placements/Placements';
