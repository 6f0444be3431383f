import { vandrel } from '../../vandrel';

/** One value for all layouts, or a list with one for each: upright, square, wide. */
export type PerMode<T> = T | readonly T[];

export function forMode<T>(value: PerMode<T>): T {
  return Array.isArray(value) ? (value[vandrel.resolution.mode] as T) : (value as T);
}
