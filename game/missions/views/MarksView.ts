/*
 * Draws a small plate with an icon and a number, and pulses the icon when marks land on it. The
 * constructor lays the parts out from the style, shows the starting count, and registers the icon
 * as a target under `mission_reward` plus the mission type. From then on `runCollectAnimation`
 * drives it: `count` grows at once, and the text follows in the middle of the pulse. The scale
 * that the icon has after fitting is kept, as each pulse must end on it.
 */
import { CallFunc, Node, type PlaceRule, ScaleTo, Sequence, type Size, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { Spine } from '../../media/Spine';
import type { ControlName } from '../../scenes/focus/HudControls';
import { createScale9Sprite, Scale9Rect } from '../../ui/images';
import { fitToBox } from '../../ui/layout/fitting';
import type { PerMode } from '../../ui/layout/forMode';
import { forMode } from '../../ui/layout/forMode';
import type { FontStyle } from '../../ui/styles/fonts';
import { generateImageText, type TextNode } from '../../ui/text/texts';
import { Tooltip } from '../../ui/widgets/Tooltip';
import { vandrel } from '../../vandrel';
import { Mission } from '../model/Mission';
import type { MissionType } from '../model/MissionConfig';

export interface MarksStyle extends Size {
  scale: PerMode<number>;
  /** For each layout. */
  position: PlaceRule[];
  /**
   * A box to fit the icon into, and the icon's x on the plate. The box may be higher than the
   * plate: 92 against 70 below, so that the icon can stand out of it.
   */
  icon: Size & { x: number };
  text: { dx: number; width: number };
  sparks: { dx: number; dy: number };
}

export interface MarksOptions {
  missionType: MissionType;
  /** Marks that the level has already. */
  count: number;
  style: MarksStyle;
  font: FontStyle;
  /** In place of the style's. */
  position?: PlaceRule[];
  /** Brings it into view while a mark flies. */
  control: ControlName;
  tooltipControl: ControlName;
  avoidNode: string;
}

const ZORDER = 10;
const PULSE_SECONDS = 0.15;

/** A new table each time: `defineStyles` fits its sizes to the resolution in place. */
export function createMarksStyle(): MarksStyle {
  // Offsets from the left and bottom edges, one rule for each layout.
  const place = (dx: number, dy: number) =>
    ({ x: { align: 'left', dx }, y: { align: 'bottom', dy } }) as const;
  return {
    width: 180,
    height: 70,
    scale: [0.8, 1, 1],
    // Upright it stands beside the word that is being joined: any higher, it covers cells of the board.
    position: [place(24, 500), place(50, 515), place(50, 515)],
    icon: { x: 28, width: 92, height: 92 },
    text: { dx: 30, width: 90 },
    sparks: { dx: 0, dy: 4 },
  };
}

/** Counts the marks of a race that were caught in this level. Its mission lists "reward_element" in `levelBundles`. */
export class MarksView extends Node {
  /**
   * Already includes marks whose pulse is still running, so it can be ahead of the number on
   * screen.
   */
  count: number;
  private readonly style: MarksStyle;
  private readonly icon: Sprite;
  private readonly iconScale: number;
  private readonly text: TextNode;

  constructor(options: MarksOptions) {
    super();
    const { missionType, style, control } = options;
    this.count = options.count;
    this.style = style;
    this.avoidNode = options.avoidNode;
    this.setAnchorPoint(0.5, 0.5);
    this.setLocalZOrder(ZORDER);
    this.setContentSize(style.width, style.height);

    const ground = createScale9Sprite(
      bundles.reward_element!.frames.reward_element_bg_png!,
      Scale9Rect.TwoPixelXY,
    );
    ground.setContentSize(style.width, style.height);
    ground.setPosition(style.width / 2, style.height / 2);
    this.icon = new Sprite(Mission.getCollectIcon(missionType));
    fitToBox(this.icon, style.icon);
    this.icon.setPosition(style.icon.x, style.height / 2);
    // Read after `fitToBox`: the pulse goes to 1.1 of this and back to it. Read earlier, it would
    // send the icon back to its unfitted size.
    this.iconScale = this.icon.scaleX;
    this.icon.baseScale = this.iconScale;
    this.text = generateImageText('', options.font);
    // With the default style this is 180 / 2 + 30 = 120, which leaves the left part of the plate
    // to the icon.
    this.text.setPosition(style.width / 2 + style.text.dx, style.height / 2);
    for (const part of [ground, this.icon, this.text]) this.addChild(part);
    this.showCount();

    // A position in the options replaces the whole list, not single layouts of it.
    this.setAlignment(options.position ?? style.position);
    this.onResize();
    vandrel.tooltipManager.create(this, {
      text: Messages.get('CloversTooltip'),
      location: Tooltip.LOCATION_BELOW,
      control: options.tooltipControl,
      interactiveScale: true,
    });
    vandrel.aims.registerTarget(`mission_reward${missionType}`, this.icon, {
      controls: control,
      flyingUnderShadow: true,
    });
  }

  /**
   * The constructor also calls this once, for the first scale.
   */
  onResize(): void {
    const scale = forMode(this.style.scale);
    this.setScale(scale);
    // A press scales it from these.
    this.baseScaleX = this.baseScaleY = scale;
  }

  /** `amount` marks have landed on it. */
  runCollectAnimation(amount: number): void {
    const { icon, iconScale } = this;
    this.count += amount;
    // A second mark can land during a pulse. The first run is dropped with its `showCount`, but
    // nothing is lost, as the new run reads `count` when it gets there: from 3, two quick marks of
    // 1 end on 5. Both scalings go to fixed values, so a broken pulse does not make the icon grow.
    icon.stopAllActions();
    icon.runAction(
      new Sequence(
        new CallFunc(() => this.showSparks()),
        vandrel.effects.fireAction('tournament.element.collected'),
        new ScaleTo(PULSE_SECONDS, 1.1 * iconScale),
        new CallFunc(() => this.showCount()),
        new ScaleTo(PULSE_SECONDS, iconScale),
      ),
    );
  }

  private showCount(): void {
    this.text.setString(this.count);
    // Fitted again after each change, because a longer number may need more than the style's
    // width.
    this.text.fitTo(this.style.text.width);
  }

  private showSparks(): void {
    const { icon, style } = this;
    const sparks = new Spine(bundles.animations_library!.jsons.sparks_json!);
    sparks.setSkin('yellow');
    sparks.setAnimation(0, 'single');
    sparks.setCompleteListenerRemove();
    sparks.setPosition(icon.x + style.sparks.dx, icon.y + style.sparks.dy);
    // Added to the plate and not to the icon, so the pulse does not scale the sparks. Their
    // position is therefore the icon's own plus the style's offset.
    this.addChild(sparks);
  }
}
