import { throwAsync } from '../../../core/errors';
import { vandrel } from '../../../vandrel';

export interface PortalError {
  code?: string;
  message?: string;
}

type Service = 'payments' | 'ads';

export const AD_KINDS = { showRewarded: 'rewarded', showInterstitial: 'interstitial' };

/** `name` is the plugin's name and the operation, as in "instant:purchase". */
export function onPortalError<Details extends unknown[]>(
  service: Service,
  name: string,
  listener: (...details: Details) => void,
): void {
  const facade: { on(event: `error:details:${string}`, listener: (...details: unknown[]) => void): unknown } =
    connector[service];
  facade.on(`error:details:${name}`, (...details) => listener(...(details as Details)));
}

/** An expected code is only counted; any other is reported too. */
export function classify(
  prefix: string,
  expected: readonly string[],
  code: unknown,
  description: string,
): void {
  const isExpected = expected.includes(code as string);
  vandrel.metrics.logEvent(prefix + (isExpected ? code : 'OTHER'));
  if (!isExpected) throwAsync({ group: 'DebugMessage', message: prefix + description });
}

export function reportAdError(group: string, kind: string, error: unknown): void {
  throwAsync({ group, message: `${kind} ${JSON.stringify(error)}` });
}
