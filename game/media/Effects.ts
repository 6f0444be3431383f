import { CallFunc, type Node } from '#engine';
import { bundles } from '../bundles/catalogue';
import { toArray } from '../core/lists';
import type { Timeout } from '../core/Timeouts';
import { vandrel } from '../vandrel';
import { isKeyHeld, type SoundHandle, type SoundOptions, type SoundResource } from './Audio';
import { ComponentMap } from './ComponentMap';
import type { VibrationPattern } from './Haptics';
import { getRunningScene } from './runningScene';

/** What an event sets off: a sound, else a piece of music, else a vibration. */
export interface EffectRecord {
  /** Keys of files in the `urls` of `bundle`. */
  sound?: string;
  music?: string;
  bundle?: string;
  haptic?: number | VibrationPattern;
  /** Seconds. */
  delay?: number;
  /** Milliseconds, see `SoundOptions`. */
  throttle?: number;
  loop?: boolean;
  /** Seconds, of music. */
  fadeIn?: number;
  /** When the fired music is stopped. */
  fadeOut?: number;
  silent?: boolean;
}

/** A bundle's `effectsmap_json`. An empty entry silences the event, whatever earlier bundles say of it. */
export type EffectMap = Record<string, EffectRecord | (EffectRecord | null)[] | null | undefined>;

type EventNames = string | readonly string[];

interface SoundEntry {
  kind: 'sound';
  timeoutId?: Timeout;
  sound?: SoundHandle;
}

interface MusicEntry {
  kind: 'music';
  timeoutId?: Timeout;
  fadeOut?: number;
  /** Its music was inserted. */
  music?: boolean;
  disk: SoundResource;
}

interface HapticEntry {
  kind: 'haptic';
  timeoutId?: Timeout;
}

type EffectEntry = SoundEntry | MusicEntry | HapticEntry;

/** What a fired event has started, to stop it by. */
export interface FireHandle {
  effect: string;
  handles: EffectEntry[];
}

/** Finds what an event sounds and feels like. The game names events; which file belongs to them is data. */
export class Effects {
  /** In the order in which they came; the last one is asked first. */
  readonly bundles: string[] = [];
  readonly maps: Record<string, EffectMap> = {};

  addBundle(name: string): void {
    this.bundles.push(name);
  }
  removeBundle(name: string): void {
    const index = this.bundles.indexOf(name);
    if (index >= 0) this.bundles.splice(index, 1);
    delete this.maps[name];
  }

  /** The first of the names that means anything to the node, to those above it or to a bundle. */
  findEffects(
    names: EventNames,
    node?: Node | null,
  ): { event: string; effects: (EffectRecord | null)[] } | undefined {
    const start = node ?? getRunningScene();
    for (const event of typeof names === 'string' ? [names] : names) {
      const effects = findOnNodes(event, start) ?? this.findInBundles(event);
      if (effects.length) return { event, effects };
    }
    return undefined;
  }
  private findInBundles(event: string): (EffectRecord | null)[] {
    for (let i = this.bundles.length - 1; i >= 0; i--) {
      const map = this.getMap(this.bundles[i]!);
      if (map && event in map) return toArray(map[event] ?? []);
    }
    return [];
  }
  private getMap(name: string): EffectMap | undefined {
    if (!vandrel.bundleLoader.isLoaded(name)) return undefined;
    const map = this.maps[name] ?? bundles[name]?.jsons.effectsmap_json?.getJson<EffectMap | undefined>();
    if (map) this.maps[name] = map;
    return map;
  }

  fire(names: EventNames, node?: Node | null): FireHandle | undefined {
    if (isKeyHeld('E')) console.log('effects fired', names);
    const found = this.findEffects(names, node);
    if (!found) return undefined;
    const handles = found.effects.map(apply).filter((entry) => entry !== undefined);
    return { effect: found.event, handles };
  }
  fireAction(names: EventNames, node?: Node | null): CallFunc {
    return new CallFunc(() => this.fire(names, node));
  }

