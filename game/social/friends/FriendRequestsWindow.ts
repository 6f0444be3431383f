import { MoveTo, Node, type Point, ScaleTo } from '#engine';
import { TurningWindow } from '../../scenes/windows/TurningWindow';
import { defineStyles } from '../../ui/styles/styles';
import { Avatar } from '../../ui/widgets/Avatar';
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

  /** The last one first. A card is built when its turn has come: a hundred gifts would ask for a hundred photos. */
  requestsViews!: FriendRequestView[];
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

  /** Those that wait for a place, in their order. Some may have come since the window was opened. */
  get pendingIds(): RequestId[] {
    return this.listPending().map((request) => request.getId());
  }

  private listPending(): FriendRequest[] {
    return levels.friendRequests.notProcessed.filter(
      (request) => request.canView() && this.getRequestIdViewOrder(request.getId()) === undefined,
    );
  }

  createViews(): Node {
    this.requestsViews = [];
    const shown = this.listPending().slice(0, FriendRequestsWindow.MAX_SHOW_REQUESTS);
    this.requestsViews = shown.flatMap((request) => this.createRequestView(request) ?? []);

    const content = new Node();
    content.setAnchorPoint(0.5, 0.5);
    for (const view of this.requestsViews) content.addChild(view);
    this.matchAnswers();
    this.loadNextPhotos();
    this.placeViews(content);
    return content;
  }

  private matchAnswers(): void {
    matchLabels(this.requestsViews.map(({ answer }) => answer));
  }

  /** So that they are there when the next cards come in. */
  private loadNextPhotos(): void {
    const next = this.listPending().slice(0, FriendRequestsWindow.MAX_SHOW_REQUESTS);
    Avatar.preload(next.map(({ from }) => vandrel.friends.getById(from)));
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
    if (gap === undefined) return;
    const { requestsViews, places } = this;
    const [gone] = requestsViews.splice(gap, 1);
    const [next] = this.listPending();
    const arriving = next && this.createRequestView(next);
    const lowest = arriving ? places[0]! : places.shift()!;
    if (arriving) {
      requestsViews.unshift(arriving);
      this.matchAnswers();
      this.loadNextPhotos();
      gone!.parent!.addChild(arriving);
      arriving.setPosition(lowest.x, lowest.y);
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
