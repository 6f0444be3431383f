export { Exclamation } from './Exclamation';
export { ExclamationView } from './ExclamationView';
export { Notification, type NotificationOptions } from './Notification';
export { NotificationView } from './NotificationView';
export { TooltipManager } from './TooltipManager';
