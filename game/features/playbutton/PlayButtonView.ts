/*
 * Draws the map's play button from the state of `vandrel.playButton` and hands taps back to that
 * model. The model's events drive the view: "update" rebuilds the inner button at once,
 * "animatePassLevel" does so in the middle of an animation, and "showForce" starts a tutorial
 * step. Prizes that fly to the view and land start the same animation. Text, number and skin are
 * read anew at each rebuild, so the model has to change its state before it raises an event.
 */
import {
  type Action,
  type AlignmentRule,
  CallFunc,
  DelayTime,
  type FrameHandle,
  Node,
  ScaleTo,
  Sequence,
  Sprite,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { throttle } from '../../core/callbacks';
import type { Level } from '../../levels/model/Level';
import { Spine } from '../../media/Spine';
import { FLIGHTS } from '../../player/rewards/flightKinds';
import { CENTER } from '../../scenes/components/alignments';
import { FingerView, Forces } from '../../tutorials';
import { applyHover, onClick } from '../../ui/input/pointers';
import { defineStyles } from '../../ui/styles/styles';
import { Button } from '../../ui/widgets/Button';
import { BUTTON_STYLE, type ButtonSkin } from '../../ui/widgets/buttonStyles';
import { levels, vandrel } from '../../vandrel';

declare module '../../scenes/focus/HudControls' {
  interface Controls {
    play_button: true;
  }
}

const STYLE = defineStyles('PlayButtonView', {
  width: 300,
  height: 100,
  position: { x: { align: 'center' }, y: { align: 'bottom', dy: 150 } } as AlignmentRule,
  /** Without a place for the button all of the view takes the taps. */
  button: CENTER as AlignmentRule | undefined,
  /** The sign of a league, where the button's bundle has one. */
  crown: { x: { align: 'center' }, y: { align: 'top', dy: 30 } } as AlignmentRule,
  /** For screens on which it is not the main thing. */
  small: { width: 240, height: 84 },
});

export interface PlayButtonOptions {
  isSmall?: boolean;
  /** False: a hard level goes by its number, as any other. */
  hard?: boolean;
}

const CONTROL = 'play_button';
const FLIGHT_MS = 1000;
/** Prizes that land together are one reason to celebrate. */
const NEXT_PASS_MS = 2000;
const FINGER_SECONDS = 5;
const GROWN = 1.3;

/** The big button of the map. Boosters that the player wins fly into it. */
export class PlayButtonView extends Node {
  /**
   * Each `update` removes this button and makes another, so a reference to it does not stay good.
   */
  button!: Button;
  private passing?: Action;
  /** The levels that come now have no place on the map. */
  private readonly noLevelNumber =
    levels.user.isPlayingFakeLevels() && !vandrel.playButton!.canStartRoyalLeague();

  /**
   * The model must exist by now. `noLevelNumber` is settled once, when the view is made: a league
   * that can start later does not change it.
   */
  constructor(private readonly options: PlayButtonOptions = {}) {
    super();
    const model = vandrel.playButton!;
    this.avoidNode = 'PlayButtonView';
    this.setAnchorPoint(0.5, 0.5);
    const { width, height } = options.isSmall ? STYLE.small : STYLE;
    this.setContentSize(width, height);
    this.setAlignment(STYLE.position);
    this.cascadeOpacityEnabled = true;
    // A flight takes 1000 ms. The throttle of 2000 ms keeps prizes that land close together from
    // restarting the pass each time.
    vandrel.aims.registerTarget('play_button', this, {
      controls: [CONTROL],
      flyingAnimation: FLIGHTS.JUMP_COLLECT,
      flyingUnderShadow: true,
      withoutDelta: true,
      duration: FLIGHT_MS,
      animate: throttle(NEXT_PASS_MS, () => this.animatePassLevel()),
    });
    // Right after a victory this redraw still shows the won level, because the model marks it as
    // passed before it raises the event.
    model.on('update', () => this.update(), this);
    model.on('animatePassLevel', () => this.animatePassLevel(), this);
    model.on('showForce', (done: () => void) => this.showForce(done), this);
    // Here the whole node takes the taps, and `update` gives the inner button no `onClicked`, so
    // one tap does not press twice.
    if (!STYLE.button) {
      applyHover(this as Node);
      onClick(this as Node, () => this.press());
    }
    this.update();
  }

  override update(): void {
    const playButton = vandrel.playButton!;
    const level = playButton.getShownLevel();
    this.button?.removeFromParent();
    this.button = new Button({
      type: chooseSkin(level),
      width: this.width,
      height: this.height,
      text: Messages.get(
        chooseSpecialText(level, this.options) ?? (this.noLevelNumber ? 'Play' : 'PlayButton.text'),
        { levelNo: playButton.getLevelNo() },
      ),
      click_effect: true,
      onClicked: STYLE.button && (() => this.press()),
    });
    this.button.name = CONTROL;
    this.addChild(this.button);
    this.button.setAlignment(STYLE.button ?? CENTER);
    if (playButton.canStartRoyalLeague()) this.addCrown();
  }

  private addCrown(): void {
    const { crown_png } = bundles.play_button!.frames;
    if (!crown_png) return;
    const crown = new Sprite(crown_png);
    this.button.addChild(crown);
    crown.setAlignment(STYLE.crown);
  }

  private press(): void {
    vandrel.effects.fire('playbutton.press', this);
    vandrel.playButton!.onClick();
  }

  /** The next level takes the place of the last one. */
  animatePassLevel(): void {
    const { focusManager, effects } = vandrel;
    focusManager.showControlsWhileFocused(CONTROL);
    if (this.passing) this.stopAction(this.passing);
    // Only now: the pass that was stopped may have had the button grown.
    const { scale, noLevelNumber } = this;
    // The swap comes when the button is largest: after a wait of 1.1 s and 0.15 s of growth, so
    // about 1.25 s after the call. From a scale of 1 it grows to 1.3 and then shrinks back in 0.2
    // s. Without a level number there is just the wait and the swap.
    const update = new CallFunc(() => this.update());
    const change = noLevelNumber
      ? [update]
      : [
          new ScaleTo(0.15, GROWN * scale),
          update,
          effects.fireAction('playbutton.play', this),
          effects.fireAction('playbutton.press', this),
          new ScaleTo(0.2, scale),
        ];
    // The flash has its own wait of 0.6 s, so it starts half a second before the button begins to
    // grow.
    if (!noLevelNumber && !this.options.isSmall) this.showFlash();
    const pass = new Sequence([new DelayTime(1.1), ...change]);
    // The finalizer restores the scale even if the pass is cut short. Without it a button stopped
    // at 1.3 would take that as its normal size and grow to 1.69 next time.
    this.passing = this.runAction(pass.setFinalize(() => this.setScale(scale)));
  }

  private showFlash(): void {
    const flash = new Spine(bundles.play_button!.jsons.play_button_transition_json!);
    flash.setPosition(this.button.getPosition());
    this.addChild(flash, 1);
    const play = () => {
      flash.setAnimation(0, 'animation');
      flash.setCompleteListenerRemove();
    };
    flash.runAction(new Sequence(new DelayTime(0.6), new CallFunc(play)));
  }

  addFinger(): void {
    // The toolbar is below.
    FingerView.hintTap(this, { delay: FINGER_SECONDS, repeatDelay: FINGER_SECONDS, fromSide: true });
  }

  /**
   * The call-back waits until the force is closed. A tap on the button closes a running force in
   * the model's `onClick`, before the level is started.
   */
  showForce(done: () => void): void {
    const { forces } = vandrel;
    forces.create(this, Forces.METHA_PLAY_BUTTON);
    forces.onceForceClosed = done;
  }
}

/**
 * The first match wins, so a bonus level that is also hard is called a bonus level. Undefined
 * leaves the plain text. `hard: false` drops just the two hard texts; the skin is chosen without
 * regard to it.
 */
function chooseSpecialText(level: Level, { hard = true }: PlayButtonOptions): string | undefined {
  if (level.isBonus()) return 'message.bonusLevel';
  if (level.isTricky()) return 'message.trickyLevel';
  if (!hard || !level.isHard()) return undefined;
  return level.isSuperHard() ? 'message.superHardLevel' : 'message.hardLevel';
}

/** The button's own bundle may bring pictures that take the place of the usual ones. */
function chooseSkin(level: Level): ButtonSkin | undefined {
  const { button_green, button_red, button_blue } = BUTTON_STYLE.Images;
  if (level.isTricky() || level.isBonus()) return button_blue;
  // For `hard_button` this looks up `hard_button_png` and `hard_button_on_png`. The first one
  // decides: without it the usual skin is returned as it is.
  const own = (name: string, usual?: ButtonSkin): ButtonSkin | undefined => {
    const frames: Record<string, FrameHandle | undefined> = bundles.play_button?.frames ?? {};
    const button_png = frames[`${name}_png`];
    return button_png ? { ...usual, button_png, button_on_png: frames[`${name}_on_png`] } : usual;
  };
  if (!level.isHard()) return own('play_button', button_green);
  // The fallback goes in steps: the bundle's super hard picture, then its hard one, then the red
  // button.
  const hard = own('hard_button', button_red);
  return level.isSuperHard() ? own('super_hard_button', hard) : hard;
}
