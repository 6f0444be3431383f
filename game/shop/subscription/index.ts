export { Subscription } from './Subscription';
export { SubscriptionButtons } from './SubscriptionButtons';
export { SubscriptionInfo } from './SubscriptionInfo';
export { SubscriptionWindow } from './SubscriptionWindow';
