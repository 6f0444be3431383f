import { color, Node, type PlaceRule, type Point, RepeatForever, ScaleTo, Sequence, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { Level } from '../../levels/model/Level';
import { createLoop } from '../../media/animations/skeletons';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { applyHover, onClick } from '../../ui/input/pointers';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, type FontStyle, type Fonts } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import type { ImageFont } from '../../ui/text/ImageFont';
import { generateImageText } from '../../ui/text/texts';
import { Tooltip } from '../../ui/widgets/Tooltip';
import { vandrel } from '../../vandrel';
import type { HoseLevel } from './HoseLevel';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    LEVEL_TITLE_TEXT: FontStyle;
    LEVEL_CURRENT_TITLE_TEXT: FontStyle;
    LEVEL_NOT_PASSED_TITLE_TEXT: FontStyle;
  }
}

declare module '../../vandrel' {
  interface Optionals {
    /** For maps that tell what a level will pay. */
    LevelRewardView?: new (
      reward: RewardRecord,
      style: LevelPrizeStyle,
    ) => Node;
  }
}

export type LevelPrizeStyle = typeof STYLE.prize;

const STYLE = defineStyles('LevelView', {
  clickSize: { width: 130, height: 120 },
  /** Shift of the picture, which has its lip below. */
  dy: -10,
  LevelId: {
    x: { align: 'center', dx: 0 } as const,
    y: { align: 'center', dy: -7 } as const,
    /** The states of a level in which it shows its number. */
    showTypes: [Level.TYPE_PASSED, Level.TYPE_CURRENT, Level.TYPE_NOTPASSED] as number[],
    /** Odd numbers are a little smaller. */
    scale: false,
    // For numbers from 1000, from 100, and the others.
    alternativeSizes: [0.6, 0.7, 0.8],
    alternativeAnchorsY: [0.1, 0.2, 0.2],
    /** Inside the rim. */
    maxWidth: 62,
    /** On a chest it stands below the lock. */
    bonusDy: -38,
  },
  /** Hard, bonus and tricky levels show only their picture. */
  hidableLevelNo: false,
  stars: { x: { align: 'center' }, y: { align: 'center', dy: 50 } } as PlaceRule,
  /** The bubble of a reward. It bobs by the last number. */
  prize: {
    width: 170,
    height: 130,
    position: { x: { align: 'center' }, y: { align: 'top', dy: 140 } } as PlaceRule,
    arrow: { x: { align: 'center' }, y: { align: 'bottom', dy: -18 } } as PlaceRule,
    text: { x: -7, y: 7 },
    bob: 20,
  },
});

/** The discs are dark or white enough for letters without an outline. */
addEntries(FONTS, {
  LEVEL_TITLE_TEXT: { size: 48, color: COLORS.WHITE, name: 'nostroke', fnt: true },
  LEVEL_CURRENT_TITLE_TEXT: { size: 48, color: COLORS.WHITE, name: 'nostroke', fnt: true },
  LEVEL_NOT_PASSED_TITLE_TEXT: { size: 48, color: color(140, 140, 140, 255), name: 'nostroke', fnt: true },
});

const ODD_SCALE = 0.9;

type State = HoseLevel['type'];

const PICTURES: Record<State, string> = {
  [Level.TYPE_PASSED]: 'past',
  [Level.TYPE_CURRENT]: 'current',
  [Level.TYPE_NOTPASSED]: 'future',
};
const NUMBER_FONTS: Record<State, keyof Fonts> = {
  [Level.TYPE_PASSED]: 'LEVEL_TITLE_TEXT',
  [Level.TYPE_CURRENT]: 'LEVEL_CURRENT_TITLE_TEXT',
  [Level.TYPE_NOTPASSED]: 'LEVEL_NOT_PASSED_TITLE_TEXT',
};

/** What the maps of other games know of their levels, too. */
type MapLevel = HoseLevel & { getReward?(): RewardRecord | undefined };

/** A button of the map. It shows the level as it was when the page was built. */
export class LevelView extends Node {
  readonly levelBg = new Node();
  levelId?: ImageFont;

