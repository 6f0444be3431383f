import { type Node, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { vandrelEvents } from '../../core/vandrelEvents';
import { RewardsListComponent } from '../../levels/rewards/RewardsListComponent';
import { column, row } from '../../scenes/windows/parts';
import { TurningWindow } from '../../scenes/windows/TurningWindow';
import type { Persons } from '../../scenes/windows/WindowPersons';
import { fitToBox } from '../../ui/layout/fitting';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';
import { createGoldPanel, PANEL_STYLES } from '../goldPanel';
import { Product } from '../products/Product';
import { createRestoreLink } from '../purchases/RestorePurchasesButton';
import { Terms } from '../purchases/Terms';
import { Subscription } from './Subscription';
import { SubscriptionButtons } from './SubscriptionButtons';
import { ON_VELVET, SubscriptionInfo } from './SubscriptionInfo';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    SUBSCRIPTION_PRIZE_SUBTITLE: FontStyle;
  }
}

addEntries(FONTS, { SUBSCRIPTION_PRIZE_SUBTITLE: { size: 48, ...ON_VELVET } });

const STYLE = defineStyles('SubscriptionWindow', {
  margin: 15,
  columns: { margin: 70, scale: 1.35 },
  padding: { top: 62 },
  veil: { x: 44, bottom: 50 },
  subtitle: { width: 600, height: 70 },
  rewards: { iconWrap: { height: 130 }, margin: { x: 100, y: 20 }, textMargin: -10 },
});

/** Share of the width of the buttons. */
const TERMS_SHARE = 0.9;

/** Offers the subscription. */
export class SubscriptionWindow extends TurningWindow {
  private rewards?: RewardsListComponent;

  override listBundles(): string[] {
    return ['subscription_window'];
  }

  override getPerson(): Persons {
    return { role: 'hero', emotion: 'happy' };
  }

  override onWindowLoaded(): void {
    super.onWindowLoaded({
      name: 'SubscriptionWindow',
      title: Messages.get('SubscriptionWindow.Title'),
      content: this.createContent(),
      noBackground: true,
      styles: PANEL_STYLES,
      notCloseByTouchInShadow: true,
      closeButton: true,
      closeButtonDelay: true,
    });
    vandrel.metrics.logEvent(vandrelEvents.SUBSCRIPTION_WINDOW_OPEN);
  }

  override onShow(): void {
    super.onShow();
    this.rewards?.showUp();
  }

  protected override createContent(): Node {
    const subtitleText = Messages.get('SubscriptionRewardsList.subtitle');
    const subtitle = generateOnlyText(subtitleText, FONTS.SUBSCRIPTION_PRIZE_SUBTITLE);
    subtitle.fitTo(STYLE.subtitle.width, STYLE.subtitle.height);
    this.rewards = new RewardsListComponent(Subscription.CalcReward(), {
      ...STYLE.rewards,
      font: { ...FONTS.REWARDWINDOW_VALUE_TEXT, ...ON_VELVET },
      event: vandrelEvents.EARN.PURCHASE,
      columns: 4,
      shine: true,
    });
    const week = Product.CreateById('subsWeek')!;
    const month = Product.CreateById('subsMonth')!;
    const close = () => this.closed || this.close();
    const renew = () => {
      if (this.closed) return;
      if (Subscription.IsAvailable()) this.rebuildWindow(this.createContent());
      else this.close();
    };
    const buttons = new SubscriptionButtons(week, month, close, renew);
    const links = new Terms();
    fitToBox(links, { width: TERMS_SHARE * buttons.width });
    const crown = new Sprite(bundles.subscription_window!.frames.crown_png);
    const gifts = [crown, subtitle, this.rewards];
    const restore = createRestoreLink({ font: FONTS.TERMS_LINK_TEXT, onFound: close });
    const terms = [new SubscriptionInfo(), buttons, links, restore];
    // A phone held sideways shows all so small that one column leaves no room to read what will be charged.
    if (!vandrel.resolution.isHorizontal()) return putOnVeil(createColumn([...gifts, ...terms]));
    const columns = [createColumn(gifts), createColumn(terms)];
    const veil = putOnVeil(row(columns, { margin: STYLE.columns.margin }));
    veil.setScale(STYLE.columns.scale);
    return new Layout([veil]);
  }
}

function createColumn(parts: (Node | undefined)[]): Layout {
  return column(parts, { margin: STYLE.margin, padding: STYLE.padding });
}

function putOnVeil(column: Node): Node {
  const { veil_png, light_png } = bundles.subscription_window!.frames;
  const size = { width: column.width + 2 * STYLE.veil.x, height: column.height + STYLE.veil.bottom };
  const veil = createGoldPanel(veil_png, light_png, size);
  column.setPosition(veil.width / 2, column.height / 2 + STYLE.veil.bottom);
  veil.addChild(column);
  return veil;
}
