import { connector } from '../connector';
import { isRecord } from '../utils/values';

/** Keys whose values open something: they go into no log and into no launch payload. */
export const SECRET_KEY_REGEXP = /token|secret|sig|key|session|(^|_)(sid|hash)(_|$)/i;

/** Keys whose values prove a payment or name a person: they go into no log either. */
const PRIVATE_KEY_REGEXP = /receipt|payload|originalJson|e-?mail|idfa|adid|device_?id/i;

/** The record without its secret keys; anything else as it is. */
export function stripSecretKeys<T>(answer: T): T {
  if (!isRecord(answer)) return answer;
  return Object.fromEntries(Object.entries(answer).filter(([key]) => !SECRET_KEY_REGEXP.test(key))) as T;
}

/** JSON text for a log, in which the values of secret keys are covered at every depth. */
export function describeSafely(value: unknown): string {
  const isCovered = (key: string) => SECRET_KEY_REGEXP.test(key) || PRIVATE_KEY_REGEXP.test(key);
  return coverDeviceId(String(JSON.stringify(value, (key, item) => (isCovered(key) ? '***' : item))));
}

/** At some stores a guest's user id is the advertising id. */
export function coverDeviceId(text = ''): string {
  const deviceID = connector.info?.deviceID;
  return deviceID ? text.split(deviceID).join('***') : text;
}
