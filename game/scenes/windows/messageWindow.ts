import { forMode } from '../../ui/layout/forMode';
import { balanceLines } from '../../ui/widgets/fitText';
import type { LabelTTF } from '../../ui/widgets/LabelTTF';
import type { Layout } from '../../ui/widgets/Layout';
import { ScriptComponent } from '../components/ScriptComponent';
import { PrefabWindowController } from './PrefabWindowController';
import { type Persons, WindowPersons } from './WindowPersons';
import { animateFrame } from './windowAnimations';

/** What the prefab windows of a text and a button share. Their bundles' plugins derive from these. */

/** Children follow a new layout before their parents, so the frame is laid around the new width. */
export abstract class MessageWindowText extends ScriptComponent<object, LabelTTF> {
  /** For each layout. Wider than an upright screen, the text would shrink the whole window. */
  protected abstract readonly widths: readonly number[];
  protected abstract readonly height: number;
  /** Without the breaks of one layout. */
  declare text: string;

  override onAttach(): void {
    this.text = this.node.getString();
  }

  override onResize(): void {
    const { node } = this;
    node.setString(this.text);
    node.setDimensions(forMode(this.widths), 0);
    node.fitTo(0, this.height);
    balanceLines(node);
    (node.parent as Layout).reshape();
  }
}

export abstract class MessageWindowController extends PrefabWindowController<{ args: unknown }> {
  declare persons: WindowPersons;

  protected abstract getPerson(): Persons;

  override onReady(): void {
    const background = this.find('background')!;
    this.persons = new WindowPersons(this.getPerson(), this.view, [background]);
    animateFrame(this.view, background);
  }

  override onAfterResize(): void {
    this.persons.update();
  }

  override onShow(): void {
    super.onShow();
    this.persons.showUp();
  }
}
