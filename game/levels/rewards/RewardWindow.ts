import {
  type Action,
  type AlignmentRule,
  CallFunc,
  DelayTime,
  FadeIn,
  FadeOut,
  type Node,
  Sequence,
  Spawn,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import type { VirtualJson } from '../../bundles/VirtualJson';
import type { VirtualResource } from '../../bundles/VirtualResource';
import type { Next } from '../../core/ActionPlayer';
import { addEntries } from '../../core/addEntry';
import { vandrelEvents } from '../../core/vandrelEvents';
import { Spine } from '../../media/Spine';
import type { RewardOptions } from '../../player/rewards/Reward';
import { RewardsList } from '../../player/rewards/RewardsList';
import { addBackdrop } from '../../scenes/windows/backdrop';
import { column } from '../../scenes/windows/parts';
import { VandrelWindow } from '../../scenes/windows/VandrelWindow';
import type { Persons } from '../../scenes/windows/WindowPersons';
import { fitToBox, wrap } from '../../ui/layout/fitting';
import { forMode } from '../../ui/layout/forMode';
import { COLORS } from '../../ui/styles/colors';
import { DECORATORS } from '../../ui/styles/decorators';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { createBalancedText } from '../../ui/text/paragraphs';
import type { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';
import { BOOSTER_TYPES, getBoosterPrice } from '../boosters/boosterTable';
import { REWARD_HAPTICS } from './RewardItem';
import { RewardsListComponent } from './RewardsListComponent';
// For the font of the amounts.
import './rewardPlate';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    REWARDWINDOW_TITLE_TEXT: FontStyle;
  }
}

addEntries(FONTS, {
  REWARDWINDOW_TITLE_TEXT: {
    size: 50,
    color: COLORS.LIGHT_TEXT_COLOR,
    stroke: DECORATORS.LIGHT_TEXT_STROKE,
    shadow: DECORATORS.LIGHT_TEXT_SHADOW,
  },
});

const STYLE = defineStyles('RewardWindow', {
  textWidth: 800,
  margin: 40,
  rewards: {
    iconWrap: { height: 130 },
    margin: { x: 100, y: 60 },
    fitToBox: [
      { width: 650, height: 650 },
      { width: 1200, height: 650 },
      { width: 1500, height: 650 },
    ],
    textMargin: 0,
  },
  padding: { right: 20, left: 20, top: 60, bottom: 60 },
  /** For a skin: seconds until the rewards rise, and a place for the chest outside the column. */
  rewardChest: {} as { delay?: number; overlayPosition?: AlignmentRule },
});

/** The rest is for the rewards themselves. */
export interface RewardWindowOptions extends RewardOptions {
  title?: string;
  name?: string;
  /** Above the rewards. */
  text?: string;
  /** What to do next belongs below them. */
  textBelow?: boolean;
  /** What they rise from, in place of the wooden chest. It opens in the same time. */
  chest?: { bundle: string; key: string; skin: string };
  shareId?: string;
  sound?: VirtualResource;
  fireworks?: boolean;
  /** Seconds between the last landing and the end of the window. */
  closeDelay?: number;
  /** When the window has closed, and so after the rewards have landed. */
  callback?: () => void;
}

export type Rewards = RewardsList | ConstructorParameters<typeof RewardsList>[0];

const FADE_SECONDS = 0.3;
/** The window makes way this long after the flights begin, and that much later for each reward that needs its shadow. */
const MAKE_WAY_SECONDS = 0.2;
const SECONDS_A_REWARD = 0.3;

/** Hands the player rewards. They are given and stored when it is constructed: all that follows only shows them. */
export class RewardWindow extends VandrelWindow<[rewards: RewardsList, options?: RewardWindowOptions]> {
  /** Until the rewards begin to fly. */
  reward?: RewardsList;
  rewardsList!: RewardsListComponent;
  rewardChest?: Spine;
  rewardText?: Node;
  private backdrop?: Node;
  private hasRisen = false;

  constructor(
    rewards: Rewards,
    readonly options: RewardWindowOptions = {},
  ) {
    const reward = receive(rewards, options);
    super(reward, options);
    this.reward = reward;
    // A window may also end before it was built, or with its scene.
    this.addCleaner(() => {
      reward.updateViewAmount();
      if (this.closed) options.callback?.();
    });
  }

  static createPurchaseWindow(rewards: Rewards): RewardWindow {
    return createPaidWindow(rewards, Messages.get('PurchaseRewardWindow.title'));
  }

