import { Node } from '#engine';
import { parseInterval } from '../../core/intervals';
import { Product } from '../../shop/products/Product';
import { PUSHES } from '../../social/pushes/PUSHES';
import { PushHelper } from '../../social/pushes/PushHelper';
import { onClick } from '../../ui/input/pointers';
import { vandrel } from '../../vandrel';
import { STYLE } from './settingsStyles';

/** Two invisible squares on the lower corners, with which a release build's payments and pushes are tried. */
export function addTestZones(content: Node, closeWindow: () => void): void {
  addZone(content, content.width, 'cheap product', () => buyCheapProduct(closeWindow));
  addZone(content, 0, 'send notification', planNotification);
}

function addZone(content: Node, x: number, name: string, onDoubleClick: () => void): void {
  const zone = new Node();
  zone.name = name;
  zone.setAnchorPoint(0.5, 0.5);
  zone.setContentSize(STYLE.testZone.size, STYLE.testZone.size);
  zone.setPosition(x, 0);
  // Below the buttons, whose corners it may reach.
  content.addChild(zone, -1);
  onClick(zone, () => console.log(`${name} click`), { interactiveScale: false, onDoubleClick });
}

function buyCheapProduct(onBought: () => void): void {
  const product = Product.CreateById('cheapProduct');
  if (product) product.buy((isBought) => isBought && onBought());
  else vandrel.notification.create(`\u0421heapProduct not found, payments - ${connector.payments.getName()}`);
}

function planNotification(): void {
  const { notifications } = connector;
  notifications.askPermission(() => {
    const isPermitted = notifications.isPermitted();
    if (isPermitted) PushHelper.sendPush(PUSHES.WELCOME, parseInterval('5 minutes'));
    vandrel.notification.create(
      isPermitted ? 'Test notification scheduled in 5 minutes' : 'Notifications are not permitted',
    );
  });
}
