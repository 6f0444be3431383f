/*
 * Plays the movements of the curtain, its character and the loading text, without deciding when
 * they happen. Curtain movements take a callback that runs when the animation is complete, or at
 * once in a silent close, while the others are started and left to run. Clips that open, close,
 * show or hide use track 0, and the drifting pattern has track 1 to itself.
 */
import {
  CallFunc,
  DelayTime,
  easeIn,
  FadeIn,
  FadeOut,
  Hide,
  type Node,
  ScaleTo,
  Sequence,
  Spawn,
} from '#engine';
import { ScriptComponent, type Spine } from '#game';

type Next = () => void;

const SHOW_SECONDS = 0.3;
const HIDE_SECONDS = 0.2;
const SMALL = 0.9;

/** The movements of the curtain. */
export class TransitionBehavior extends ScriptComponent {
  closeBackground(background: Spine, next: Next, silent?: boolean): void {
    if (silent) {
      // No listener is needed here: the curtain already stands closed, so next() can run in the
      // same call.
      playToEnd(background, 'close');
      next();
      return;
    }
    const close = new CallFunc(() => play(background, 'close', next));
    // The first frame builds the curtain and is too long to begin a movement with.
    background.runAction(new Sequence(new DelayTime(0), close));
  }

  openBackground(background: Spine, next: Next): void {
    // Drops a close that still waits in its delay; otherwise it would start after the opening and
    // shut the curtain again.
    background.stopAllActions();
    play(background, 'open', next);
  }

  loopBackground(background: Spine): void {
    if (background.hasAnimation('drift_pattern')) background.setAnimation(1, 'drift_pattern', true);
  }

  showPerson(person: Spine, animation: string, silent?: boolean): void {
    if (silent) playToEnd(person, animation);
    else person.setAnimation(0, animation, false);
    // Queued behind the entrance on the same track, so the loop begins when the entrance ends.
    if (!silent && person.hasAnimation('idle')) person.addAnimation(0, 'idle', true);
  }

  hidePerson(person: Spine, animation: string): void {
    if (person.hasAnimation(animation)) person.setAnimation(0, animation, false);
  }

  showLoadingText(text: Node): void {
    text.setOpacity(0);
    text.setScale(SMALL);
    text.runAction(new Spawn(new FadeIn(SHOW_SECONDS), new ScaleTo(SHOW_SECONDS, 1).easing(easeIn(1))));
  }

  hideLoading(loading: Node, text?: Node): void {
    text?.runAction(new Spawn(new FadeOut(HIDE_SECONDS), new ScaleTo(HIDE_SECONDS, SMALL).easing(easeIn(1))));
    // Waits as long as the text needs to fade, as hiding the parent earlier would cut that short.
    loading.runAction(new Sequence(new DelayTime(HIDE_SECONDS), new Hide()));
  }
}

function play(spine: Spine, animation: string, next: Next): void {
  spine.setCompleteListener(() => {
    // Removed before next() runs, so that a listener set by next() is kept and this one fires
    // once.
    spine.setCompleteListener();
    next();
  });
  spine.setAnimation(0, animation, false);
}

/** Shows the last picture of the animation at once. */
function playToEnd(spine: Spine, animation: string): void {
  spine.setAnimation(0, animation, false);
  spine.setTrackProgress(1);
}
