/*
 * Explains rules on three cards, each with a picture and a line of text, joined by two arrows. For
 * a mission, `createMissionRulesWindow` turns the guide registered for its type into options, or
 * builds the guide's own class. On loading, the lines are made and matched in size, the pictures
 * are gathered, and `arrangeGuide` places cards and arrows before the backdrop is added. Skeletons
 * in the bundle take precedence over `stagesContent`. Cards and arrows start hidden, and each
 * appears through its own timed sequence.
 */
import {
  CallFunc,
  DelayTime,
  easeBackOut,
  FadeIn,
  type FrameHandle,
  Node,
  type PlaceRule,
  ScaleTo,
  Sequence,
  Show,
  Spawn,
  Sprite,
} from '#engine';
import type { Bundle } from '../../bundles/Bundle';
import { bundles } from '../../bundles/catalogue';
import { Messages, type MessageValues } from '../../bundles/Messages';
import type { VirtualJson } from '../../bundles/VirtualJson';
import { addEntries } from '../../core/addEntry';
import { throwAsync } from '../../core/errors';
import { Spine } from '../../media/Spine';
import { Missions } from '../../missions/model/registry';
import { addBackdrop } from '../../scenes/windows/backdrop';
import { createParagraph, showOnTop } from '../../scenes/windows/parts';
import { TurningWindow } from '../../scenes/windows/TurningWindow';
import { wrap, wrapWithPadding } from '../../ui/layout/fitting';
import { forMode } from '../../ui/layout/forMode';
import { COLORS } from '../../ui/styles/colors';
import { FONTS } from '../../ui/styles/fonts';
import { matchFontSizes } from '../../ui/widgets/fitText';
import type { LabelTTF } from '../../ui/widgets/LabelTTF';
import { vandrel } from '../../vandrel';
import { arrangeGuide, STYLE } from './guideLayout';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    GUIDE_WINDOW_STAGE_TEXT: FontStyle;
    GUIDE_WINDOW_VERTICAL_STAGE_TEXT: FontStyle;
  }
}

declare module '../../hud/skins/SkinManager' {
  interface SkinSlots {
    /** A season may bring a guide's bundle of its own, under the name of the usual one. */
    [bundle: `${string}guide${string}`]: Bundle;
  }
}

addEntries(FONTS, {
  GUIDE_WINDOW_STAGE_TEXT: { size: 50, color: COLORS.WHITE },
  GUIDE_WINDOW_VERTICAL_STAGE_TEXT: { size: 44, color: COLORS.WHITE },
});

export interface GuideOptions {
  /** Name of the window, and the stem of its texts' keys. */
  name: string;
  title?: string;
  /**
   * Wins over `getGuideBundle` when both are given.
   */
  bundle?: Bundle;
  /**
   * Called separately for the list of bundles and for the skeletons. Both answers should name the
   * same bundle, or skeletons are sought in one that this window did not list.
   */
  getGuideBundle?(): Bundle | undefined;
  /** The three pictures, for a bundle that has no skeletons of its stages. */
  stagesContent?(this: GuideWindow): Node[];
  /**
   * Values for the three lines; the title does not get them.
   */
  toReplace?: MessageValues;
  closeButtonDelay?: number | boolean;
}

interface GuidedMission {
  type: string | number;
  name: string;
}

/** How a type of mission tells its rules. */
export type MissionGuide = GuideOptions | (new (mission: never) => Node);

type SpriteStyle = PlaceRule & { scale?: number; rotation?: number; zIndex?: number };

/**
 * Endings of the text keys, so a guide named `Foo` reads `Foo.firstStage` and so on. The length of
 * this list also sets the number of cards.
 */
const STAGES = ['firstStage', 'secondStage', 'thirdStage'];
/** Animations of each arrow, for each layout. */
const ARROW_ANIMATIONS = [
  ['vertical', 'diagonal'],
  ['horizontal', 'diagonal'],
  ['horizontal', 'horizontal'],
];

const findBundle = ({ bundle, getGuideBundle }: GuideOptions) => bundle ?? getGuideBundle?.();

