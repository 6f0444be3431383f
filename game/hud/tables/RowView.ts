import { type FrameHandle, NineSliceSprite, Node, ScaleTo, Sequence, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import type { VirtualJson } from '../../bundles/VirtualJson';
import { addEntries } from '../../core/addEntry';
import { Spine } from '../../media/Spine';
import { CENTER } from '../../scenes/components/alignments';
import { createScale9Sprite, getScale9Rect, Scale9Rect } from '../../ui/images';
import { onClick } from '../../ui/input/pointers';
import { fitToBox, HORIZONTAL } from '../../ui/layout/fitting';
import { forMode } from '../../ui/layout/forMode';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateImageText, generateOnlyText, type TextNode } from '../../ui/text/texts';
import { Avatar } from '../../ui/widgets/Avatar';
import { cutToWidth } from '../../ui/widgets/fitText';
import { Layout } from '../../ui/widgets/Layout';
import { Tooltip } from '../../ui/widgets/Tooltip';
import { vandrel } from '../../vandrel';
import type { RowData, RowId, TableRow } from './TableRow';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    ROW_TEXT: FontStyle;
    ROW_PLAYER_TEXT: FontStyle;
    ROW_SCORE_TEXT: FontStyle;
  }
}

addEntries(FONTS, {
  ROW_TEXT: { size: 40, color: COLORS.COLOR_BROWN, name: 'nostroke' },
  ROW_PLAYER_TEXT: { size: 40, color: COLORS.COLOR_BROWN, name: 'nostroke' },
  ROW_SCORE_TEXT: { size: 40, color: COLORS.WHITE, name: 'nostroke' },
});

const STYLE = defineStyles('RowView', {
  width: 1130,
  height: 135,
  minWidth: 700,
  scenePadding: [100, 250, 250],
  paddingX: 40,
  content: { height: 104, margin: 16, verticalMargin: 16, dy: 0 },
  place: { width: 50, withBadge: { width: 80 } },
  name: { height: 50, dy: 0 },
  avatar: { padding: { x: 6, top: 6, bottom: 6 }, verticalScale: 1 },
  prize: { width: 110, verticalWidth: 110 },
  score: { width: 160, verticalWidth: 140, height: 74, icon: { x: 10 } },
});

const SCORE_ICON_OVERHANG = 32;

export interface RowDesign {
  style: typeof STYLE;
  fonts: Record<'other' | 'player' | 'score', FontStyle>;
}

export interface RowPictures {
  ground: FrameHandle;
  /** Laid over the ground. */
  rim?: FrameHandle;
  /** Under the score, and under the number of a place. */
  score: FrameHandle;
  place?: FrameHandle;
  /** Where the usual one could not be read on `place`. */
  placeFont?: FontStyle;
  /** Among them "badge_<place>" for the places that have a medal. */
  badges: Record<string, FrameHandle | undefined>;
}

export interface RowOptions {
  /** In place of those of the bundle "table". */
  pictures?: RowPictures;
  prizes?: boolean;
  /** Medals for the first places. */
  badges?: boolean;
  /** Outside it the row's tooltips take no taps. */
  clickableArea?: Node;
  /** Key of a text. */
  scoreTooltip?: string;
  width?: number;
  /** Narrower on a narrow scene. */
  dynamicWidth?: boolean;
  /** Stands before the score. */
  dataIcon?: FrameHandle;
  /** Played over that icon when the player's score changes. */
  dataIconAnimation?: VirtualJson;
  dataIconAnimationEffect?: string;
  /** In a debug build a click on the player's row scores in it. */
  mission?: { isRunning(): boolean; update(amount: number): void };
}

const PLAYER_ZORDER = 1000;
const EFFECT_ZORDER = 100;
const LEAST_NAME_SCALE = 0.6;
/** Between the longest name and the prize. */
const NAME_GAP = 10;
const SCORE_FILL = 0.9;
const DEBUG_SCORE = 10;

