import type { FrameHandle } from '#engine';
import { vandrel } from '../../vandrel';
import { DEFAULT_SLOTS, type Slots } from './defaultSkin';

export interface Skin {
  slots: Slots;
  /** Has the skin's pictures. */
  bundle?: string;
}

/**
 * What each slot answers. Whoever asks for a slot names it here from its own file:
 * `declare module '../hud/skins/SkinManager' { interface SkinSlots { sidebarBg: FrameHandle } }`.
 */
export interface SkinSlots {
  /** A skin may replace any icon, under the key of its frame. */
  [frame: `${string}_png`]: FrameHandle;
}

type Question = object;

function answer(slots: Slots, name: string, question?: Question): unknown {
  const slot = slots[name];
  return typeof slot === 'function' ? slot(question) : slot;
}

/**
 * Lets a season or a place restyle the interface: views ask it for their pictures, sounds and ornaments by slot, and use
 * their own when it has none.
 */
export class SkinManager {
  /** By the name of the feature during which they are on, or by a location's id and "_expedition". */
  static readonly SKINS: Record<string, Skin> = { default: { slots: DEFAULT_SLOTS } };
  /** By the name of a skin: links to its own pages. */
  static readonly LINKS: Record<string, Record<string, string>> = {};

  /** The first one that has an answer gives it. */
  active: Skin[] = [];
  readonly defaultSlots = SkinManager.SKINS.default!.slots;

  /** Whoever makes a scene has set the current features just before. */
  update(): void {
    const { meta, config, eventManager } = vandrel;
    const isMergeGame = config.type === 'merge' || config.type === 'merge2';
    const names = [`${meta.selectedLocationId}_expedition`];
    if (!isMergeGame) names.push(...eventManager.listCurrentFeatures());
    else if (eventManager.isActive('xmas')) names.push('xmas');
    this.active = names.flatMap((name) => SkinManager.SKINS[name] ?? []);
  }

  getSlot<Name extends keyof SkinSlots>(name: Name, question?: Question): SkinSlots[Name] | undefined {
    for (const { slots } of this.active) {
      const own = answer(slots, name, question) ?? undefined;
      if (own !== undefined) return own as SkinSlots[Name];
    }
    return answer(this.defaultSlots, name, question) as SkinSlots[Name] | undefined;
  }

  getLink(link: string): string {
    for (const { slots } of this.active) {
      const name = answer(slots, 'skinName') as string | undefined;
      const own = name && SkinManager.LINKS[name]?.[link];
      if (own) return own;
    }
    return link;
  }

  getBundles(): string[] | undefined {
    const names = this.active.flatMap(({ bundle }) => bundle ?? []);
    return names.length ? names : undefined;
  }
}