/** Explains a feature in three pictures with a line each. */
export class GuideWindow extends TurningWindow<[options: GuideOptions]> {
  static createMissionRulesWindow(mission: GuidedMission): void {
    const guide = Missions[mission.type]?.guideWindow;
    if (!guide) return;
    showOnTop(`${mission.name}Rules`, () => {
      // A guide given as a class takes the mission itself; a guide given as options goes through
      // `GuideWindow`.
      if (typeof guide === 'function') return new guide(mission as never);
      const { bundle } = guide;
      // The skin's bundle of the same name comes first, then the guide's own. A guide without a
      // bundle gets undefined.
      const ofSkin = () => (bundle && vandrel.skins.getSlot(bundle.name as 'guide')) ?? bundle;
      // `bundle` itself is not passed on, because `findBundle` would prefer it and the skin's
      // bundle would not be asked for.
      return new GuideWindow({
        name: guide.name,
        title: guide.title ?? `Missions.${mission.name}.Title`,
        getGuideBundle: guide.getGuideBundle ?? ofSkin,
        stagesContent:
          guide.stagesContent ??
          function (this: GuideWindow) {
            // Needs the window as `this`, which `createPictures` supplies through `call`; an arrow
            // function would keep the `this` of the static method.
            return this.createSpineStages(this.listSkeletons('rules_stages', 'rules_json'));
          },
      });
    });
  }

  override listBundles(options: GuideOptions): string[] {
    return ['guidewindow_arrows', findBundle(options)?.name].filter((name) => name !== undefined);
  }

  override onWindowLoaded(): void {
    const [{ name, title = `${name}.title`, closeButtonDelay }] = this._windowArgs;
    super.onWindowLoaded({
      name,
      title: Messages.get(title),
      content: this.createContent(),
      noBackground: true,
      contentPadding: STYLE.contentPadding,
      closeButtonDelay,
    });
    // Above the backdrop, which reaches beyond the content.
    this.windowTitle?.setLocalZOrder(2);
  }

  protected createContent(): Node {
    const lines = STAGES.map((stage) => this.createLine(stage));
    matchFontSizes(lines);
    const stages = this.createPictures().map((picture, index) =>
      this.createStage(picture, lines[index]!, index),
    );
    // Wrapped while the cards have their full scale, so the content has room for them when grown.
    // The 0.5 set afterwards is where the `ScaleTo` of each card begins.
    const content = wrap(arrangeGuide(stages, [createArrow(0), createArrow(1)]));
    // After they were measured.
    for (const stage of stages) stage.setScale(0.5);
    addBackdrop(content);
    return wrapWithPadding(content, forMode(STYLE.padding));
  }

  // For `stagesContent`

  initStage(place: PlaceRule, fill: (stage: Node, inner: Node) => void): Node {
    const stage = new Node();
    const inner = new Node();
    stage.setAnchorPoint(0.5, 0.5);
    stage.setContentSize(STYLE.stages.width, STYLE.stages.height);
    inner.setAnchorPoint(0.5, 0.5);
    stage.addChild(inner);
    // Placed once `inner` has a parent with a size. `fill` comes last and finds both nodes ready.
    inner.setAlignment(place);
    fill(stage, inner);
    return stage;
  }

  addSprite(parent: Node, frame: FrameHandle, style?: SpriteStyle | false): Node {
    // Without a style the caller still gets a node, but an empty one that is not added to
    // `parent`. This lets a condition be passed in place of a style.
    if (!style) return new Node();
    const sprite = new Sprite(frame);
    sprite.setScale(style.scale ?? 1);
    sprite.setRotation(style.rotation ?? 0);
    parent.addChild(sprite, style.zIndex);
    sprite.setAlignment(style);
    return sprite;
  }

  createSpineStages(skeletons = this.listSkeletons('guide_stages', 'guide_stages')): Node[] {
    return skeletons.map((json) => new Spine(json));
  }

