import { type Action, CallFunc, DelayTime, Sequence } from '#engine';
import { Messages } from '../../bundles/Messages';

export interface CountOptions {
  /** Seconds. */
  duration?: number;
  /** A text with places for `value`, `total` and `slash`, in place of the plain number. */
  message?: string;
  /** The number in the text when absent. */
  from?: number;
  onWidthChanged?: () => void;
}

interface Counted {
  readonly width: number;
  getString(): string;
  setString(text: string): void;
}

const STEPS_A_SECOND = 30;

/** Counts the number of a text, such as "12" or "12 / 50", up or down to its new value. */
export function countTo(label: Counted, target: number, options: CountOptions = {}): Action {
  const { duration = 1, message, onWidthChanged } = options;
  const [current = '', total] = String(label.getString()).split('/');
  const slash = current.endsWith(' ') ? ' / ' : '/';
  const from = options.from ?? Number(current);
  const { width } = label;
  const write = (value: number) => {
    const plain = total === undefined ? String(value) : value + slash + total.trim();
    label.setString(message ? Messages.get(message, { value, total: total?.trim(), slash }) : plain);
    if (value === target && label.width !== width) onWidthChanged?.();
  };

  // From words there is no way to count.
  const way = Number.isNaN(from) ? 1 : Math.abs(target - from);
  const count = Math.min(Math.ceil(STEPS_A_SECOND * duration), Math.ceil(way));
  const steps: Action[] = [];
  for (let i = 1; i <= count; i++) {
    const value = i === count ? target : Math.round(from + ((target - from) * i) / count);
    steps.push(new CallFunc(() => write(value)), new DelayTime(duration / count));
  }
  return new Sequence(steps);
}
