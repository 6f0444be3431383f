/*
 * Builds the action that carries a hint letter into its cell. The letter is moved to a layer above
 * the board at once, at the place it starts from; the flight begins only when the caller runs the
 * returned action on it.
 */
import {
  type Action,
  CallFunc,
  easeIn,
  easeOut,
  MoveTo,
  Node,
  type Point,
  RotateTo,
  Sequence,
  Spawn,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { locateMiddle } from '../../core/geometry';
import { Boosters } from '../../levels/boosters/Boosters';
import { ReplaceParent } from '../../media/actions/ReplaceParent';
import { getMovingNode, getRunningScene } from '../../media/runningScene';
import { Spine } from '../../media/Spine';
import { vandrel } from '../../vandrel';

const MOVE_SECONDS = 0.375;

/** Brings a letter from the hint's button, or from the race that has won it, into its cell. The letter runs the action. */
export function animateLetterHintFly(cell: Node, letter: Node, { start }: { start?: Node } = {}): Action {
  const layer = getMovingNode(cell)!;
  // The scale that makes the letter look in the layer as it would in the cell.
  const scale = Node.AdjustScaleTo(cell, layer);
  letter.setScale(scale.x, scale.y);
  layer.addChild(letter);
  const flare = new Spine(bundles.game!.jsons.hint_json!);
  flare.setPosition(letter.width / 2, letter.height / 2);
  letter.addChild(flare);
  // Prepared but frozen and hidden; showFlare starts it 0.36 seconds into the swing.
  flare.setAnimation(0, 'idle');
  flare.setTimeScale(0);
  flare.setVisible(false);
  letter.setPosition(findStart(layer, start));
  const showFlare = () => {
    flare.setVisible(true);
    flare.setTimeScale(1);
  };
  const end = locateMiddle(cell, layer);
  const swing = new Sequence(
    new RotateTo(0.2, 30).easing(easeOut(2)),
    new RotateTo(0.16, 0).easing(easeIn(2)),
    new CallFunc(showFlare),
    new RotateTo(0.14, -30).easing(easeIn(2)),
    new RotateTo(0.125, 0),
  );
  // The move takes 0.375 seconds and the swing 0.625, so the letter is already a child of the cell
  // while it still swings, and whatever follows waits for the swing.
  return new Sequence(
    vandrel.effects.fireAction('board.hint.letter'),
    new Spawn(new Sequence(new MoveTo(MOVE_SECONDS, end), new ReplaceParent(cell)), swing),
  );
}

function findStart(layer: Node, given?: Node): Point {
  const { persist, aims } = vandrel;
  const kept = given ? undefined : persist.acceptNode('ScoreBarAvatar', layer);
  const source = given ?? kept ?? aims.getTarget(`boosters${Boosters.TYPE_HINT}`);
  const place = locateMiddle(source ?? getRunningScene()!, layer);
  // Removed only after its place has been measured.
  kept?.removeFromParent();
  return place;
}
