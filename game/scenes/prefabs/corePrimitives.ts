/*
 * Registers the basic node types that a prefab may name: plain nodes, scenes, pictures, clipping,
 * drawing, skeletons, texts and nested prefabs. Each registration pairs a factory, which makes the
 * bare node, with a table of setters. buildNode calls the factory first and then goes through the
 * table in key order, so a setter may rely on those above it. What is needed to make the node at
 * all is read by the factory itself. A factory that returns undefined leaves the node out, along
 * with its children.
 */
import './nodeProperties';
import {
  ClippingNode,
  DrawNode,
  type FrameHandle,
  NineSliceSprite,
  Node,
  type Rect,
  Scene,
  type Size,
  Sprite,
  TEXT_ALIGNMENT_CENTER,
  TEXT_ALIGNMENT_LEFT,
  TEXT_ALIGNMENT_RIGHT,
  textureCache,
  VERTICAL_TEXT_ALIGNMENT_BOTTOM,
  VERTICAL_TEXT_ALIGNMENT_CENTER,
  VERTICAL_TEXT_ALIGNMENT_TOP,
} from '#engine';
import { VirtualUrl } from '../../bundles/VirtualUrl';
import { throwAsync } from '../../core/errors';
import { Spine } from '../../media/Spine';
import { createPatternSprite, getScale9Rect, type PatternSize, Scale9Rect } from '../../ui/images';
import { FONTS } from '../../ui/styles/fonts';
import { generateImageText, generateOnlyText } from '../../ui/text/texts';
import { balanceLines } from '../../ui/widgets/fitText';
import { LabelTTF } from '../../ui/widgets/LabelTTF';
import type { BuildContext } from './BuildContext';
import { instantiate, resolveNode } from './build';
import { MemberReader } from './MemberReader';
import { property } from './nodeProperties';
import { resolveParams, resolveProperty } from './references';
import { type Property, registerPrimitive } from './registry';
import { resolveSrc, resolveText } from './values';

type Picture = FrameHandle | string;

/** A whole file is drawn from its address. */
function resolvePicture(value: unknown, context: BuildContext): Picture | undefined {
  // The result is either a frame of an atlas or an address, and the setters below tell them apart
  // by typeof.
  const source = resolveSrc<Picture | VirtualUrl | undefined>(value, context);
  return source instanceof VirtualUrl ? (source.getUrl() as string) : source;
}

function pictureProperty<N extends Node>(show: (node: N, picture: Picture) => void): Property {
  return {
    setter(node, value, context) {
      const picture = resolvePicture(value, context);
      // A source that resolves to nothing leaves the node as its factory made it, empty but still
      // in the tree.
      if (picture) show(node as N, picture);
    },
  };
}

// buildNode also falls back to this type when a description names none or one that is not
// registered, so it must stay registered.
registerPrimitive('node', {}, () => new Node());

// buildNode does not build the children of this type, so none are added here either.
registerPrimitive('scene', {}, () => new Scene());

registerPrimitive(
  'sprite',
  {
    src: pictureProperty<Sprite>((sprite, picture) => {
      if (typeof picture === 'string') sprite.setTexture(textureCache.addImage(picture));
      else sprite.setSpriteFrame(picture);
    }),
  },
  () => new Sprite(),
);

registerPrimitive(
  'scale9',
  {
    src: pictureProperty<NineSliceSprite>((sprite, picture) => {
      if (typeof picture === 'string') sprite.initWithFile(picture);
      else sprite.setSpriteFrame(picture);
    }),
    capInsets: property<keyof typeof Scale9Rect | Rect, NineSliceSprite>((sprite, insets) => {
      // Named insets are computed from the frame, which is why "src" stands above this entry:
      // without a frame a name has no effect. A rectangle is passed on as it is. "TwoPixelXY"
      // applies when the description says nothing.
      const frame = sprite.getSpriteFrame();
      if (typeof insets === 'object') sprite.setCapInsets(insets);
      else if (frame) sprite.setCapInsets(getScale9Rect(frame, Scale9Rect[insets]));
    }, 'TwoPixelXY'),
  },
  () => new NineSliceSprite(),
);

registerPrimitive('pattern', {}, (description, context) => {
  const picture = resolvePicture(description.src, context);
  const size = resolveProperty<PatternSize | undefined>(description.size, context);
  // The size is copied because the resolved object may belong to the description or to a parameter
  // that other nodes share. Without a picture there is no node, and as the root of a prefab that
  // makes instantiate throw.
  return picture ? createPatternSprite(picture, size && { ...size }) : undefined;
});

registerPrimitive(
  'clip',
  { clipping: property<boolean, ClippingNode>((node, on) => node.setClippingEnabled(on), true) },
  () => new ClippingNode(),
);

registerPrimitive('drawNode', {}, (description, context) => {
  const node = new DrawNode();
  const read = new MemberReader(description, context);
  const size = read.value<Size>('contentSize');
  const color = read.color('color');
  // The rectangle runs from the node's origin to its full size. If either the size or the colour
  // is missing, the node is still made, with nothing drawn.
  if (size && color) node.drawRect({ x: 0, y: 0 }, { x: size.width, y: size.height }, color);
  return node;
});

