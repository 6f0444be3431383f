import type { Node } from '#engine';
import { ComponentMap } from '../../media/ComponentMap';
import { BaseComponent } from '../../scenes/components/BaseComponent';
import { resolveProperty } from '../../scenes/prefabs/references';
import { ControlButtonComponent } from './ControlButtonComponent';
import { type ControlButton, ControlButtons } from './ControlButtons';

type Theme = Record<string, object>;

/** The row of round buttons: what the prefab asks while it builds them. */
export class ControlButtonsComponent extends BaseComponent<{ theme?: unknown }> {
  /** By the name of the button. */
  declare theme?: Theme;

  override onCreate(): void {
    this.theme = resolveProperty(this.options.theme, this.context);
  }

  listItems(): ControlButton[] {
    return ControlButtons.list;
  }

  isAvailableOnScene({ item }: { item: ControlButton }): boolean {
    return item.isAvailableOnScene();
  }

  getButtonParams({ item }: { item: ControlButton }): { logic: ControlButton; theme: object } {
    const { name, buttonType, icon } = item;
    return { logic: item, theme: { buttonType, icon, ...this.theme?.[name] } };
  }

  getButtons(): readonly Node[] {
    return this.node.children;
  }

  findButton(logic: ControlButton): Node | undefined {
    return this.getButtons().find((button) => componentOf(button)?.logic === logic);
  }

  refresh(): void {
    for (const button of this.getButtons()) componentOf(button)?.refresh();
  }
}

function componentOf(button: Node): ControlButtonComponent | undefined {
  return ComponentMap.get(button, ControlButtonComponent);
}
