import { buildScript } from '../../tools/scripts';
import type { PhoneSettings } from './settings';

/**
 * The phone as one script, to run before the page's own: in the page's head, or with a test's `addInitScript`.
 */
export async function buildHostScript(settings?: Partial<PhoneSettings>, minify = false): Promise<string> {
  const given = settings ? `globalThis.phoneSettings = ${JSON.stringify(settings)};\n` : '';
  return given + (await buildScript('local/host/page.ts', minify));
}
