/*
 * Supplies the cup's start window with its texts, prizes and hero, and answers its buttons. The
 * property source only reads the mission that its base class resolves, while the controller acts
 * on it. The prefab finds both classes by the names under which they are registered here.
 */
import { CallFunc, DelayTime, type Node, Sequence } from '#engine';
import { describeKingsCupRules, GuideWindow, Messages, Person, Prefab, vandrel } from '#game';
import { CupController, CupPropertySource } from '../kingscup_window/parts';

/**
 * Counted from 0, as the mission wants them; the badges count from 1, so place 0 goes with
 * badge_1.
 */
const SHOWN_PLACES = [0, 1, 2];
const CLOSE_BUTTON_DELAY_SECONDS = 0.5;

class KingsCupStartWindowPropertySource extends CupPropertySource {
  getDescription(): string {
    // Unlocked wins over ready, which only decides between the two other texts.
    const { unlocked, ready } = this.mission.logic;
    if (unlocked) return Messages.get('KingsCupStartWindow.descriptionUnlocked');
    return ready
      ? Messages.get('KingsCupStartWindow.descriptionReady')
      : Messages.get('KingsCupStartWindow.descriptionNotReady');
  }

  getButtonText(): string {
    return this.mission.logic.ready
      ? Messages.get('KingsCupStartWindow.Button.Ready')
      : Messages.get('KingsCupStartWindow.Button.NotReady');
  }

  getPrizes() {
    // The badges belong to the table's bundle, which has to be loaded before the window asks for
    // them.
    const { frames } = vandrel.bundles.kingscup_table!;
    return SHOWN_PLACES.map((place) => ({
      badge: frames[`badge_${place + 1}`],
      rewards: this.mission.getPrizeByPlace(place),
    }));
  }

  createHero(): Node {
    return new Person(Person.ParseOptions({ role: 'hero', emotion: 'happy' }));
  }
}

class KingsCupStartWindowController extends CupController {
  override onReady(): void {
    super.onReady();
    const cross = this.find('closeButton')!;
    // Hidden at once and shown again after half a second, so the window can't be closed by the
    // cross before that.
    cross.setVisible(false);
    const show = new CallFunc(() => cross.setVisible(true));
    cross.runAction(new Sequence(new DelayTime(CLOSE_BUTTON_DELAY_SECONDS), show));
  }

  /**
   * Bound to the button whichever text it shows; it doesn't ask whether the mission is ready.
   */
  onButtonClicked(): void {
    vandrel.missionManager.trigger('kingsCupStart', this.mission);
    this.closeWindow();
  }

  onHelp(): void {
    // Passed as a function, so the guide is built only when the focus manager calls it.
    const open = () => new GuideWindow(describeKingsCupRules());
    vandrel.focusManager.showWindow({ focus: 'KingsCupHelp', stack: true }, open);
  }
}

const components = { KingsCupStartWindowPropertySource, KingsCupStartWindowController };

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
