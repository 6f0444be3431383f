import {
  BezierTo,
  CallFunc,
  DelayTime,
  easeSineInOut,
  Hide,
  Node,
  RemoveSelf,
  ScaleTo,
  Sequence,
  Spawn,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { locateMiddle } from '../../core/geometry';
import { getMovingNode } from '../../media/runningScene';
import { Spine } from '../../media/Spine';
import type { CurrentLetterView } from '../wheel/CurrentLetterView';
import { PULSE_SECONDS } from './pulse';

interface Flight {
  /** Seconds before it sets off. */
  delay: number;
  /** The letter is in its cell. */
  onLanded(): void;
  /** It has come to rest there. */
  done(): void;
}

const UNITS_PER_SECOND = 1750;
/** How far the arc hangs through. */
const SAG = 10;

/** A letter leaves the word for its cell, and arrives there as large as the cell is. */
export function flyLetter(view: CurrentLetterView, cell: Node, { delay, onLanded, done }: Flight): void {
  const layer = getMovingNode(cell)!;
  view.stopAllActions();
  // A quick word is finished before its last letter has grown.
  view.setScale(view.baseScale);
  view.setOpacity(255);
  view.replaceParentSamePlace(layer, { keepScale: true });
  const start = view.getPosition();
  const end = locateMiddle(cell, layer);
  const bend = { x: start.x + (2 / 3) * (end.x - start.x), y: start.y + (2 / 3) * (end.y - start.y) - SAG };
  const seconds = Math.hypot(end.x - start.x, end.y - start.y) / UNITS_PER_SECOND;
  const scale = Node.AdjustScaleTo(cell, layer);
  view.runAction(
    new Sequence(
      new DelayTime(delay),
      new CallFunc(() => shedSparks(view, layer)),
      new Spawn(
        new BezierTo(seconds, [start, bend, end]).easing(easeSineInOut()),
        new ScaleTo(seconds, scale.x, scale.y).easing(easeSineInOut()),
      ),
      new CallFunc(onLanded),
      new Hide(),
      new DelayTime(PULSE_SECONDS),
      new CallFunc(done),
      new RemoveSelf(false),
    ),
  );
}

/** They stay where the letter was, and behind it. */
function shedSparks(view: Node, layer: Node): void {
  const particle = bundles.game?.jsons.letter_particle;
  if (!particle) return;
  const sparks = new Spine(particle);
  sparks.setPosition(view.getPosition());
  sparks.setAnimation(0, 'animation');
  sparks.setCompleteListenerRemove();
  layer.addChild(sparks, -1);
}
