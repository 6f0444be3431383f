import type { Node } from '#engine';
import { vandrel } from '../../vandrel';
import { VandrelWindow } from './VandrelWindow';

/** A window whose content is arranged differently in each layout: it is built anew when the phone is turned. */
export abstract class TurningWindow<Args extends unknown[] = []> extends VandrelWindow<Args> {
  private builtMode?: number;

  protected abstract createContent(): Node;

  override buildWindow(...params: Parameters<VandrelWindow['buildWindow']>): void {
    this.builtMode = vandrel.resolution.mode;
    super.buildWindow(...params);
  }

  override onResize(): void {
    super.onResize();
    const isTurned = this.builtMode !== undefined && this.builtMode !== vandrel.resolution.mode;
    if (isTurned && !this.closed) this.rebuildWindow(this.createContent());
  }
}
