import { Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Spine } from '../../media/Spine';
import { vandrel } from '../../vandrel';

declare module '../skins/SkinManager' {
  interface SkinSlots {
    /** The role that speaks in the hero's place. */
    hero: string;
    /** The skeleton's skin for the small figure of a role. */
    [figure: `${string}_minimal`]: string;
  }
}

const HERO = 'hero';

/** The character in the round window of a speech box. */
export class DialogueFigure extends Node {
  readonly personBackground = new Spine(bundles.dialogues_minimal!.jsons.bg_person!);
  readonly personAnimation: Spine;

  constructor(wanted = HERO) {
    super();
    const { persons, skins } = vandrel;
    const dressed = skins.getSlot(wanted as typeof HERO) ?? wanted;
    const role = persons.getMinimalJson(dressed) ? dressed : HERO;
    this.personAnimation = new Spine(persons.getMinimalJson(role)!);
    const skin = skins.getSlot(`${role}_minimal`);
    if (skin) this.personAnimation.setSkin(skin);
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(this.personBackground.getContentSize());
    for (const part of [this.personBackground, this.personAnimation]) {
      part.setPosition(this.width / 2, this.height / 2);
      this.addChild(part);
    }
    this.personAnimation.setAnimation(0, 'talk_minimal', true);
    this.personBackground.setAnimation(0, 'minimal_idle', true);
  }

  showUp(isShort?: boolean): void {
    const animation = isShort ? 'minimal_short_showup' : 'minimal_showup';
    this.setVisible(true);
    this.personAnimation.setCompleteListener();
    this.personAnimation.setAnimationAndIdleAfter(animation, 'talk_minimal');
    this.personBackground.setAnimationAndIdleAfter(animation, 'minimal_idle');
  }

  hide(isShort?: boolean): void {
    const animation = isShort ? 'minimal_short_hide' : 'minimal_hide';
    this.personBackground.setAnimation(0, animation);
    this.personAnimation.setAnimation(0, animation);
    this.personAnimation.setCompleteListenerOnce(() => this.setVisible(false));
    this.personAnimation.setSafeToRemove();
  }
}
