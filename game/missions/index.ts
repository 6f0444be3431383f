import './placementEntries';

export { EventManager } from './EventManager';
export { type CalendarItem, FeatureEvent as Event } from './FeatureEvent';
export { type Placement, Placements } from './Placements';
