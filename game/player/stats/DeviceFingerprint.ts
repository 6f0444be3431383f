import { renderState } from '#engine';
import { hashCode } from '../../core/texts';

const RELAXED = ['os', 'gpu', 'screen', 'pixelRatio', 'cores', 'memory', 'timezone'] as const;
const STRICT = [...RELAXED, 'browser', 'languages'] as const;

type Trait = (typeof STRICT)[number];
export type DeviceTraits = Record<Trait, string | number>;

/** In this order: most browsers name others too. */
const BROWSERS: readonly [token: string, name: string][] = [
  ['Edg', 'edge'],
  ['OPR', 'opera'],
  ['YaBrowser', 'yandex'],
  ['SamsungBrowser', 'samsung'],
  ['Firefox', 'firefox'],
  ['FxiOS', 'firefox'],
  ['Chrome', 'chrome'],
  ['CriOS', 'chrome'],
  ['Safari', 'safari'],
];

interface DeviceNavigator extends Navigator {
  deviceMemory?: number;
}

/** Short marks of a device by which many accounts on one phone are noticed. They hold no name and no id. */
export const DeviceFingerprint = {
  RELAXED,
  STRICT,

  calculate(): { relaxed: string; strict: string; traits: DeviceTraits } {
    const traits = DeviceFingerprint.collectTraits();
    const { hash } = DeviceFingerprint;
    return { relaxed: hash(traits, RELAXED), strict: hash(traits, STRICT), traits };
  },

  collectTraits(): DeviceTraits {
    const { screen, navigator, devicePixelRatio = 1 } = globalThis;
    const { hardwareConcurrency, deviceMemory, userAgent, languages, language } =
      navigator as DeviceNavigator;
    return {
      os: connector.info.os,
      gpu: DeviceFingerprint.getGpu(),
      // Turning the device must not make it another one.
      screen: `${Math.max(screen.width, screen.height)}x${Math.min(screen.width, screen.height)}`,
      pixelRatio: Math.round(devicePixelRatio * 100) / 100,
      cores: hardwareConcurrency || 0,
      memory: deviceMemory || 0,
      timezone: DeviceFingerprint.getTimezone(),
      browser: DeviceFingerprint.getBrowser(userAgent),
      languages: languages?.join(',') || language,
    };
  },

  getGpu(): string {
    return renderState.gpuName;
  },

  getTimezone(): string {
    try {
      return Intl.DateTimeFormat().resolvedOptions().timeZone || '';
    } catch {
      return '';
    }
  },

  getBrowser(userAgent: string): string {
    return parseBrowser(userAgent).browser;
  },

  hash(traits: DeviceTraits, list: readonly Trait[]): string {
    const text = list.map((trait) => traits[trait]).join('|');
    return (hashCode(text) >>> 0).toString(16).padStart(8, '0');
  },
};

export function parseBrowser(userAgent: string): { browser: string; version: string } {
  const found = BROWSERS.find(([token]) => userAgent.includes(`${token}/`));
  if (!found) return { browser: 'other', version: '' };
  const [token, browser] = found;
  return { browser, version: userAgent.split(`${token}/`)[1]!.match(/^\d*/)![0] };
}

/** The context that the game draws with. */
export function findWebGL(): WebGLRenderingContext | WebGL2RenderingContext | null {
  if (renderState.type !== 'webgl') return null;
  const canvas = document.getElementById('GameCanvas') as HTMLCanvasElement | null;
  // Asked for another kind than it has, a canvas gives nothing.
  return canvas && (canvas.getContext('webgl2') ?? canvas.getContext('webgl'));
}
