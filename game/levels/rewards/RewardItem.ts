import {
  type Action,
  type AlignmentRule,
  type AxisPlace,
  CallFunc,
  DelayTime,
  easeIn,
  easeOut,
  FadeIn,
  FadeOut,
  type FrameHandle,
  Hide,
  MoveTo,
  Node,
  type Point,
  Sequence,
  type Size,
  Spawn,
} from '#engine';
import { type PaddingLike, padding } from '../../core/geometry';
import { formatAmount } from '../../core/texts';
import { getMovingNode } from '../../media/runningScene';
import type { Spine } from '../../media/Spine';
import { StandartAnimations } from '../../media/StandartAnimations';
import type { CollectRewardOptions, Reward } from '../../player/rewards/Reward';
import { RewardType } from '../../player/rewards/RewardType';
import { CENTER } from '../../scenes/components/alignments';
import { createScale9Sprite } from '../../ui/images';
import { createBox, fitToBox, HORIZONTAL, VERTICAL } from '../../ui/layout/fitting';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { ImageFont } from '../../ui/text/ImageFont';
import { generateTTFText, type TextNode } from '../../ui/text/texts';
import { HelpButton } from '../../ui/widgets/HelpButton';
import { Layout } from '../../ui/widgets/Layout';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    /** Only a skin brings it. */
    REWARDS_LIST_TEXT?: FontStyle;
  }
}

export const REWARDS_LIST_STYLE = defineStyles('RewardsListComponent', {
  helpButton: {
    scale: 0.7,
    alignment: { x: { align: 'right', dx: 30 }, y: { align: 'top', dy: 30 } } as AlignmentRule,
  },
  /** Between the rewards. */
  margin: { x: 30, y: 30 },
  showUp: { startOffsetY: 25 },
  /** Between a reward's icon and its amount. */
  textMargin: 10,
});

type Plate = { image: FrameHandle; size?: Size };

/** How each reward of a list looks. */
export interface RewardItemOptions {
  small?: boolean;
  /** The icon's box. It grows with a wider icon, unless it is `fixedSize`. */
  iconWrap?: Partial<Size> & { fixedSize?: boolean };
  iconBg?: Plate & { iconPosition?: AlignmentRule };
  /** Before the amount: "x" for what is counted, unless told otherwise. */
  prefix?: string;
  noPrefix?: boolean;
  hideTextForSingleReward?: boolean;
  font?: FontStyle;
  /** A box of fixed size for the amount. */
  textWrap?: Size & { alignX?: AxisPlace };
  textBg?: Plate;
  /** The plate follows the amount. */
  textBgPadding?: PaddingLike;
  textBgPosition?: AlignmentRule;
  /** Over the icon, instead of beside it. */
  textPosition?: AlignmentRule;
  textDirection?: number;
  textMargin?: number;
  /** Rays behind the icon. */
  shine?: boolean | Parameters<typeof StandartAnimations.rays>[1];
  help?: boolean | { alignment?: AlignmentRule; scale?: number };
}

export interface CollectItemOptions extends CollectRewardOptions {
  /** The amount and the icon stay. */
  noFadeOut?: boolean;
}

/** What the hand feels of the flight to a counter. */
export const REWARD_HAPTICS = {
  spawnHaptic: 'reward.spawn',
  landHaptic: 'reward.land',
  collectHaptic: 'reward.collect',
};

const FLIGHT_SECONDS = 0.4;
const RISE_SECONDS = 0.6;
const REST_SECONDS = 0.1;
const FADE_SECONDS = 0.75;
/** Without its icon the plate is only a dark spot on what lies behind it. */
const PLATE_FADE_SECONDS = 0.15;
const HELP_ZORDER = 10;

/** One reward of a list: the icon, and how much of it. */
export class RewardItem extends Node {
  /** Absent where the icon says it all. */
  readonly text?: TextNode;
  readonly textBg?: Node;
  private readonly iconPlate?: Node;
  readonly shine?: Spine;
  readonly helpButton?: HelpButton;

  constructor(
    readonly reward: Reward,
    readonly icon: Node,
    /** Height of the tallest icon in the list, so that all amounts stand on one line. */
    iconHeight: number,
    private readonly options: RewardItemOptions,
  ) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    const { iconBg, textBg, shine, help } = options;
    const iconBox = this.wrapIcon(iconHeight);
    if (iconBg) this.iconPlate = putOnPlate(iconBox, iconBg, iconBg.size, iconBg.iconPosition);
    const iconPart = this.iconPlate ?? iconBox;

    const amount = this.getAmountText();
    const font = options.font ?? FONTS.REWARDS_LIST_TEXT ?? FONTS.WINDOW_TEXT!;
    if (amount) this.text = generateTTFText(partThousands(amount, font), font);
    let textPart: Node | undefined = this.text && this.wrapText(this.text);
    if (textPart && textBg) {
      textPart = putOnPlate(textPart, textBg, this.getTextPlateSize(textPart), options.textBgPosition);
      this.textBg = textPart;
    }
    this.arrange(iconPart, textPart);

