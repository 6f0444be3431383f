import { MoveTo, Node, type Point, ScaleTo } from '#engine';
import { TurningWindow } from '../../scenes/windows/TurningWindow';
import { defineStyles } from '../../ui/styles/styles';
import { matchLabels } from '../../ui/widgets/Button';
import { Layout } from '../../ui/widgets/Layout';
import { levels, vandrel } from '../../vandrel';
import type { FriendRequest, RequestId } from './FriendRequest';
import type { FriendRequestView } from './FriendRequestView';

const STYLE = defineStyles('FriendRequestsWindow', { margin: 24, wide: { scale: 1.7, top: 100 } });
const MOVE_TAG = 1;

/**
 * A column of requests, or two side by side on a wide screen. When one goes, those after it move up and the next that
 * waits comes in at the end.
 */
export class FriendRequestsWindow extends TurningWindow<[]> {
  static readonly MAX_SHOW_REQUESTS = 4;

  /** The last one first. */
  requestsViews!: FriendRequestView[];
  pendingViews!: FriendRequestView[];
  /** Places of the shown cards. A card may be on its way to its place when the next one goes. */
  private places!: Point[];

  override listBundles(): string[] {
    return ['request_center'];
  }

  override onWindowLoaded(): void {
    super.onWindowLoaded({
      name: 'friendrequestswindow',
      content: this.createContent(),
      noBackground: true,
      loginOrInvite: true,
      notCloseByTouchInShadow: true,
    });
  }

  override onClose(): void {
    vandrel.toolbar.updateItems();
  }

  getMoveTime(): number {
    return 0.3;
  }

  /**
   * A phone held sideways shows everything small, and has room for more than the cards. There the cross of the last card
   * would stand so close to the window's that one could be taken for the other.
   */
  protected createContent(): Node {
    const views = this.createViews();
    if (!vandrel.resolution.isHorizontal()) return new Layout([views]);
    const { scale, top } = STYLE.wide;
    views.setScale(scale);
    return new Layout([views], { padding: { top } });
  }

  createViews(): Node {
    const views = levels.friendRequests.notProcessed.flatMap(
      (request) => this.createRequestView(request) ?? [],
    );
    this.requestsViews = views.slice(0, FriendRequestsWindow.MAX_SHOW_REQUESTS);
    this.pendingViews = views.slice(FriendRequestsWindow.MAX_SHOW_REQUESTS);

    const content = new Node();
    content.setAnchorPoint(0.5, 0.5);
    for (const view of views) content.addChild(view);
    for (const view of this.pendingViews) view.setVisible(false);
    matchLabels(views.map(({ answer }) => answer));
    this.placeViews(content);
    return content;
  }

  private placeViews(content: Node): void {
    const { requestsViews } = this;
    const [{ width, height } = { width: 0, height: 0 }] = requestsViews;
    const columns = vandrel.resolution.isHorizontal() ? Math.min(2, requestsViews.length) : 1;
    const rows = Math.ceil(requestsViews.length / columns) || 0;
    const sizeOf = (count: number, size: number) => Math.max(0, count * (size + STYLE.margin) - STYLE.margin);
    content.setContentSize(sizeOf(columns, width), sizeOf(rows, height));
    this.places = requestsViews.map((_view, index) => {
      const order = requestsViews.length - 1 - index;
      return {
        x: width / 2 + (order % columns) * (width + STYLE.margin),
        y: content.height - height / 2 - Math.floor(order / columns) * (height + STYLE.margin),
      };
    });
    for (const [index, view] of requestsViews.entries()) view.setPosition(this.places[index]!);
  }

  createRequestView(request: FriendRequest): FriendRequestView | undefined {
    const View = request.getView();
    return View && new View(request, this, () => this.closeGap(request.getId()));
  }

  getRequestIdViewOrder(id: RequestId): number | undefined {
    const index = this.requestsViews.findIndex(({ model }) => model.getId() === id);
    return index < 0 ? undefined : index;
  }

  private closeGap(id: RequestId): void {
    const gap = this.getRequestIdViewOrder(id);
    if (gap === undefined) {
      // A reply that was on its way when the window was built anew.
      this.pendingViews = this.pendingViews.filter(({ model }) => model.getId() !== id);
      return;
    }
    const { requestsViews, places } = this;
    requestsViews.splice(gap, 1);
    const arriving = this.pendingViews.shift();
    const lowest = arriving ? places[0]! : places.shift()!;
    if (arriving) {
      requestsViews.unshift(arriving);
      arriving.setPosition(lowest.x, lowest.y);
      arriving.setVisible(true);
      arriving.setScale(0);
      arriving.runAction(new ScaleTo(this.getMoveTime(), 1));
    }
    for (const [index, view] of requestsViews.entries()) {
      const { x, y } = places[index]!;
      if (view.x === x && view.y === y) continue;
      view.stopActionByTag(MOVE_TAG);
      view.runAction(new MoveTo(this.getMoveTime(), x, y)).setTag(MOVE_TAG);
    }
    if (!requestsViews.length) this.close();
  }
}
