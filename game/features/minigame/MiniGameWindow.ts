import {
  type Action,
  CallFunc,
  DelayTime,
  FadeIn,
  MoveTo,
  type Node,
  RotateTo,
  Sequence,
  Spawn,
  TEXT_ALIGNMENT_CENTER,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import type { Next } from '../../core/ActionPlayer';
import { vandrelEvents } from '../../core/vandrelEvents';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import { createOrnament } from '../../media/animations/skeletons';
import { Spine } from '../../media/Spine';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { CENTER } from '../../scenes/components/alignments';
import { bringNear } from '../../scenes/windows/bringNear';
import { column } from '../../scenes/windows/parts';
import { VandrelWindow } from '../../scenes/windows/VandrelWindow';
import { applyHover, onClick } from '../../ui/input/pointers';
import { createBox } from '../../ui/layout/fitting';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import { vandrel } from '../../vandrel';

const STYLE = defineStyles('MiniGameWindow', {
  group: { width: 624, height: 448 },
  /** Left, centre, right. */
  places: [
    { x: 128, y: 132 },
    { x: 312, y: 292 },
    { x: 496, y: 132 },
  ],
  textWidth: 580,
  margin: 30,
});

/** For each box its four moves. The last one leads home. */
const SHUFFLE = [
  { places: [2, 0, 1, 0], tilts: [20, -20, 20, -20] },
  { places: [0, 2, 0, 1], tilts: [-20, 20, -20, 20] },
  { places: [1, 1, 2, 2], tilts: [20, 0, -20, 0] },
];

/** Three boxes, of which the player has to pick one. The shuffle is only show: all hold the same reward. */
export class MiniGameWindow extends VandrelWindow<[reward: RewardRecord]> {
  private boxes: Spine[] = [];
  private text?: Node;
  private isShuffled = false;

  constructor(private readonly reward: RewardRecord) {
    super(reward);
  }

  override listBundles(): string[] {
    return ['minigame'];
  }

  override onWindowLoaded(): void {
    bringNear(['reward_window'], this);
    const group = createBox(STYLE.group);
    const beach = createOrnament(bundles.minigame!.jsons.beach_json);
    if (beach) group.addChild(beach);
    beach?.setAlignment(CENTER);
    this.boxes = STYLE.places.map((_, index) => this.createBox(index));
    for (const box of this.boxes) group.addChild(box);
    const text = generateOnlyText(Messages.get('MiniGameWindow.Text'), FONTS.WINDOW_TEXT!);
    text.setDimensions(STYLE.textWidth, 0);
    text.setHorizontalAlignment(TEXT_ALIGNMENT_CENTER);
    text.setOpacity(0);
    this.text = text;
    super.onWindowLoaded({
      name: 'minigamewindow',
      title: Messages.get('MiniGameWindow.Title'),
      content: column([group, text], { margin: STYLE.margin }),
      closeButton: false,
    });
  }

  override onShow(): void {
    super.onShow();
    if (this.isShuffled) this.text?.setOpacity(255);
    else
      vandrel.focusManager.display({
        focus: 'BoxesAnimation',
        stack: true,
        action: (next) => this.shuffle(next),
      });
  }

  override onHide(): void {
    super.onHide();
    for (const node of [...this.boxes, this.text]) node?.stopAllActions();
  }

  onPressed(box = 1): void {
    const { miniGame, metrics, focusManager } = vandrel;
    if (this.closed) return;
    // Another device has taken the gift meanwhile, and the boxes are the only way out of this window.
    if (!miniGame || miniGame.locked) {
      this.close();
      return;
    }
    miniGame.open();
    metrics.logEvent(vandrelEvents.DAILY_BONUS);
    this.close();
    focusManager.showWindow({ focus: 'MiniGameRewardWindow', stack: true }, () =>
      RewardWindow.createMiniGameWindow(this.reward, box),
    );
  }

  private createBox(index: number): Spine {
    const box = new Spine(bundles.minigame!.jsons.minigame_json!);
    box.name = `box${index + 1}`;
    box.setSkin(String(index + 1));
    box.setAnimation(0, 'idle', true);
    box.setPosition(STYLE.places[index]!);
    applyHover(box);
    onClick(box, () => this.onPressed(index + 1));
    return box;
  }

  private shuffle(next: Next): void {
    this.isShuffled = true;
    for (const [index, box] of this.boxes.entries()) {
      // Also when a turn of the phone cuts it short: the boxes stand at home, and the focus ends.
      const finish = () => {
        box.setPosition(STYLE.places[index]!);
        box.setRotation(0);
        const beckon = new CallFunc(() => box.setAnimation(0, 'animation', true));
        box.runAction(new Sequence(new DelayTime(0.5 * index), beckon));
        if (index > 0) return;
        this.text?.runAction(new FadeIn(0.5));
        next();
      };
      box.runAction(new Sequence([new DelayTime(0.5), ...listMoves(index)]).setFinalize(finish));
    }
  }
}

function listMoves(index: number): Action[] {
  const { places, tilts } = SHUFFLE[index]!;
  return places.flatMap((place, move) => {
    const tilt = new Sequence(new RotateTo(0.2, tilts[move]!), new RotateTo(0.1, 0));
    const step = new Spawn(new MoveTo(0.3, STYLE.places[place]!), tilt);
    if (move === places.length - 1) return [step, new DelayTime(0.3)];
    const sounds = index === 0 ? [vandrel.effects.fireAction('minigame.shuffle')] : [];
    return [step, new DelayTime(0.1), ...sounds];
  });
}
