import type { Node } from '#engine';
import { MissionWindow } from '../../missions';
import { vandrel } from '../../vandrel';
import {
  type LightningRushContent,
  LightningRushHorizontalContent,
  LightningRushVerticalContent,
} from './LightningRushContent';
import type { LightningRush } from './LightningRushLogic';
import { LightningRushWindowController } from './LightningRushWindowController';

/** The table of the hour. Closing it hands over a prize that was won. */
export class LightningRushWindow extends MissionWindow {
  readonly controller = new LightningRushWindowController(this.mission as LightningRush);
  board?: LightningRushContent;

  override listBundles(): string[] {
    return [...super.listBundles(), 'lighting_rush', 'tablerow_icons'];
  }

  protected override createContent(): Node {
    const isUpright = vandrel.resolution.isVertical();
    this.board = new (isUpright ? LightningRushVerticalContent : LightningRushHorizontalContent)(this, {});
    return this.board;
  }

  override rebuildWindow(content: Node): void {
    super.rebuildWindow(content);
    this.controller.eventBus.trigger('contentChanged');
  }

  override onShow(): void {
    super.onShow();
    this.controller.onShow();
  }

  override onHide(): void {
    super.onHide();
    this.controller.onHide();
  }

  override onClose(): void {
    this.controller.onClose();
    super.onClose();
  }
}
