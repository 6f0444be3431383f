import type { Color, Node } from '#engine';
import type { VirtualResource } from '../../bundles/VirtualResource';
import { HORIZONTAL, VERTICAL } from '../../ui/layout/fitting';
import type { FontStyle } from '../../ui/styles/fonts';
import type { ButtonSkin } from '../../ui/widgets/buttonStyles';
import type { CustomIcons } from '../../ui/widgets/textIcons';
import { vandrel } from '../../vandrel';
import type { BuildContext, NodeDescription } from './BuildContext';
import { checkCondition, resolveNode } from './build';
import { resolveCallback, resolveProperty } from './references';
import {
  resolveButtonType,
  resolveColor,
  resolveFont,
  resolveIcons,
  resolveSrc,
  resolveText,
} from './values';

/** For factories of node types: the members of a description, each read as what it is meant to be. */
export class MemberReader {
  constructor(
    readonly description: NodeDescription,
    readonly context: BuildContext,
  ) {}

  /** As written; no reference is followed. */
  literal<T>(name: string): T | undefined {
    return (this.description[name] as T | null) ?? undefined;
  }
  value<T>(name: string): T | undefined {
    return resolveProperty<T | null>(this.description[name], this.context) ?? undefined;
  }
  text(name: string): string | undefined {
    return resolveText(this.description[name], this.context) ?? undefined;
  }
  font(name: string): FontStyle | undefined {
    return resolveFont(this.description[name], this.context);
  }
  color(name: string): Color | undefined {
    return resolveColor(this.description[name], this.context) ?? undefined;
  }
  asset<T = VirtualResource>(name: string): T | undefined {
    return resolveSrc<T | null>(this.description[name], this.context) ?? undefined;
  }
  icons(name: string): CustomIcons | undefined {
    return resolveIcons(this.description[name], this.context);
  }
  skin(name: string): ButtonSkin | undefined {
    return resolveButtonType(this.description[name], this.context);
  }
  handler<F extends (...args: never[]) => unknown = () => void>(name: string): F | undefined {
    return resolveCallback<F | null>(this.description[name], this.context) ?? undefined;
  }
  /** A node that is described in place, unless its own condition fails. */
  node(name: string): Node | undefined {
    const description = this.literal<NodeDescription>(name);
    if (!description || !checkCondition(description, this.context)) return undefined;
    return resolveNode(description, this.context);
  }
  /** "roomy" is a column, but a row on a phone held sideways, which has no height for a column. */
  direction(name: string): number {
    const direction = this.value(name);
    const isColumn =
      direction === 'vertical' || (direction === 'roomy' && !vandrel.resolution.isHorizontal());
    return isColumn ? VERTICAL : HORIZONTAL;
  }
}
