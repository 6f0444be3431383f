import { Node, Sprite } from '#engine';
import { bundles } from '../../../bundles/catalogue';
import { Messages } from '../../../bundles/Messages';
import { createParagraph, NARROW_FRAME } from '../../../scenes/windows/parts';
import { TurningWindow } from '../../../scenes/windows/TurningWindow';
import { createScale9Sprite, Scale9Rect } from '../../../ui/images';
import { onClick } from '../../../ui/input/pointers';
import { forMode } from '../../../ui/layout/forMode';
import { DIR_VERTICAL, SCROLLS } from '../../../ui/scroll/directions';
import { ScrollView } from '../../../ui/scroll/ScrollView';
import { FONTS } from '../../../ui/styles/fonts';
import { defineStyles } from '../../../ui/styles/styles';
import { generateOnlyText } from '../../../ui/text/texts';
import { Avatar } from '../../../ui/widgets/Avatar';
import { Button } from '../../../ui/widgets/Button';
import { cutToWidth } from '../../../ui/widgets/fitText';
import { WrapGridLayout } from '../../../ui/widgets/WrapGridLayout';
import { levels, vandrel } from '../../../vandrel';
import type { Friend } from '../Friends';
import { REQUEST_TYPE_IDS } from '../requestTypes';

const STYLE = defineStyles('SelectFriendWindow', {
  columns: [3, 5, 6],
  /** Sideways a phone shows everything smaller. */
  scale: [1, 1, 1.4],
  height: [820, 760, 700],
  margin: { x: 12, y: 12 },
  padding: { x: 26, y: 20 },
  tile: { width: 190, height: 226 },
  avatar: { height: 134, dy: 24 },
  name: { width: 166, height: 44, dy: -66, leastScale: 0.62 },
  mark: { x: { align: 'right', dx: 6 }, y: { align: 'top', dy: 6 } } as const,
  text: { width: 600 },
  button: { width: 300, height: 110 },
});

/** Names of the social network's dialogs. */
const DIALOGS: Record<number, string> = {
  [REQUEST_TYPE_IDS.TYPE_ASK_COINS]: 'askCoinsRequest',
  [REQUEST_TYPE_IDS.TYPE_SENT_COINS]: 'sendCoinsRequest',
};

/** Asks to which friends a gift goes, or a wish for one. Those who have had a request today are left in peace. */
export class SelectFriendWindow extends TurningWindow<[type: number]> {
  /** A platform may allow fewer at a time. */
  static MAX_SELECTED = 10;

  private readonly selected = new Set<string>();
  private readonly marks = new Map<string, Node>();
  private sendButton?: Button;

  override listBundles(): string[] {
    return ['request_center', 'checkbox'];
  }

  override onWindowLoaded(): void {
    levels.friendSorter.update();
    const content = this.createContent();
    this.sendButton = this.marks.size ? this.createSendButton() : undefined;
    super.onWindowLoaded({
      name: 'selectfriendwindow',
      title: Messages.get('SelectFriendWindow.title'),
      content,
      ...(this.sendButton
        ? { buttons: [this.sendButton] }
        : { button: { ...STYLE.button, text: Messages.get('OK') } }),
      styles: NARROW_FRAME,
    });
  }

  private createSendButton(): Button {
    const button = new Button({
      ...STYLE.button,
      text: Messages.get('Send'),
      onClicked: () => this.send(),
    });
    button.disable();
    return button;
  }

  protected createContent(): Node {
    const { friendSorter } = levels;
    const friends = friendSorter.listActiveFriends().filter(({ id }) => friendSorter.canUse(id));
    if (!friends.length) return createParagraph('SelectFriendWindow.empty', { width: STYLE.text.width });
    const { margin, padding, columns, height, scale } = STYLE;
    const grid = new WrapGridLayout(
      friends.map((friend) => this.createTile(friend)),
      { columns: Math.min(friends.length, forMode(columns)), margin, padding },
    );
    grid.setScale(forMode(scale));
    const box = new Node();
    box.setContentSize(grid.width * grid.scaleX, grid.height * grid.scaleY);
    box.addChild(grid);
    grid.setPosition(box.width / 2, box.height / 2);
    const list = new ScrollView(box, { direction: DIR_VERTICAL });
    list.setContentSize(box.width, Math.min(box.height, forMode(height)));
    list.scrollTo(SCROLLS.UPPER_LEFT);
    return list;
  }

  private createTile(friend: Friend): Node {
    const { tile, avatar: picture, name, mark: place } = STYLE;
    const view = createScale9Sprite(
      bundles.request_center!.frames.friend_message_bg_png!,
      Scale9Rect.TwoPixelXY,
    );
    view.setContentSize(tile.width, tile.height);
    const avatar = new Avatar(friend);
    avatar.setScale(picture.height / avatar.height);
    const label = generateOnlyText('', FONTS.FRIEND_REQUEST_TEXT!);
    cutToWidth(label, friend.name ?? '', name.width / name.leastScale);
    label.fitTo(name.width, name.height);
    for (const [part, dy] of [[avatar, picture.dy] as const, [label, name.dy] as const]) {
      view.addChild(part);
      part.setPosition(tile.width / 2, tile.height / 2 + dy);
    }
    const mark = new Sprite(bundles.checkbox!.frames.check_mark_png);
    this.marks.set(friend.id, mark);
    view.addChild(mark);
    mark.setAlignment(place);
    mark.setVisible(this.selected.has(friend.id));
    onClick(view, () => this.toggle(friend.id));
    return view;
  }

  /** One choice too many takes the place of the first. */
  private toggle(id: string): void {
    const { selected, marks, sendButton } = this;
    if (!selected.delete(id)) selected.add(id);
    if (selected.size > SelectFriendWindow.MAX_SELECTED) {
      const [first] = selected;
      selected.delete(first!);
    }
    for (const [friend, mark] of marks) mark.setVisible(selected.has(friend));
    if (selected.size) sendButton?.enable();
    else sendButton?.disable();
  }

  private send(): void {
    const [type] = this._windowArgs;
    this.close();
    vandrel.requests.send([...this.selected], DIALOGS[type]!, undefined, (code, recipients) => {
      if (code === connector.CODE_CANCELLED) return;
      for (const id of recipients) levels.friendRequests.sendServerRequest(id, type);
    });
  }
}