  static createAdsRewardWindow(rewards: Rewards): RewardWindow {
    return createPaidWindow(rewards, Messages.get('RewardWindow.title'));
  }

  static createRestoredWindow(rewards: Rewards): RewardWindow {
    const text = Messages.get('PurchaseRestoredWindow.text');
    return createPaidWindow(rewards, Messages.get('PurchaseRestoredWindow.title'), text);
  }

  /** Shows the box that was picked. */
  static createMiniGameWindow(rewards: Rewards, box = 1): RewardWindow {
    return new RewardWindow(rewards, {
      chest: { bundle: 'minigame', key: 'gift_json', skin: String(box) },
      textBelow: true,
      name: 'minigamerewardwindow',
      title: Messages.get('MiniGameRewardWindow.title'),
      text: Messages.get('MiniGameRewardWindow.text'),
      event: vandrelEvents.EARN.DAILY_MINIGAME,
    });
  }

  override listBundles(reward: RewardsList, { chest }: RewardWindowOptions = {}): string[] {
    return ['reward_window', ...(chest ? [chest.bundle] : []), ...reward.listBundles()];
  }

  override getPerson(): Persons {
    return { role: 'hero', emotion: 'happy' };
  }

  override onWindowLoaded(): void {
    const reward = this.reward!;
    const { title, name = 'rewardwindow', shareId, sound, fireworks } = this.options;
    super.onWindowLoaded({
      title: title || Messages.get('RewardWindow.title'),
      name,
      content: this.createContent(reward),
      noBackground: true,
      enlarged: true,
      belowNotices: true,
      tapToContinueText: 'Window.ClickToClaim',
      shareId: shareId ?? (reward.isBigReward() ? 'reward' : undefined),
      showSound: sound ?? bundles.main?.urls.reward_window_effect,
      fireworks,
      closeButtonManual: true,
    });
    this.backdrop = addBackdrop(this.wrapper);
    const { overlayPosition } = STYLE.rewardChest;
    if (!overlayPosition || !this.rewardChest) return;
    this.addChild(this.rewardChest);
    this.rewardChest.setAlignment(overlayPosition);
  }

  private createContent(reward: RewardsList): Node {
    const { fitToBox, ...look } = STYLE.rewards;
    const box = forMode(fitToBox);
    if (this.options.text) {
      // A wider one would make the whole window shrink on an upright screen.
      const text = createBalancedText(
        this.options.text,
        FONTS.REWARDWINDOW_TITLE_TEXT,
        Math.min(STYLE.textWidth, box.width),
      );
      this.rewardText = text;
    }
    this.rewardsList = new RewardsListComponent(reward, {
      ...look,
      font: FONTS.REWARDWINDOW_VALUE_TEXT,
      shine: true,
      columns: 'auto',
      fitToBox: box,
      filterCustomAnimation: true,
    });
    this.rewardChest = this.createChest(reward);
    this.rewardChest?.setLocalZOrder(-1);
    const { textBelow } = this.options;
    const parts = [
      textBelow ? undefined : this.rewardText,
      this.rewardsList,
      STYLE.rewardChest.overlayPosition ? undefined : this.rewardChest,
      textBelow ? this.rewardText : undefined,
    ];
    return column(parts, { margin: STYLE.margin, padding: STYLE.padding });
  }

  private createChest(reward: RewardsList): Spine | undefined {
    const { chest } = this.options;
    const own = chest && bundles[chest.bundle]?.jsons[chest.key];
    const json = own ?? findChest(reward);
    const box = json && new Spine(json);
    if (own) box?.setSkin(chest.skin);
    return box;
  }

  /** Also when a window that lay over this one has closed: then the rewards are out already. */
  override onShow(): void {
    super.onShow();
    if (this.hasRisen) return;
    this.hasRisen = true;
    const { rewardChest, rewardsList } = this;
    if (rewardChest) {
      rewardChest.setAnimation(0, 'open');
      if (rewardChest.hasAnimation('idle')) rewardChest.addAnimation(0, 'idle', true);
      vandrel.effects.fire('reward.window.chest.open', this);
    }
    const onRisen = this.createListener(() => this.closed || this.delayedShowUp());
    // It speaks of a prize that has been seen.
    const afterword = this.options.textBelow ? this.rewardText : undefined;
    const rise = () => {
      rewardsList.setVisible(true);
      if (this.closed) return;
      rewardsList.showUp(onRisen, { source: this.rewardChest });
      afterword?.runAction(new FadeIn(FADE_SECONDS));
    };
    rewardsList.setVisible(false);
    afterword?.setOpacity(0);
    const seconds = rewardChest
      ? (STYLE.rewardChest.delay ?? rewardChest.getAnimationDuration('open')! / 2)
      : 0;
    this.runAction(new Sequence(new DelayTime(seconds), new CallFunc(rise)));
  }

