import { resolveProperty } from '../prefabs/references';
import { registerComponent } from '../prefabs/registry';
import { BaseComponent } from './BaseComponent';

/** Gives effects a sound or vibration of their own for everything below its node. */
export class EffectsComponent extends BaseComponent<{ map?: Record<string, unknown> }> {
  private effects!: Record<string, unknown>;

  override onCreate(): void {
    const { options, context } = this;
    this.effects = Object.fromEntries(
      Object.entries(options.map ?? {}).map(([name, effect]) => [name, resolveProperty(effect, context)]),
    );
  }

  findEffects(name: string): object[] | undefined {
    const found = this.effects[name] as object | object[] | undefined;
    return found && (Array.isArray(found) ? found : [found]);
  }
}

registerComponent('EffectsComponent', EffectsComponent);