    if (shine) this.shine = StandartAnimations.rays(iconBox, shine === true ? undefined : shine);
    if (help && reward.hasHelp()) this.helpButton = this.addHelp(iconPart, help === true ? {} : help);
  }

  // Building

  private getAmountText(): string {
    const { reward, options } = this;
    if (options.hideTextForSingleReward && reward.getAmount() === 1) return '';
    const isBare = reward.isCurrency() || (options.noPrefix && !reward.alwaysPrefixed());
    return reward.getText(options.prefix ?? (isBare ? '' : RewardType.DEFAULT_PREFIX));
  }

  private wrapIcon(iconHeight: number): Node {
    const { icon, options } = this;
    const { width, height = iconHeight, fixedSize } = options.iconWrap ?? {};
    const drawn = icon.width * Math.abs(icon.scaleX);
    const box = createBox(fixedSize ? (width ?? drawn) : Math.max(width ?? 0, drawn), height);
    put(icon, box);
    return box;
  }

  private wrapText(text: TextNode): Node {
    const { textWrap } = this.options;
    if (!textWrap) return text;
    const box = createBox(textWrap);
    put(text, box, { x: textWrap.alignX ?? { align: 'center' }, y: { align: 'center' } });
    return box;
  }

  private getTextPlateSize({ width, height }: Node): Size | undefined {
    const { textBg, textBgPadding } = this.options;
    if (textBgPadding === undefined) return textBg?.size;
    const { left, right, top, bottom } = padding(textBgPadding);
    return { width: width + left + right, height: height + top + bottom };
  }

  private arrange(iconPart: Node, textPart?: Node): void {
    const {
      textPosition,
      textDirection = VERTICAL,
      textMargin = REWARDS_LIST_STYLE.textMargin,
    } = this.options;
    const isOver = textPart !== undefined && textPosition !== undefined;
    const direction = textDirection === HORIZONTAL ? HORIZONTAL : VERTICAL;
    const body = new Layout(isOver ? [iconPart] : [iconPart, textPart], { direction, margin: textMargin });
    if (isOver) put(textPart, body, textPosition);
    this.setContentSize(body.getContentSize());
    put(body, this);
  }

  private addHelp(
    iconPart: Node,
    { alignment, scale }: { alignment?: AlignmentRule; scale?: number },
  ): HelpButton {
    const button = new HelpButton({ callback: () => this.reward.showHelp() });
    button.baseScale = scale ?? REWARDS_LIST_STYLE.helpButton.scale;
    button.setScale(button.baseScale);
    button.setLocalZOrder(HELP_ZORDER);
    put(button, iconPart, alignment ?? REWARDS_LIST_STYLE.helpButton.alignment);
    return button;
  }

  // On the screen

  /** Comes out of the source, or rises a little. */
  showUp(done?: () => void, source?: Node): void {
    const { shine } = this;
    const place = this.getPosition();
    const seconds = source ? FLIGHT_SECONDS : RISE_SECONDS;
    const start: Point = source
      ? this.getRelativeCoordinates(source)
      : { x: place.x, y: place.y - REWARDS_LIST_STYLE.showUp.startOffsetY };
    shine?.setVisible(false);
    this.setCascadeOpacityEnabledRecursively();
    this.setOpacity(0);
    this.setPosition(start);
    const move = new MoveTo(seconds, place).easing(source ? easeIn(2) : easeOut(2));
    const showRays = new CallFunc(() => shine?.setAnimationAndIdleAfter('open', 'idle'));
    const steps = [
      new Spawn(move, new FadeIn(seconds).easing(easeIn(2))),
      new DelayTime(REST_SECONDS),
      showRays,
    ];
    // Whoever waits for the list must go on, also when the list is gone before.
    this.runAction(new Sequence(steps).setFinalize(done));
  }

  /** The flight to the counter; what stays behind fades away at once. */
  collect({ noFadeOut, ...options }: CollectItemOptions): Action {
    const { reward, icon, iconPlate, shine, text, textBg, helpButton } = this;
    shine?.setAnimation(1, 'close');
    if (!noFadeOut) {
      for (const node of [iconPlate, textBg ?? text, helpButton]) {
        node?.setCascadeOpacityEnabledRecursively();
        const seconds = node === iconPlate ? PLATE_FADE_SECONDS : FADE_SECONDS;
        node?.runAction(new Sequence(new FadeOut(seconds), new Hide()));
      }
    }
    const layer = getMovingNode(this);
    return reward.collectRewardsAction(icon, {
      beginScale: layer ? Node.AdjustScaleTo(icon, layer).y : undefined,
      keepSource: Boolean(noFadeOut),
      effect: reward.descriptor.getCollectRewardEffect(reward.value),
      ...options,
    });
  }
}

/** Creates the icon in the size that the list wants. Nothing is enlarged. */
export function createIcon(reward: Reward, { small, iconWrap = {} }: RewardItemOptions): Node {
  const icon = small ? reward.getSmallIcon() : reward.getIcon();
  const { width, height, fixedSize } = iconWrap;
  fitToBox(icon, { height, width: fixedSize ? width : undefined, maxScale: Math.abs(icon.scaleY) });
  return icon;
}

/** Once, without a rule that would hold the node when it flies away. */
function put(node: Node, parent: Node, place: AlignmentRule = CENTER): void {
  parent.addChild(node);
  node.setPosition(node.positionFromAlignment(place) as Point);
}

function putOnPlate(content: Node, { image }: Plate, size?: Size, place?: AlignmentRule): Node {
  const plate = createScale9Sprite(image);
  if (size) plate.setContentSize(size.width, size.height);
  put(content, plate, place);
  return plate;
}

/** Drawn digits leave a gap there by themselves. */
function partThousands(amount: string, font: FontStyle): string {
  if (ImageFont.IsApplicable(font, amount)) return amount;
  return amount.replace(/\d{4,}/, (digits) => String(formatAmount(Number(digits))));
}