/** One participant: place, picture, name, prize and score. Its window lists the bundle "table". */
export class RowView<Data extends RowData = RowData> extends NineSliceSprite {
  /** A subclass gives its own measures and fonts here. */
  static getDesign(): RowDesign {
    const fonts = { other: FONTS.ROW_TEXT, player: FONTS.ROW_PLAYER_TEXT, score: FONTS.ROW_SCORE_TEXT };
    return { style: STYLE, fonts };
  }

  readonly id: RowId;
  row: TableRow<Data>;
  readonly options: RowOptions;
  private readonly look: RowPictures;
  private readonly style: RowDesign['style'];
  private readonly fonts: RowDesign['fonts'];
  readonly placeNode = centred(new Node());
  readonly avatar: Avatar;
  readonly nameText: TextNode;
  readonly nameWrapper = centred(new Node());
  prizeNode?: Node;
  readonly scoreNode: Node;
  scoreIcon?: Sprite;
  scoreAmount?: TextNode;
  readonly content: Layout;
  bg?: NineSliceSprite;
  place?: number;
  prizeIcon?: FrameHandle;
  score?: number;

  constructor(row: TableRow<Data>, options: RowOptions = {}) {
    const { pictures = getUsualPictures(row.data.player) } = options;
    super(pictures.ground, getScale9Rect(pictures.ground, Scale9Rect.TwoPixelXY));
    this.look = pictures;
    const { style, fonts } = new.target.getDesign();
    this.style = style;
    this.fonts = fonts;
    this.id = row.id;
    this.row = row;
    this.options = { ...options, prizes: options.prizes ?? true, badges: options.badges ?? true };
    centred(this);
    if (pictures.rim) {
      this.bg = createScale9Sprite(pictures.rim, Scale9Rect.TwoPixelXY);
      this.addChild(this.bg, 1);
    }
    this.createPlace(row.data.place);
    this.updateLocalZOrder();
    this.avatar = this.createAvatar();
    this.nameText = this.createName();
    this.nameWrapper.addChild(this.nameText);
    this.createPrize();
    this.scoreNode = this.createScore();
    const { scoreTooltip = 'ResultTooltip', clickableArea, mission } = options;
    const text = Messages.get(scoreTooltip);
    vandrel.tooltipManager.create(this.scoreNode, { text, location: Tooltip.LOCATION_BELOW, clickableArea });
    const parts = [this.placeNode, this.avatar, this.nameWrapper, this.prizeNode, this.scoreNode];
    this.content = new Layout(parts, { direction: HORIZONTAL });
    this.addChild(this.content);
    if (vandrel.config.debugMode && mission && this.isPlayer()) {
      onClick(this, () => mission.update(DEBUG_SCORE), { filter: () => mission.isRunning() });
    }
    this.onResize();
  }

  isPlayer(): boolean {
    return Boolean(this.row.data.player);
  }

  private getFont(): FontStyle {
    return this.isPlayer() ? this.fonts.player : this.fonts.other;
  }

  protected hasBadge(place?: number): boolean {
    return Object.keys(this.look.badges).includes(`badge_${place}`);
  }

  createPlace(place?: number): Node {
    const { placeNode: node, options } = this;
    const { badges: frames, place: ground, placeFont = this.getFont() } = this.look;
    // Who leads a new race with no point has won nothing yet.
    const hasBadge = options.badges && this.row.score && this.hasBadge(place);
    const badge = hasBadge && new Sprite(frames[`badge_${place}`]);
    const sign = badge || generateImageText(this.row.data.notInTop ? '-' : (place ?? ''), placeFont);
    this.place = place;
    node.removeAllChildren();
    const width = Math.max(this.style.place.width, options.badges ? this.style.place.withBadge.width : 0);
    node.setContentSize(width, this.style.content.height);
    fitToBox(sign, node.getContentSize());
    for (const part of ground && !badge ? [new Sprite(ground), sign] : [sign]) {
      node.addChild(part);
      part.setAlignment(CENTER);
    }
    return node;
  }

  createAvatar(): Avatar {
    const { frames } = bundles.table!;
    const frame = this.isPlayer() ? frames.table_avatar_frame2 : frames.table_avatar_frame;
    const { padding } = this.style.avatar;
    return new Avatar(this.row.data.avatar, { userId: this.id, frame, padding, rounded: true });
  }

