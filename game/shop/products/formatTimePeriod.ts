import { INTERVALS, parseInterval } from '../../core/intervals';

/** A duration as the key of a text, with the values for its placeholders. */
export interface TimePeriod {
  /** The short form has a text only for round durations. */
  title: string | undefined;
  time: number | string;
  toReplace?: { day: number; hr: number; min: number };
}

const SHORT_DAYS = new Set([1, 2, 3, 5, 7, 9, 10]);
const SHORT_MINUTES: Record<number, string> = {
  10: '10_minutes',
  15: '15_minutes',
  30: '30_minutes',
  45: '45_minutes',
  60: 'OneHour',
  120: 'TwoHours',
  180: 'ThreeHours',
  360: '6_hours',
  720: '12_hours',
};

/** Takes milliseconds or an interval text. */
export function formatTimePeriod(time: number | string | TimePeriod, isShort = false): TimePeriod {
  if (typeof time === 'object') return time;
  const seconds = (typeof time === 'string' ? parseInterval(time) : time) / 1000;
  const day = Math.floor(seconds / INTERVALS.day);
  if (isShort) {
    const key = SHORT_DAYS.has(day) ? `${day}_day` : SHORT_MINUTES[Math.round(seconds / INTERVALS.minute)];
    return { title: key && `TimePeriod.${key}`, time };
  }
  const hr = Math.floor((seconds % INTERVALS.day) / INTERVALS.hour);
  const min = Math.round((seconds % INTERVALS.hour) / INTERVALS.minute);
  return { title: chooseTitle(day, hr, min), time, toReplace: { day, hr, min } };
}

function chooseTitle(day: number, hr: number, min: number): string {
  if (day) return hr ? 'dayTimeString' : 'daysString';
  if (hr) return min ? 'hoursMinutesString' : 'hoursString';
  return 'minutesString';
}
