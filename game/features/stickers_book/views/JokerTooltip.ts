import { easeInOut, FadeIn, FadeOut, Node, RemoveSelf, ScaleTo, Sequence, Spawn } from '#engine';
import { bundles } from '../../../bundles/catalogue';
import { Messages } from '../../../bundles/Messages';
import { locateMiddle } from '../../../core/geometry';
import { clamp } from '../../../core/texts';
import { Spine } from '../../../media/Spine';
import { defineStyles } from '../../../ui/styles/styles';
import { Button } from '../../../ui/widgets/Button';
import { put } from './parts';
import type { StickerView } from './StickerView';

const STYLE = defineStyles('JokerTooltip', {
  button: { width: 280, height: 85, dy: 8 },
  dy: -10,
  overhang: 30,
});

const ZORDER = 100;

/** Over a missing sticker: offers to open it with a joker. */
export class JokerTooltip extends Node {
  constructor(
    readonly view: StickerView,
    content: Node,
    onUse: () => void,
  ) {
    super();
    const { frames, jsons } = bundles.stickers_collection_window!;
    const bubble = new Spine(jsons.tooltip_bg_json!);
    const { dy, ...size } = STYLE.button;
    const button = new Button({
      ...size,
      text: `!! ${Messages.get('WildCard.Button')}`,
      icons: { '!!': frames.double_joker_png! },
      disabled: view.sticker.collection.book.jokers < 1,
      onClicked: onUse,
    });
    button.name = 'useJoker';
    this.setAnchorPoint(0.5, 0);
    this.setContentSize(bubble.width, bubble.height);
    put(this, bubble).setAnimation(0, 'idle');
    put(this, button, 0, dy);

    // Over an outer card it moves inwards, or an upright screen would cut it.
    const { x, y } = locateMiddle(view, content);
    const reach = this.width / 2 - STYLE.overhang;
    this.setPosition(clamp(x, reach, content.width - reach), y + STYLE.dy);
    content.addChild(this, ZORDER);
    this.setCascadeOpacityEnabledRecursively();
    this.setScale(0.2);
    this.setOpacity(0);
    this.runAction(new Spawn(new ScaleTo(0.1, 1).easing(easeInOut(2)), new FadeIn(0.1)));
  }

  close(): void {
    this.stopAllActions();
    const shrink = new Spawn(new ScaleTo(0.2, 0.3).easing(easeInOut(2)), new FadeOut(0.2));
    this.runAction(new Sequence(shrink, new RemoveSelf()));
  }
}