  createName(): TextNode {
    return generateOnlyText(this.getShownName(), this.getFont());
  }

  private getShownName(): string {
    const { id, data } = this.row;
    if (data.name) return String(data.name).replace(/\s+/g, ' ');
    return typeof id === 'string' ? `${Messages.get('Player')}_${id.slice(-3)}` : '';
  }

  /** Other players choose their names: one that would shrink until nobody can read it loses its end. */
  private fitName(): void {
    const { nameText: text, nameWrapper } = this;
    const width = nameWrapper.width + this.getRoomBeforePrize() - NAME_GAP;
    // A made-up name differs from the next only by its end.
    const widest = this.row.data.name ? width / LEAST_NAME_SCALE : Number.POSITIVE_INFINITY;
    cutToWidth(text, this.getShownName(), widest);
    fitToBox(text, { width, height: this.style.name.height });
    text.setAlignment({ x: { align: 'left' }, y: { align: 'center', dy: this.style.name.dy } });
  }

  /** What the place of a prize leaves to the name: all when it is empty, else what lies before the icon. */
  private getRoomBeforePrize(): number {
    const { prizeNode, prizeIcon } = this;
    if (!prizeNode || !prizeIcon) return prizeNode?.width ?? 0;
    const icon = prizeNode.children[0]!;
    return this.getMargin() + icon.x - (icon.width * icon.scaleX) / 2;
  }

  private getMargin(): number {
    const { margin, verticalMargin } = this.style.content;
    return vandrel.resolution.isVertical() ? verticalMargin : margin;
  }

  protected getPrizeWidth(): number {
    return pickWidth(this.style.prize);
  }

  createPrize(): Node | undefined {
    const { prizes, clickableArea } = this.options;
    if (!prizes) return undefined;
    const { prizeIcon, prizeRewards: rewards } = this.row.data;
    this.prizeNode ??= centred(new Node());
    const node = this.prizeNode;
    vandrel.tooltipManager.remove(node);
    node.removeAllChildren();
    node.setContentSize(this.getPrizeWidth(), this.style.content.height);
    this.prizeIcon = prizeIcon;
    if (!prizeIcon) return node;
    const icon = new Sprite(prizeIcon);
    fitToBox(icon, node.getContentSize());
    node.addChild(icon);
    icon.setAlignment(CENTER);
    // The icon of the score reaches over the left end of its plate.
    if (this.options.dataIcon) icon.x -= SCORE_ICON_OVERHANG / 2;
    vandrel.tooltipManager.create(node, { rewards, clickableArea });
    return node;
  }

  createScore(): Node {
    const box = createScale9Sprite(this.look.score, Scale9Rect.TwoPixelXY);
    const { dataIcon } = this.options;
    if (dataIcon) {
      this.scoreIcon = new Sprite(dataIcon);
      box.addChild(this.scoreIcon);
    }
    this.scoreAmount = generateImageText('', this.fonts.score);
    box.addChild(this.scoreAmount);
    return box;
  }

  updateRow(row: TableRow<Data>): void {
    const describe = ({ data, score }: TableRow<Data>) => `${!data.notInTop} ${!score}`;
    const looksOther = describe(this.row) !== describe(row);
    this.row = row;
    if (looksOther) this.createPlace(this.place);
    this.updatePlace(row.data.place);
    this.updatePrize();
    this.updateScore(row.score);
  }

  updatePlace(place?: number): void {
    if (place === this.place) return;
    this.createPlace(place);
    this.updateLocalZOrder();
  }

  updateLocalZOrder(): void {
    this.setLocalZOrder(this.isPlayer() ? PLAYER_ZORDER : (this.place ?? 0));
  }

  updatePrize(): void {
    if (this.row.data.prizeIcon === this.prizeIcon) return;
    this.createPrize()?.runAction(pulse(1.1));
    this.fitName();
  }

  updateScore(score?: number, { silent = false } = {}): void {
    const { scoreAmount: amount } = this;
    if (!amount || score === this.score) return;
    this.score = score;
    amount.stopAllActions();
    amount.setScale(1);
    amount.setString(score ?? '');
    this.fitScore(amount);
    if (silent) return;
    amount.runAction(pulse(1.5));
    if (this.isPlayer()) this.playScoreEffect();
  }