  /** Each stage's own, else the one that all share. */
  private listSkeletons(stem: string, shared: string): VirtualJson[] {
    const jsons = new Map(Object.entries(findBundle(this._windowArgs[0])?.jsons ?? {}));
    // For the stem `guide_stages` the keys end in `_1` to `_3`. A stage with neither its own
    // skeleton nor the shared one is dropped and later ones move up: with `_1` and `_3` alone, the
    // third skeleton lands on the second card. A bundle without a shared skeleton should therefore
    // bring all three or none.
    return STAGES.flatMap((_, index) => jsons.get(`${stem}_${index + 1}`) ?? jsons.get(shared) ?? []);
  }

  private createPictures(): Node[] {
    const [{ name, stagesContent }] = this._windowArgs;
    const skeletons = this.createSpineStages();
    const pictures = skeletons.length ? skeletons : (stagesContent?.call(this) ?? []);
    if (!pictures.length) throwAsync(`no content for guide window ${name}`);
    // Gives one picture for each stage, however many were found: surplus ones are left out and
    // gaps become empty nodes. This keeps the indexes in step with the lines.
    return STAGES.map((_, index) => pictures[index] ?? new Node());
  }

  private createLine(stage: string): LabelTTF {
    const [{ name, toReplace }] = this._windowArgs;
    const isUpright = vandrel.resolution.isVertical();
    const font = isUpright ? FONTS.GUIDE_WINDOW_VERTICAL_STAGE_TEXT : FONTS.GUIDE_WINDOW_STAGE_TEXT;
    return createParagraph(`${name}.${stage}`, { ...STYLE.stages.description, font, values: toReplace });
  }

  private createStage(picture: Node, text: LabelTTF, index: number): Node {
    const { y, description } = STYLE.stages;
    const stage = new Sprite(bundles.guidewindow_arrows!.frames.stage_card_png);
    stage.addChild(picture);
    stage.addChild(text);
    // Children are placed from the card's corner, so half its size is the middle. The picture sits
    // 84 above that and the text 205 below it.
    picture.setPosition(stage.width / 2, stage.height / 2 + y);
    text.setPosition(stage.width / 2, stage.height / 2 + description.y);

    // Runs when the card appears, so its animation does not start unseen. Three cards sharing one
    // skeleton still differ, as they play `stage1`, `stage2` and `stage3`. The text waits 0.3
    // seconds, then grows from 0.8 to full size while it fades in.
    const start = new CallFunc(() => {
      if (picture instanceof Spine) picture.setAnimation(0, `stage${index + 1}`, true);
      text.runAction(new Sequence(new DelayTime(0.3), new Spawn(new ScaleTo(0.2, 1), new FadeIn(0.4))));
    });
    text.setOpacity(0);
    text.setScale(0.8);
    stage.setVisible(false);
    // The cards appear after 0.12, 0.72 and 1.32 seconds. Growing takes 0.5, so each has finished
    // before the next one comes.
    stage.runAction(
      new Sequence(
        new DelayTime(0.12 + 0.6 * index),
        new Show(),
        start,
        new ScaleTo(0.5, 1).easing(easeBackOut()),
      ),
    );
    return stage;
  }
}

function createArrow(index: number): Node {
  const arrow = new Spine(bundles.guidewindow_arrows!.jsons.arrows!);
  const [open, idle] = [`vertical${index + 1}_open`, `vertical${index + 1}_idle`];
  const play = () => {
    // Upright, an arrow plays its own pair of animations, but only if the skeleton has both.
    // Otherwise the table decides, by layout and then by arrow.
    const hasOwn = vandrel.resolution.isVertical() && arrow.hasAnimation(open) && arrow.hasAnimation(idle);
    if (hasOwn) arrow.setAnimationAndIdleAfter(open, idle);
    else arrow.setAnimation(0, forMode(ARROW_ANIMATIONS)[index]!, true);
  };
  arrow.setVisible(false);
  // The animation is set before `Show`, so the arrow is not seen in its initial pose. The first
  // arrow has no delay, the second waits 0.4 seconds.
  arrow.runAction(new Sequence(new DelayTime(0.4 * index), new CallFunc(play), new Show()));
  return arrow;
}
