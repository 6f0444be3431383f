import {
  type AlignmentRule,
  CallFunc,
  DelayTime,
  type Node,
  RepeatForever,
  ScaleTo,
  Sequence,
  type Size,
  Sprite,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { formatAmount } from '../../core/texts';
import { Timer } from '../../hud/timers/Timer';
import { Spine } from '../../media/Spine';
import { Mission } from '../../missions/model/Mission';
import { CENTER } from '../../scenes/components/alignments';
import { BottomButton } from '../../scenes/windows/BottomButton';
import { column, createParagraph, NARROW_FRAME, row } from '../../scenes/windows/parts';
import { TurningWindow } from '../../scenes/windows/TurningWindow';
import { GuideWindow } from '../../system/prompts/GuideWindow';
import { createBox, wrapWithPadding } from '../../ui/layout/fitting';
import { COLORS } from '../../ui/styles/colors';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { TextWithIcon } from '../../ui/widgets/TextWithIcon';
import { vandrel } from '../../vandrel';
import type { OldPiggyBankMissionLogic } from './OldPiggyBankMissionLogic';
import { OldPiggyBankProgressBar } from './OldPiggyBankProgressBar';

const STYLE = defineStyles('OldPiggyBankWindow', {
  margin: 20,
  description: { width: 640, height: 124 },
  /** Room for the pointer above the bar. */
  descriptionBox: { width: 640, height: 150 },
  button: { width: 300, height: 100 },
  countdown: { width: 640, height: 50 },
  /** The last goal's amount reaches over the end of the bar. */
  barPadding: { right: 50 },
  /** Under the bar hang the amounts of its goals. */
  spacer: { width: 0, height: 30 },
  balance: { x: { align: 'center' }, y: { align: 'top', dy: -20 } } as AlignmentRule,
});

const BALANCE_ICON_SCALE = 1.2;
/** Length of the full pig's animation, and the moment in it at which the pig lands. */
const JUMP = { seconds: 2.53, landing: 1.15 };
/** So many steps would count a whole bank. */
const COUNT_STEPS = 50;
const COUNT_SECONDS = 0.6;

type Bank = Mission<OldPiggyBankMissionLogic>;

export class OldPiggyBankWindow extends TurningWindow<[mission: Bank]> {
  declare private balance: TextWithIcon;
  declare private buyButton: BottomButton;
  declare private isCounting?: boolean;

  private get mission(): Bank {
    return this._windowArgs[0];
  }

  override listBundles(): string[] {
    return ['old_piggy_bank_window'];
  }

  override onWindowLoaded(): void {
    const { mission } = this;
    const { logic } = mission;
    logic.onShowBottomButtonPriceWithAnimation = this.createListener(() => this.unlockButton());
    logic.onSetBalance = this.createListener((amount: number) => this.countUp(amount));
    this.buyButton = new BottomButton({
      ...STYLE.button,
      text: logic.getCurrentPrice(),
      onDisableHint: Messages.get('OldPiggyBankWindow.bottom_button_hint'),
      onClicked: () => logic.buy((isBought) => (isBought ? this.closeOnce() : this.updateButton())),
    });
    super.onWindowLoaded({
      name: 'oldpiggybankwindow',
      title: Messages.get(logic.isFull() ? 'OldPiggyBankWindow.Title.Full' : 'OldPiggyBankWindow.Title'),
      content: this.createContent(),
      buttons: [this.buyButton],
      openSound: bundles.main!.urls.shop_buy_effect,
      help: () => GuideWindow.createMissionRulesWindow(mission),
      styles: NARROW_FRAME,
    });
    vandrel.paymentsLogic.onChangeStatus(() => this.updateButton(), this);
    // The server's copy has replaced it, or it was bought.
    vandrel.missionManager.on('remove', (removed) => removed === mission && this.closeOnce(), this);
    // The store may tell of an earlier payment only now: the bank must not be sold twice.
    vandrel.eventBus.on('changePendingRestore', () => logic.isPaidFor() && this.closeOnce(), this);
    vandrel.focusManager.showControlsWhileFocused(logic.getControls());
    mission.logEvent(Mission.EVENTS.MISSION_WINDOW);
    mission.setNeedReview(false);
    this.updateButton();
    logic.updateProgress();
  }

  protected override createContent(): Node {
    const { logic } = this.mission;
    const values = { value: formatAmount(logic.getBaseAmount()) };
    const description = createParagraph(logic.getDescriptionText(), { ...STYLE.description, values });
    const { margin } = STYLE;
    const terms = [
      this.createCountdown(),
      boxed(description, STYLE.descriptionBox),
      wrapWithPadding(new OldPiggyBankProgressBar(logic), STYLE.barPadding),
      createBox(STYLE.spacer),
    ];
    // A phone held sideways has no height for a column.
    if (vandrel.resolution.isHorizontal())
      return row([this.createPig(), column(terms, { margin })], { margin });
    return column([this.createPig(), ...terms], { margin });
  }

  override rebuildWindow(content: Node): void {
    super.rebuildWindow(content);
    // A movement under way went with the old content, and begins again.
    this.isCounting = false;
    this.mission.logic.updateProgress();
  }

  private createPig(): Node {
    const { logic } = this.mission;
    const scene = new Sprite(bundles.piggy_bank!.frames.backdrop);
    const pig = new Spine(bundles.old_piggy_bank_window!.jsons.piggy_bank_json!);
    pig.setAnimation(0, logic.isFull() ? 'piggy_full' : 'piggy_bank', true);
    scene.addChild(pig);
    pig.setAlignment(CENTER);
    if (logic.isFull()) {
      const land = vandrel.effects.fireAction('piggybank.jump');
      const jump = new Sequence(
        new DelayTime(JUMP.landing),
        land,
        new DelayTime(JUMP.seconds - JUMP.landing),
      );
      pig.runAction(new RepeatForever(jump));
    }
    this.balance = new TextWithIcon(logic.getGoal(logic.getLastShowAmountProgress()), {
      font: FONTS.OLD_PIGGY_BANK_BALANCE_FONT,
      iconScale: BALANCE_ICON_SCALE,
    });
    pig.addChild(this.balance, 1);
    this.balance.setAlignment(STYLE.balance);
    return scene;
  }

  private createCountdown(): Node {
    const { mission } = this;
    const box = createBox(STYLE.countdown);
    const show = (content: Node) => {
      box.removeAllChildren();
      box.addChild(content);
      content.setAlignment(CENTER);
    };
    const showEnd = () => {
      mission.wasDisplayedCompleted = true;
      const look = { ...STYLE.countdown, font: { ...FONTS.WINDOW_TEXT, color: COLORS.COLOR_RED } };
      show(createParagraph('OldPiggyBankWindow.FinishTimerText', look));
    };
    if (mission.getTimeLeft() > 0) show(new Timer(mission.getTimeLeft(), this.createListener(showEnd)));
    else showEnd();
    return box;
  }

  private updateButton(): void {
    const { logic } = this.mission;
    this.buyButton.setString(logic.getCurrentPrice());
    if (logic.getProduct()?.isAvailable() && logic.checkAvailableBottomButton()) this.buyButton.enable();
    else this.buyButton.disable();
  }

  private unlockButton(): void {
    const { buyButton } = this;
    if (!buyButton.disabled || !this.mission.logic.getProduct()?.isAvailable()) return;
    const light = new Spine(bundles.piggy_bank!.jsons.button_light!);
    buyButton.addChild(light, -10);
    light.setAlignment(CENTER);
    light.setAnimation(0, 'animation', false);
    light.setCompleteListenerRemove();
    const enable = new CallFunc(() => buyButton.enable());
    buyButton.runAction(new Sequence(new ScaleTo(0.5, 0.8), new ScaleTo(0.3, 1), enable));
  }

  private countUp(amount: number): void {
    const { balance } = this;
    const { logic } = this.mission;
    const shown = logic.getLastShowAmountProgress();
    if (this.isCounting || amount === shown) return;
    this.isCounting = true;
    const parts = 1 + COUNT_STEPS * logic.calculateProgress(amount - shown);
    const step = Math.floor((amount - shown) / parts);
    const show = (value: number) => new CallFunc(() => balance.setString(logic.getGoal(value)));
    const steps = Array.from({ length: Math.floor(parts - 1) }, (_, index) => [
      new DelayTime(COUNT_SECONDS / parts),
      show(shown + step * (index + 1)),
    ]);
    const finish = () => logic.setLastShowAmountProgress(amount);
    this.addCleaner(finish);
    balance.runAction(
      new Sequence([
        new ScaleTo(0.2, 1.2),
        new DelayTime(0.2),
        vandrel.effects.fireAction('piggybank.load'),
        ...steps.flat(),
        show(amount),
        new DelayTime(0.3),
        new ScaleTo(0.4, 1),
        new CallFunc(finish),
        new CallFunc(() => this.updateButton()),
      ]),
    );
  }

  private closeOnce(): void {
    if (!this.closed) this.close();
  }
}

function boxed(content: Node, size: Size): Node {
  const box = createBox(size);
  box.addChild(content);
  content.setAlignment(CENTER);
  return box;
}
