import { isRecord } from '../utils/values';

/** Keys whose values open something: they go into no log and into no launch payload. */
export const SECRET_KEY_REGEXP = /token|secret|sig|key|session|(^|_)(sid|hash)(_|$)/i;

/** The record without its secret keys; anything else as it is. */
export function stripSecretKeys<T>(answer: T): T {
  if (!isRecord(answer)) return answer;
  return Object.fromEntries(Object.entries(answer).filter(([key]) => !SECRET_KEY_REGEXP.test(key))) as T;
}

/** JSON text for a log, in which the values of secret keys are covered at every depth. */
export function describeSafely(value: unknown): string {
  return String(JSON.stringify(value, (key, item) => (SECRET_KEY_REGEXP.test(key) ? '***' : item)));
}
