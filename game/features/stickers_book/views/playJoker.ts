import {
  BezierTo,
  CallFunc,
  DelayTime,
  easeBackIn,
  easeIn,
  FadeTo,
  MoveTo,
  type Node,
  RemoveSelf,
  ScaleTo,
  Sequence,
  Show,
  Spawn,
} from '#engine';
import { bundles } from '../../../bundles/catalogue';
import { locateMiddle } from '../../../core/geometry';
import { Spine } from '../../../media/Spine';
import { vandrel } from '../../../vandrel';
import type { Sticker } from '../Sticker';
import { after, put } from './parts';

/** From the joker's start until the sticker takes its place. */
const JOKER_SECONDS = 2.2;
/** Above the window's frame and title. */
const ZORDER = 10;

interface Stage {
  /** Everything flies in it, and ends with it. */
  window: Node;
  counter: Node;
  icon: Node;
}

/** A joker leaves its counter and turns over; in its place stands the sticker, which flies to its collection. */
export function playJoker(sticker: Sticker, { window, counter, icon }: Stage): void {
  const start = locateMiddle(counter, window);
  const middle = locateMiddle(window, window);
  const joker = new Spine(bundles.stickers_book_window!.jsons.joker_animation_json!);
  joker.setPosition(start);
  joker.setScale(0.2);
  joker.setVisible(false);
  joker.setAnimation(0, 'idle', true);
  window.addChild(joker, ZORDER);
  const turnOver = () => {
    joker.setAnimation(0, 'open');
    vandrel.effects.fire('stickers.book.joker.open', window);
  };
  joker.runAction(
    new Sequence(
      after(0.3, () => vandrel.effects.fire('stickers.book.joker.sound', window)),
      new Show(),
      new Spawn(new ScaleTo(0.5, 1), new BezierTo(0.5, [start, { x: start.x, y: window.height }, middle])),
      new CallFunc(turnOver),
      new DelayTime(JOKER_SECONDS),
      new RemoveSelf(),
    ),
  );

  const showSticker = () => {
    const view = put(window, new (sticker.getViewClass())(sticker), 0, 0, ZORDER);
    view.setScale(1.5);
    const flight = new MoveTo(0.25, locateMiddle(icon, window)).easing(easeIn(2));
    view.runAction(
      new Sequence(
        new DelayTime(0.5),
        new ScaleTo(0.5, 1).easing(easeBackIn()),
        new Spawn(flight, new ScaleTo(0.25, 0.6), new FadeTo(0.25, 150)),
        new RemoveSelf(),
      ),
    );
  };
  joker.runAction(after(JOKER_SECONDS, showSticker));
}
