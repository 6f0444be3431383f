import { color, DrawNode, Node } from '#engine';
import { vandrel } from '../../../vandrel';
import { SpPlatformButtons } from '../SpPlatformButtons';
import { kits } from './kits';

/** Covers the scene in white, with the portal's start buttons in the middle. */
export class LoginScreen extends Node {
  static readonly ZORDER = 9999;

  private readonly cover = new DrawNode();
  private readonly buttons: Node;

  constructor(onLoggedIn: () => void) {
    super();
    this.buttons = new SpPlatformButtons(onLoggedIn, () => kits.mobage.ui.open('agreement'));
    this.addChild(this.cover);
    this.addChild(this.buttons);
    this.onResize();
  }

  onResize(): void {
    const { resolution } = vandrel;
    const { x, y, width, height } = resolution.getBgRect();
    this.setContentSize(resolution.getSceneSize());
    this.cover.clear();
    this.cover.drawRect({ x, y }, { x: x + width, y: y + height }, color(255, 255, 255));
    this.buttons.setPosition(this.width / 2, this.height / 2);
  }
}
