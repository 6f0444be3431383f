/*
 * Finds which pictures a skeleton can draw and how badly their drawn sizes differ from their own.
 * analyze collects the pictures from the skeleton's data, then getPreviewSeverity goes through the
 * node's own animations with each skin and keeps the worst result. getPreviewEntries joins the
 * measured scales with the collected pictures and also serves the preview and the panel.
 */
import type { Animation, Color, Skin } from '#engine';
import { bundles, type Spine, styles } from '#game';
import { getAnimationScales, isSlotBox, type RegionGroup, type Severity } from './scales';

export interface ImageRecord {
  name: string;
  path?: string;
  region: string;
}

export type Images = Map<string, ImageRecord>;
export type PreviewEntry = RegionGroup & { image: ImageRecord };

export interface Analysis {
  images: Images;
  /** The worst of all animations and skins; undefined when all is well. */
  severity?: Severity;
}

/**
 * The highest severity, at which the search can stop.
 */
const WORST = 3;

export function getSeverityColor(severity: Severity): Color | undefined {
  const { YELLOW, ORANGE, COLOR_RED } = styles.COLORS;
  return [undefined, YELLOW, ORANGE, COLOR_RED][severity];
}

export function listOwnAnimations(node: Spine): Animation[] {
  return node.spine.data.animations.filter(({ name }) => !node.isExternal(name));
}

export function getPreviewEntries(
  node: Spine,
  images: Images,
  animation: Animation | undefined,
  skin: Skin | undefined,
): Map<string, PreviewEntry> {
  const entries = new Map<string, PreviewEntry>();
  for (const [region, group] of getAnimationScales(node.spine, animation, skin)) {
    const image = images.get(region);
    // Regions that analyze didn't collect, such as those of slot boxes, are left out.
    if (image) entries.set(region, { ...group, image });
  }
  return entries;
}

export function getPreviewSeverity(node: Spine, images: Images): Severity | undefined {
  if (!images.size) return undefined;
  const animations = listOwnAnimations(node);
  let worst: Severity = 0;
  // Without own animations the setup pose is still examined, once for each skin.
  for (const animation of animations.length ? animations : [undefined]) {
    for (const skin of node.spine.data.skins) {
      for (const { severity } of getPreviewEntries(node, images, animation, skin).values()) {
        if (severity === WORST) return WORST;
        if (severity > worst) worst = severity;
      }
    }
  }
  // Severity 0 becomes undefined, which callers take as nothing to mark.
  return worst || undefined;
}

export function analyze(node: Spine): Analysis {
  const { jsonName, data } = node;
  const paths = typeof jsonName === 'string' ? undefined : bundles[jsonName.bundleName]?.meta.originalPaths;
  const images: Images = new Map();
  for (const slot of data.slots ?? []) {
    if (isSlotBox(slot.bone)) continue;
    for (const skin of Object.values(data.skins ?? {})) {
      for (const [key, attachment] of Object.entries(skin[slot.name] ?? {})) {
        // An attachment without a type is a region in Spine's format. Meshes and other kinds are
        // skipped.
        if ((attachment.type ?? 'region') !== 'region') continue;
        const region = attachment.path ?? attachment.name ?? key;
        // Without known paths the region serves as the name. Otherwise it is the last part of the
        // path: 'hud/hero/tail_png' gives 'tail_png'.
        const path = paths?.[region];
        // The packer names a region after the key of its picture, which is what an artist searches for.
        images.set(region, { name: path?.split(/[/\\]/).pop() ?? region, path, region });
      }
    }
  }
  return { images, severity: getPreviewSeverity(node, images) };
}
