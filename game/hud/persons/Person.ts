import { easeBackIn, easeBackOut, FadeIn, FadeOut, ScaleTo } from '#engine';
import type { VirtualJson } from '../../bundles/VirtualJson';
import { throwAsync } from '../../core/errors';
import { Spine } from '../../media/Spine';
import type { PersonDescription } from '../../scenes/windows/companions';
import { outlineSprite } from '../../ui/shaders/shaderEffects';
import { vandrel } from '../../vandrel';

type Orientation = NonNullable<PersonDescription['orientation']>;
type ParsedDescription = PersonDescription & { emotion: string; orientation: Orientation };

const IDLE = 'idle';
const FADE_TRACK = 1;
const FADE_SECONDS = 0.15;
const HIDDEN_SCALE = 0.6;

/** A character on the screen, who loops an emotion. */
export class Person extends Spine {
  static readonly ORIENTATION_LEFT = 'left';
  static readonly ORIENTATION_RIGHT = 'right';

  readonly role?: string;
  readonly person: { json: VirtualJson };
  readonly emotion: string;
  orientation: Orientation = Person.ORIENTATION_LEFT;
  /** Speaks, and stands in front of the listener. */
  isActive = false;

  constructor(description: string | PersonDescription) {
    const { role, json, emotion, orientation, skin = 'regular' } = Person.ParseOptions(description);
    const person = json ? { json } : vandrel.persons.getRole(role ?? '');
    if (!person) throw new Error(`Person is undefined - ${role}`);
    super(person.json);
    this.role = role;
    this.person = person;
    this.emotion = emotion;
    this.setOrientation(orientation);
    if (this.hasSkin(skin)) this.setSkin(skin);
    this.setAnimation(0, emotion, true);
    if (vandrel.gameModes.showPersonSilhouette) outlineSprite(this);
  }

  /** A record is completed in place. */
  static ParseOptions(description: string | PersonDescription): ParsedDescription {
    const options = typeof description === 'string' ? { role: description } : description;
    if (options.emotion === 'talk') throwAsync('Not use emotion talk for persons!');
    const emotion = options.emotion && options.emotion !== 'talk' ? options.emotion : IDLE;
    return Object.assign(options, { emotion, orientation: options.orientation ?? Person.ORIENTATION_LEFT });
  }

  getRole(): string | undefined {
    return this.role;
  }
  getOrientation(): Orientation {
    return this.orientation;
  }

  setOrientation(orientation: Orientation): void {
    this.orientation = orientation;
    this.scaleX = this.facing;
  }

  private get facing(): number {
    return this.orientation === Person.ORIENTATION_RIGHT ? -1 : 1;
  }

  override setAnimation(track: number, name: string, loop = false): void {
    super.setAnimation(track, this.hasAnimation(name) ? name : IDLE, loop);
  }

  setActive(isActive: boolean): void {
    if (isActive === this.isActive) return;
    this.isActive = isActive;
    this.setLocalZOrder(isActive ? -1 : -2);
  }

  // For a hiding component

  showAnimation(instant?: boolean): void {
    this.stopAllActions();
    this.setVisible(true);
    if (instant) {
      this.setOpacity(255);
      this.setScale(this.facing, 1);
      this.clearTrack(FADE_TRACK);
      return;
    }
    if (this.hasAnimation('fadeIn')) this.setAnimation(FADE_TRACK, 'fadeIn');
    else {
      this.setOpacity(0);
      this.runAction(new FadeIn(FADE_SECONDS));
    }
    this.runAction(new ScaleTo(FADE_SECONDS, this.facing, 1).easing(easeBackOut()));
  }

  hideAnimation(instant?: boolean): void {
    this.stopAllActions();
    if (instant) {
      this.setVisible(false);
      this.clearTrack(FADE_TRACK);
      return;
    }
    if (this.hasAnimation('fadeOut')) this.setAnimation(FADE_TRACK, 'fadeOut');
    else this.runAction(new FadeOut(FADE_SECONDS));
    this.runAction(new ScaleTo(FADE_SECONDS, this.facing * HIDDEN_SCALE, HIDDEN_SCALE).easing(easeBackIn()));
  }
}
