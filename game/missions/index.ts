import './placements/placementEntries';

export { EventManager } from './calendar/EventManager';
export { type CalendarItem, FeatureEvent as Event } from './calendar/FeatureEvent';
export { type Placement, Placements } from './placements/Placements';
