import {
  ComponentMap,
  formatAmount,
  Messages,
  Prefab,
  PrefabBuilder,
  ScriptComponent,
  vandrel,
  vandrelEvents,
  WindowComponent,
  type WindowNode,
} from '#game';

const { resolveProperty } = PrefabBuilder;

type Amounts = { hard?: number; soft?: number };

class SoftConversionWindowPropertySource extends ScriptComponent<{ args: unknown; view: unknown }> {
  declare view: WindowNode;
  declare before: Amounts;

  override onCreate(): void {
    this.view = resolveProperty(this.options.view, this.context);
    this.before = resolveProperty<[Amounts?] | undefined>(this.options.args, this.context)?.[0] ?? {};
  }

  getBeforeText(): string {
    const { hard = 0, soft = 0 } = this.before;
    return Messages.get('SoftConversionWindow.Label', {
      oldHard: formatAmount(hard),
      oldSoft: formatAmount(soft),
    });
  }

  getAfterText(): string {
    return `${vandrel.user.gold}@@!`;
  }

  closeButtonClicked(): void {
    ComponentMap.get(this.view, WindowComponent)!.closeWindow();
  }
}

class SoftConversionWindowController extends ScriptComponent {
  override onAttach(): void {
    vandrel.metrics.logEvent(vandrelEvents.SOFT_CONVERSION_WINDOW);
  }

  override onShow(): void {
    vandrel.effects.fire('ui.window.open', this.node);
  }

  override onClose(): void {
    vandrel.effects.fire('ui.window.close', this.node);
  }
}

const components = { SoftConversionWindowPropertySource, SoftConversionWindowController };

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