type Animation = string | { name: string; loop?: boolean };

registerPrimitive(
  'spine',
  {
    animation: property<Animation | Animation[], Spine>((spine, animation) => {
      const list = Array.isArray(animation) ? animation : [animation];
      for (const [index, entry] of list.entries()) {
        const { name, loop } = typeof entry === 'string' ? { name: entry } : entry;
        // Unless an entry says otherwise, only the last one loops, so ["open", "idle"] plays
        // "open" once and then repeats "idle". The first entry replaces what track 0 plays and the
        // others queue behind it; a looping entry in the middle needs care for that reason.
        const loops = loop ?? index === list.length - 1;
        if (index === 0) spine.setAnimation(0, name, loops);
        else spine.addAnimation(0, name, loops);
      }
    }),
    skin: property<string, Spine>((spine, skin) => spine.setSkin(skin)),
    timeScale: property<number, Spine>((spine, factor) => spine.setTimeScale(factor)),
  },
  (description, context) => new Spine(resolveSrc(description.src, context)),
);

const ALIGNMENTS: Record<string, number> = {
  left: TEXT_ALIGNMENT_LEFT,
  center: TEXT_ALIGNMENT_CENTER,
  right: TEXT_ALIGNMENT_RIGHT,
};
const VERTICAL_ALIGNMENTS: Record<string, number> = {
  top: VERTICAL_TEXT_ALIGNMENT_TOP,
  center: VERTICAL_TEXT_ALIGNMENT_CENTER,
  bottom: VERTICAL_TEXT_ALIGNMENT_BOTTOM,
};

/** Drawn digits stand in one line, whose height is theirs. */
type AnyText = Node & Partial<Pick<LabelTTF, 'setLineHeight' | 'setFixedHeight'>>;

// The order of the entries matters: the string comes first, then the sizes, then the alignment,
// which breaks lines anew by what the others have set.
registerPrimitive(
  'text',
  {
    src: {
      setter: (node, value, context) => (node as LabelTTF).setString(resolveText(value, context)),
    },
    lineHeight: property<number, AnyText>((text, height) => text.setLineHeight?.(height)),
    dimensions: property<Partial<Size>, LabelTTF>((label, { width = 0, height = 0 }) => {
      // A side that is left out counts as 0, so { width: 300 } becomes 300 by 0.
      label.setDimensions(width, height);
    }),
    fixedHeight: property<boolean, AnyText>((text, on) => text.setFixedHeight?.(on)),
    fitTo: property<Partial<Size>, LabelTTF>((label, { width, height }) => label.fitTo(width, height)),
    alignment: property<string | number, LabelTTF>((label, alignment) => {
      // A number goes to the label unchanged, and a name is looked up. Only the name "center"
      // balances the lines; the engine's constant for the same alignment does not.
      label.setHorizontalAlignment(typeof alignment === 'number' ? alignment : ALIGNMENTS[alignment]!);
      // After its text, its width and its size: the lines of a paragraph in the middle end about equally.
      if (alignment === 'center' && label instanceof LabelTTF) balanceLines(label);
    }),
    verticalAlignment: property<string | number, LabelTTF>((label, alignment) => {
      label.setVerticalAlignment(typeof alignment === 'number' ? alignment : VERTICAL_ALIGNMENTS[alignment]!);
    }),
  },
  (description, context) => {
    const read = new MemberReader(description, context);
    // The font has to be known when the label is made, so it is read here and has no setter. The
    // text starts empty, and the "src" setter fills it in once the node exists.
    const font = read.font('font') ?? FONTS.TEXT!;
    if (!read.value('imageText')) return generateOnlyText('', font);
    return generateImageText('', font, { fixedNumberWidth: read.value('fixedNumberWidth') });
  },
);

/** What was described elsewhere, and handed over as a parameter. */
registerPrimitive('nodeFromSource', {}, ({ src, params }, context) => {
  // The parameters are resolved here, where they were written, but a description is built in the
  // context it came from. A finished node is returned as it is and the parameters are then not
  // used. In both cases buildNode goes on to add this description's own children and components to
  // the result.
  return resolveNode(src, context, resolveParams(params, context));
});

registerPrimitive('prefab', {}, (description, context) => {
  const prefab = resolveSrc<Parameters<typeof instantiate>[0] | undefined>(description.src, context);
  if (!prefab) {
    // The error is reported apart from the build, so a missing prefab costs the screen this one
    // node and its siblings are still built.
    throwAsync(`Prefab not found: ${JSON.stringify(description.src)}`);
    return undefined;
  }
  const params = resolveParams(description.params, context);
  // A nested prefab takes over the theme of the one around it unless it is given its own. If
  // neither has one, the value stays undefined and prepareParams keeps the default that the nested
  // prefab declares. Other parameters count only if the nested prefab declares them.
  params.theme ??= context.params?.theme;
  return instantiate(prefab, params);
});