  constructor(readonly level: MapLevel) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(STYLE.clickSize);
    this.addLevelBg();
    this.addLevelId();
    this.place(this.getStars(), STYLE.stars);
    this.place(this.createReward(), STYLE.prize.position);
    if (level.type === Level.TYPE_CURRENT) {
      onClick(this, () => this.onPressed());
      applyHover(this.levelBg);
    } else if (level.type === Level.TYPE_NOTPASSED) {
      vandrel.tooltipManager.create(this, {
        text: Messages.get('LevelNotPassedTooltip'),
        location: Tooltip.LOCATION_BELOW,
      });
    }
  }

  /** The number of a level, as it stands on its picture. */
  static generateLevelId(levelBg: Node, state: State, number: number): ImageFont {
    const { x, y, alternativeSizes, alternativeAnchorsY, maxWidth } = STYLE.LevelId;
    const length = number >= 1000 ? 0 : number >= 100 ? 1 : 2;
    const scale = alternativeSizes[length]! * (STYLE.LevelId.scale && number % 2 ? ODD_SCALE : 1);
    const text = generateImageText(number, FONTS[NUMBER_FONTS[state]]!, { noGroups: true });
    text.fitTo(maxWidth / scale);
    text.setScale(scale);
    text.setAnchorPoint(0.5, alternativeAnchorsY[length]!);
    levelBg.addChild(text);
    text.setPosition(text.positionFromAlignment({ x, y }) as Point);
    return text;
  }

  onPressed(): void {
    this.level.onPressed();
  }

  private addLevelBg(): void {
    const { levelBg } = this;
    levelBg.setAnchorPoint(0.5, 0.5);
    levelBg.setContentSize(STYLE.clickSize);
    const picture = this.createPicture();
    levelBg.addChild(picture);
    picture.setPosition(levelBg.width / 2, levelBg.height / 2 + STYLE.dy);
    this.addChild(levelBg);
    levelBg.setPosition(this.width / 2, this.height / 2);
  }

  private addLevelId(): void {
    const { level, levelBg } = this;
    const kind = this.getKind();
    if (!STYLE.LevelId.showTypes.includes(level.type) || (kind && STYLE.hidableLevelNo)) return;
    this.levelId = LevelView.generateLevelId(levelBg, level.type, level.getHumanReadableNumber());
    if (kind === 'bonus') this.levelId.y += STYLE.LevelId.bonusDy;
  }

  /** Where the bundle has pictures for them. */
  getStars(): Node | undefined {
    const { type, stars } = this.level;
    const picture = bundles.level!.frames[`level_stars_${stars}_png`];
    return type === Level.TYPE_PASSED && picture ? new Sprite(picture) : undefined;
  }

  private place(part: Node | undefined, position: PlaceRule): void {
    if (!part) return;
    this.addChild(part);
    part.setAlignment(position);
  }

  createReward(): Node | undefined {
    const { LevelRewardView } = vandrel;
    const reward = this.level.getReward?.();
    if (!reward || !LevelRewardView) return undefined;
    // The bubble stands on the row above.
    this.setLocalZOrder(1);
    return new LevelRewardView(reward, STYLE.prize);
  }

  private createPicture(): Node {
    const { jsons, frames } = bundles.level!;
    if (!jsons.level_json) {
      if (this.level.type === Level.TYPE_CURRENT) this.levelBg.runAction(new RepeatForever(createPulse()));
      return new Sprite(frames[this.getImage()]);
    }
    return createLoop(jsons.level_json, this.getAnimationName());
  }

  private getKind(): 'hard' | 'bonus' | 'tricky' | undefined {
    const { level } = this;
    if (level.isHard()) return 'hard';
    if (level.isBonus()) return 'bonus';
    return level.isTricky() ? 'tricky' : undefined;
  }

  getAnimationName(): string {
    const state = PICTURES[this.level.type];
    const kind = this.getKind();
    return kind && kind !== 'tricky' ? `${kind}_${state}` : state;
  }

  /** In place of the skeleton: special levels look the same in every state. */
  getImage(): string {
    return `level_${this.getKind() ?? PICTURES[this.level.type]}_png`;
  }
}

const createPulse = () => new Sequence(new ScaleTo(0.83, 1.19), new ScaleTo(0.5, 1));