  private fitScore(amount: TextNode): void {
    const { scoreNode: box, scoreIcon: icon } = this;
    const left = icon ? icon.x + 0.4 * icon.width : 0;
    amount.setPosition((box.width + left) / 2, box.height / 2);
    amount.fitTo(SCORE_FILL * (box.width - left), SCORE_FILL * box.height);
  }

  private playScoreEffect(): void {
    const { dataIconAnimation, dataIconAnimationEffect, clickableArea = this } = this.options;
    if (!this.scoreIcon || !dataIconAnimation) return;
    clickableArea.addChild(new ScoreEffect(dataIconAnimation, this.scoreIcon), EFFECT_ZORDER);
    if (dataIconAnimationEffect) vandrel.effects.fire(dataIconAnimationEffect);
  }

  onResize(): void {
    const { avatar, prizeNode, scoreNode, scoreAmount, nameWrapper, content, options } = this;
    const { resolution } = vandrel;
    const isVertical = resolution.isVertical();
    fitToBox(avatar, {
      height: this.style.content.height,
      maxScale: isVertical ? this.style.avatar.verticalScale : 1,
    });
    if (prizeNode) fitToBox(prizeNode, { width: this.getPrizeWidth(), height: this.style.content.height });
    if (scoreAmount) {
      scoreNode.setContentSize(pickWidth(this.style.score), this.style.score.height);
      this.scoreIcon?.setPosition(this.style.score.icon.x, scoreNode.height / 2);
      this.updateScore(this.row.score, { silent: true });
      this.fitScore(scoreAmount);
    }

    let { width = this.style.width } = options;
    const room = resolution.getSceneSize().width - 2 * forMode(this.style.scenePadding);
    if (options.dynamicWidth) width = Math.max(this.style.minWidth, Math.min(width, room));
    this.setContentSize(width, this.style.height);
    this.bg?.setContentSize(width, this.style.height);
    this.bg?.setAlignment(CENTER);

    const margin = this.getMargin();
    let nameWidth = width - 2 * this.style.paddingX;
    for (const part of content.children)
      if (part !== nameWrapper) nameWidth -= part.width * part.scaleX + margin;
    nameWrapper.setContentSize(nameWidth, this.style.height);
    this.fitName();
    content.setOptions({ margin });
    content.setAlignment({ x: { align: 'center' }, y: { align: 'center', dy: this.style.content.dy } });
  }
}

/** Plays once over an icon, above all rows, and goes along when the row moves. */
class ScoreEffect extends Node {
  constructor(
    json: VirtualJson,
    private readonly icon: Node,
  ) {
    super();
    const skeleton = new Spine(json);
    skeleton.setAnimation(0, 'animation');
    skeleton.setCompleteListenerOnce(() => this.scheduleOnce(() => this.removeFromParent()));
    this.addChild(skeleton);
    this.setVisible(false);
    this.scheduleUpdate();
  }

  override update(): void {
    const { icon, parent } = this;
    if (!parent || !icon.parent) return;
    const { x, y } = parent.convertToNodeSpace(icon.parent.convertToWorldSpace(icon));
    this.setPosition(x, y);
    this.setVisible(x >= 0 && x <= parent.width && y >= 0 && y <= parent.height);
  }
}

function getUsualPictures(isPlayer?: boolean): RowPictures {
  const { frames } = bundles.table!;
  return isPlayer
    ? {
        ground: frames.row_you_png!,
        rim: frames.row_you_frame_png,
        score: frames.amount_bg_you_png!,
        badges: frames,
      }
    : { ground: frames.row_player_png!, score: frames.amount_bg_png!, badges: frames };
}

function centred<T extends Node>(node: T): T {
  node.setAnchorPoint(0.5, 0.5);
  return node;
}

function pickWidth({ width, verticalWidth }: { width: number; verticalWidth: number }): number {
  return vandrel.resolution.isVertical() ? verticalWidth : width;
}

function pulse(scale: number): Sequence {
  return new Sequence(new ScaleTo(0.2, scale), new ScaleTo(0.2, 1));
}