  override onResize(): void {
    super.onResize();
    // The rewards fly already.
    if (!this.reward || !this.rewardsList) return;
    this.rewardChest?.removeFromParent();
    this.rewardChest = undefined;
    const box = forMode(STYLE.rewards.fitToBox);
    if (this.rewardText) fitToBox(this.rewardText, { width: box.width });
    this.rewardsList.arrangeInBox(box);
    (this.content as Layout).reshape();
    for (const frame of [this.contentItems, this.contentWrapper]) wrap(frame);
  }

  // Closing

  beforeCloseAnimation(next: Next): void {
    const { reward, rewardsList } = this;
    if (!reward) {
      next();
      return;
    }
    this.reward = undefined;
    // The back button does not wait for the rewards to rise.
    rewardsList.setVisible(true);
    const { landHaptic, collectHaptic } = REWARD_HAPTICS;
    const flights = rewardsList.runAction(rewardsList.receiveRewardsAction({ landHaptic, collectHaptic }));
    const landed = new DelayTime(flights.getDuration() + 0.01);
    const index = reward.underShadowRewardIndex();
    const leave = this.createCloseAction(index >= 0);
    const both =
      index < 0
        ? new Sequence(landed, leave)
        : new Spawn(landed, new Sequence(new DelayTime(MAKE_WAY_SECONDS + SECONDS_A_REWARD * index), leave));
    const updateCounters = new CallFunc(() => reward.updateViewAmount());
    this.runAction(
      new Sequence(both, updateCounters, new DelayTime(this.options.closeDelay ?? 0), new CallFunc(next)),
    );
  }

  private createCloseAction(liftsShadow: boolean): Action {
    const dismiss = () => {
      this.persons?.hide();
      this.persons = undefined;
      for (const part of [this.rewardText, this.backdrop]) part?.runAction(new FadeOut(FADE_SECONDS));
      if (this.rewardChest?.hasAnimation('close')) {
        this.rewardChest.setAnimation(0, 'close');
        vandrel.effects.fire('reward.window.chest.close', this);
      }
      this.rewardChest = undefined;
      if (liftsShadow && this.withShadow) vandrel.shadow.hide();
      this.setCascadeOpacityEnabledRecursively();
    };
    return new Sequence(new CallFunc(dismiss), new DelayTime(FADE_SECONDS), new FadeOut(FADE_SECONDS));
  }

  /** Nothing is left to be seen. */
  override closeAnimation(done: Next): void {
    done();
  }

  override onClose(): void {
    this.reward?.onAnimationFinished();
  }
}

/** A gift for a small prize, where the bundle has one. Another maker's may hold the chest alone, or neither. */
export function findChest(reward: RewardsList): VirtualJson | undefined {
  const { reward_chest_json, reward_gift_json } = bundles.reward_window?.jsons ?? {};
  return (isSmall(reward) && reward_gift_json) || reward_chest_json;
}

/** No more than two hints, or as many coins: out of a chest full of gold that would be a disappointment. */
function isSmall(reward: RewardsList): boolean {
  const { currency, items, unpriced } = reward.calcCostByKind();
  return !unpriced.length && currency + items <= 2 * getBoosterPrice(BOOSTER_TYPES.CHEAP);
}

function receive(rewards: Rewards, options: RewardWindowOptions): RewardsList {
  const withoutSidebar = vandrel.resolution.isVertical();
  const list =
    rewards instanceof RewardsList
      ? rewards
      : new RewardsList(rewards, { ...options, fromRewardWindow: true, withoutSidebar });
  list.receiveRewards();
  vandrel.dataLoader.processSaveQueue();
  return list;
}

function createPaidWindow(rewards: Rewards, title: string, text?: string): RewardWindow {
  const event = vandrelEvents.EARN.PURCHASE;
  return new RewardWindow(rewards, { name: 'purchaserewardwindow', title, text, event });
}
