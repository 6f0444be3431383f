import { vandrel } from '../../vandrel';

function format(date: Date, options: Intl.DateTimeFormatOptions): string {
  try {
    return date.toLocaleString(vandrel.settings.language || 'en-US', options);
  } catch {
    return date.toString();
  }
}

export const formatDay = (date: Date) => format(date, { year: 'numeric', month: 'long', day: 'numeric' });
export const formatTime = (date: Date) =>
  format(date, { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' });
