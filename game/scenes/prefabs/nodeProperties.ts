/*
 * Fills the shared NODE_PROPERTIES table with the setters that carry members of a node description
 * over to the built node. Each setter first resolves its raw value, which may be a reference,
 * against the build context, and then applies the result. The table has to be filled before a node
 * type is registered, because registerPrimitive copies the entries at that moment, keeping the
 * order written here.
 */
import type { Node, Point, Size } from '#engine';
import { isRecord } from '../../core/records';
import { applyHover, onClick } from '../../ui/input/pointers';
import { cleanupBorder, debugBorder } from '../../ui/layout/debugBorder';
import { type Box, fitToBox } from '../../ui/layout/fitting';
import { describeNode } from './build';
import { resolveCallback, resolveProperty } from './references';
import { NODE_PROPERTIES, type Property } from './registry';

interface LayoutItem extends Node {
  layoutOffset?: Partial<Point>;
}

/** A property whose reference may well lead to nothing: the node then stays as it is. */
export function property<T, N extends Node = LayoutItem>(
  apply: (node: N, value: T) => void,
  defaultValue?: T,
): Property {
  return {
    default: defaultValue,
    setter(node, value, context) {
      const found = resolveProperty<T | null | undefined>(value, context);
      // Zero, false and an empty string still reach `apply`; only null and undefined leave the
      // node alone.
      if (found !== undefined && found !== null) apply(node as N, found);
    },
  };
}

/** In the order in which they are applied. */
Object.assign(NODE_PROPERTIES, {
  anchorPoint: property<Point>((node, anchor) => node.setAnchorPoint(anchor), { x: 0.5, y: 0.5 }),
  rotation: property<number>((node, degrees) => node.setRotation(degrees)),
  contentSize: property<Partial<Size>>((node, { width, height }) => {
    // A missing or zero side keeps the node's present one, so { width: 7 } changes the width
    // alone.
    node.setContentSize(width || node.width, height || node.height);
  }),
  zOrder: property<number>((node, zOrder) => node.setLocalZOrder(zOrder)),
  position: {
    setter(node, value, context) {
      const position = resolveProperty<Point | undefined>(value, context);
      if (!position) return;
      if (Array.isArray(position) || isRecord(position.x) || isRecord(position.y)) {
        const name = describeNode(context);
        throw new Error(`node ${name}: position is aligned or per mode, declare AlignmentComponent`);
      }
      node.setPosition(position);
    },
  },
  scale: {
    setter(node, value, context) {
      const scale = resolveProperty<number | Point | undefined>(value, context);
      if (Array.isArray(scale)) {
        throw new Error(`node ${describeNode(context)}: scale is per mode, declare ScaleComponent`);
      }
      // The test is on the type, so a scale of 0 is applied and not taken for a missing one.
      if (typeof scale === 'number') {
        node.setScale(scale);
        node.baseScale = scale;
      } else if (scale) {
        node.setScale(scale.x, scale.y);
        node.baseScaleX = scale.x;
        node.baseScaleY = scale.y;
      }
    },
  },
  layoutOffset: property<Partial<Point>>((node, offset) => {
    node.layoutOffset = offset;
  }),
  fitToBox: property<Box>(fitToBox),
  cascadeOpacity: property<boolean>((node, on) => {
    // A false value does nothing here; it does not switch cascading off again.
    if (on) node.setCascadeOpacityEnabledRecursively();
  }),
  opacity: property<number>((node, opacity) => node.setOpacity(opacity)),
  visible: {
    // Does without property(), since here null and undefined have to act too: both hide the node.
    setter: (node, value, context) => node.setVisible(Boolean(resolveProperty(value, context))),
  },
  onClicked: {
    setter(node, value, context) {
      const onClicked = resolveCallback<(() => void) | undefined>(value, context);
      if (!onClicked) return;
      const options = context.config?.options as object | undefined;
      // Hover and click each get a copy of the options, so neither can add to or replace members
      // in the description.
      applyHover(node, { ...options });
      onClick(node, onClicked, { ...options });
    },
  },
  dynamicPosition: {
    setter(node, value, context) {
      node.updateDynamicPosition = resolveCallback(value, context);
    },
  },
  name: property<string>((node, name) => {
    node.name = name;
  }),
  tags: property<readonly string[]>((node, tags) => {
    // Assigned one after the other: after ['a', 'b'] the node's tag reads 'b'.
    for (const tag of tags) node.tag = tag;
  }),
  debugBorder: property<boolean>((node, on) => (on ? debugBorder : cleanupBorder)(node)),
} satisfies Record<string, Property>);