  /** Has the files at hand when the event comes. */
  preload(names: EventNames, node?: Node | null): void {
    for (const effect of this.findEffects(names, node)?.effects ?? []) {
      const file = effect?.silent ? undefined : findFile(effect?.sound ?? effect?.music, effect?.bundle);
      // What is packed into other bundles is nowhere until one of them has loaded.
      const isSomewhere = file?.isLoaded() || !bundles[file?.bundleName ?? '']?.virtual;
      if (file && isSomewhere) vandrel.bundleLoader.ensureSoundsLoaded(file);
    }
  }

  stop(handle?: FireHandle): void {
    const { audio, timeouts } = vandrel;
    for (const entry of handle?.handles ?? []) {
      timeouts.clearTimeout(entry.timeoutId);
      entry.timeoutId = undefined;
      if (entry.kind === 'sound') audio.stopSound(entry.sound);
      // The next scene may play its own by now.
      if (entry.kind !== 'music' || !entry.music || audio.disk !== entry.disk) continue;
      entry.music = false;
      if (entry.fadeOut) audio.fadeOutAndEject(entry.fadeOut);
      else audio.eject();
    }
  }
}

/** The answer of the nearest node that has one. */
function findOnNodes(event: string, start: Node | null | undefined): EffectRecord[] | undefined {
  const { EffectsComponent } = vandrel;
  for (let node = start; node; node = node.parent) {
    const effects = ComponentMap.get(node, EffectsComponent)?.findEffects(event);
    if (effects?.length) return effects;
  }
  return undefined;
}

function findFile(key: string | undefined, bundle: string | undefined): SoundResource | undefined {
  return key === undefined || bundle === undefined ? undefined : bundles[bundle]?.urls[key];
}

function apply(effect: EffectRecord | null): EffectEntry | undefined {
  if (!effect || effect.silent) return undefined;
  if (effect.sound !== undefined) return applySound(effect);
  if (effect.music !== undefined) return applyMusic(effect);
  return effect.haptic === undefined ? undefined : applyHaptic(effect);
}

function applySound(effect: EffectRecord): SoundEntry | undefined {
  const file = findFile(effect.sound, effect.bundle);
  if (!file?.isLoaded()) return undefined;
  const options: SoundOptions = {};
  if (effect.throttle !== undefined) options.throttle = effect.throttle;
  if (effect.loop) options.loop = true;
  return start({ kind: 'sound' }, effect, (entry: SoundEntry) => {
    entry.sound = vandrel.audio.playSound(file, options);
  });
}

function applyMusic(effect: EffectRecord): MusicEntry | undefined {
  const disk = findFile(effect.music, effect.bundle);
  if (!disk?.isLoaded()) return undefined;
  return start({ kind: 'music', fadeOut: effect.fadeOut, disk }, effect, (entry: MusicEntry) => {
    vandrel.audio.insertDisk(disk);
    if (effect.fadeIn) vandrel.audio.fadeIn(effect.fadeIn);
    entry.music = true;
  });
}

function applyHaptic(effect: EffectRecord): HapticEntry {
  const { haptic } = effect;
  const pattern = typeof haptic === 'number' ? { pattern: haptic } : haptic!;
  return start({ kind: 'haptic' }, effect, () => vandrel.haptics.apply(pattern));
}

/** Now, or after the effect's delay, until when it can be taken back. */
function start<E extends EffectEntry>(entry: E, effect: EffectRecord, run: (entry: E) => void): E {
  const perform = () => {
    entry.timeoutId = undefined;
    if (isKeyHeld('E')) console.log(`effects apply ${entry.kind}`, effect);
    run(entry);
  };
  if (effect.delay) entry.timeoutId = vandrel.timeouts.setTimeout(perform, effect.delay * 1000);
  else perform();
  return entry;
}
