import { type FrameHandle, type Node, type PlaceRule, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import type { PaddingLike } from '../../core/geometry';
import { isKnockoutGame } from '../../core/texts';
import { Person } from '../../hud/persons/Person';
import type { Component } from '../../media/ComponentMap';
import { getRunningScene } from '../../media/runningScene';
import { Flags } from '../../player/Flags';
import { isHighscoreGame } from '../../player/levelGame';
import { ComponentUtils } from '../../scenes/components/ComponentUtils';
import { HardLevelWindowIcon } from '../../scenes/windows/HardLevelWindowIcon';
import { column } from '../../scenes/windows/parts';
import { TurningWindow } from '../../scenes/windows/TurningWindow';
import type { Persons } from '../../scenes/windows/WindowPersons';
import { WINDOW_STYLE } from '../../scenes/windows/windowStyles';
import { fitToBox } from '../../ui/layout/fitting';
import { defineStyles } from '../../ui/styles/styles';
import { Button } from '../../ui/widgets/Button';
import { BUTTON_STYLE } from '../../ui/widgets/buttonStyles';
import { vandrel } from '../../vandrel';
import { Boatswain } from '../game/Boatswain';
import { isEnoughLives, offerLives } from '../game/lives';

const STYLE = defineStyles('LoseWindow', {
  button: { width: 300, height: 100 },
  /** The title needs more than the button does. Not of the frame, which would not shrink on a slim phone. */
  width: 560,
  content: { margin: 40, padding: { x: 80, top: 50, bottom: 50 } as PaddingLike },
  emptyPadding: { x: 80, top: 25 } as PaddingLike,
  heroHeight: 380,
  /** Where the frame has the badge of a hard level, in skins that show one. */
  hardLevel: undefined as PlaceRule | undefined,
});

const HERO = { role: 'hero', emotion: 'sad' };

/** After a lost level: once more, or home. */
export class LoseWindow extends TurningWindow {
  override listBundles(): string[] {
    return ['lose_window', ...(STYLE.hardLevel ? [HardLevelWindowIcon.BUNDLE] : [])];
  }

  override getPerson(): Persons {
    return HERO;
  }

  override onWindowLoaded(): void {
    const buttons = canTryAgain() ? [this.createTryAgainButton()] : [];
    super.onWindowLoaded({
      name: 'losewindow',
      title: isHighscoreGame() ? undefined : Messages.get('LoseWindow.title'),
      content: this.createContent(),
      buttons,
      closeButton: !buttons.length,
      openSound: bundles.lose_window?.urls.lose_effect,
    });
    this.completeWindow();
    // The level's round buttons stand in the same corner. Both ways from here lead to a new scene.
    const covered = ComponentUtils.findComponentByName(getRunningScene()!, 'ControlButtonsComponent');
    (covered as Component | undefined)?.node?.setVisible(false);
  }

  override rebuildWindow(content: Node): void {
    super.rebuildWindow(content);
    this.completeWindow();
  }

  private completeWindow(): void {
    if (vandrel.Game.currentGame!.level.isHard()) HardLevelWindowIcon.mark(this.window, STYLE.hardLevel);
    this.homeButton = this.createHomeButton();
    this.addChild(this.homeButton);
    this.homeButton.setAlignment(WINDOW_STYLE.HomeButton);
  }

  protected override createContent(): Node {
    const hero = createHero();
    const { margin, padding } = STYLE.content;
    return column([hero], {
      margin,
      padding: hero ? padding : STYLE.emptyPadding,
      dimensions: { width: STYLE.width },
    });
  }

  private createTryAgainButton(): Button {
    return new Button({
      ...STYLE.button,
      text: Messages.get('TryAgain'),
      onClicked: () => this.tryAgain(),
    });
  }

  private tryAgain(): void {
    if (isEnoughLives(vandrel.Game.currentGame!.level)) this.leave(Boatswain.REPLAY_INTENT);
    else vandrel.focusManager.display({ focus: 'ReplayNoLives', stack: true, action: offerLives });
  }

  private createHomeButton(): Button {
    const icon = bundles.controlbuttons?.frames.home_icon as FrameHandle;
    const button = new Button({
      type: BUTTON_STYLE.Images.back_button,
      content: new Sprite(icon),
      onClicked: () => this.leave(Boatswain.RETURN_INTENT),
    });
    button.avoidNode = 'HomeButton';
    return button;
  }

  private leave(intent: 0 | 2): void {
    vandrel.Game.currentGame!.boatswain.setIntent(intent);
    this.close();
  }
}

/** Neither who is knocked out, nor who has no life left where none is sold. */
function canTryAgain(): boolean {
  const isSold = vandrel.flags.monetization !== Flags.MONETIZATION_DISABLED;
  return !isKnockoutGame() && (isSold || isEnoughLives(vandrel.Game.currentGame!.level));
}

/** On an upright screen there is no room for her beside the window. */
function createHero(): Node | undefined {
  if (!vandrel.resolution.isVertical() || !vandrel.persons.getRole(HERO.role)) return undefined;
  const hero: Node = new Person({ ...HERO });
  fitToBox(hero, { height: STYLE.heroHeight });
  return hero;
}
