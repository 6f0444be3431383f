import { loader, type Node, Sprite, textureCache } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { vandrelEvents } from '../../core/vandrelEvents';
import { MenuControlButton } from '../../hud/top/ControlButtons';
import { column } from '../../scenes/windows/parts';
import { TurningWindow } from '../../scenes/windows/TurningWindow';
import type { LoadTask } from '../../scenes/windows/WindowComponent';
import { fitToBox } from '../../ui/layout/fitting';
import { forMode } from '../../ui/layout/forMode';
import { ScrollView } from '../../ui/scroll/ScrollView';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { createBalancedText } from '../../ui/text/paragraphs';
import { Button } from '../../ui/widgets/Button';
import { GridLayout } from '../../ui/widgets/GridLayout';
import { vandrel } from '../../vandrel';
import { CrossPromo, type Promotion } from './CrossPromo';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    CROSSPROMO_TEXT: FontStyle;
  }
}

addEntries(FONTS, { CROSSPROMO_TEXT: { size: 60, color: COLORS.DARK_TEXT_COLOR } });

const STYLE = defineStyles('CrossPromoWindow', {
  button: { width: 240, height: 100, scale: 1.4 },
  buttonBottom: 24,
  gap: 30,
  scroll: { width: 1220, heights: [1660, 900, 900], wideMobileHeight: 1300 },
  margin: 20,
  padding: { top: 10 },
});
const { PROMO, PROMO_SHOW } = vandrelEvents.STATS;

export class CrossPromoWindow extends TurningWindow<[promotions: readonly Promotion[]]> {
  private promotions!: readonly Promotion[];

  override listBundles(promotions: readonly Promotion[]): string[] {
    return [...promotions.map(({ bundleName }) => bundleName), 'crosspromo'];
  }

  override getLoadingTasks(promotions: readonly Promotion[]): LoadTask[] {
    return promotions
      .filter(({ imageURL, image }) => imageURL && !image)
      .map((promotion) => (done) => {
        loader.loadImageBitmap(promotion.imageURL!, {}, (_error, image) => {
          promotion.image = image;
          done();
        });
      });
  }

  override onWindowLoaded(promotions: unknown): void {
    this.promotions = promotions as Promotion[];
    vandrel.metrics.logEvent(PROMO_SHOW);
    for (const { id } of this.promotions) connector.externalURL.onShown(CrossPromo.TRACKING_TYPE, { to: id });
    super.onWindowLoaded({
      title: Messages.get('CrossPromo.title'),
      name: 'crosspromowindow',
      content: this.createContent(),
    });
  }

  protected createContent(): Node {
    const { resolution } = vandrel;
    const { width, heights, wideMobileHeight } = STYLE.scroll;
    const views = this.promotions.map((promotion) => this.createPromotionView(promotion));
    const columns = connector.platform.oneOf(connector.YANDEX) ? 2 : 1;
    for (const view of views) fitToBox(view, { width: (width - (columns - 1) * STYLE.gap) / columns });
    const list = new GridLayout(views, { columns, margin: { x: STYLE.gap, y: STYLE.gap } });
    const scroll = new ScrollView(list, { direction: ScrollView.DIR_VERTICAL, mouseScroll: true });
    const isWideMobile = resolution.isHorizontal() && connector.info.isMobile;
    scroll.setContentSize(width, isWideMobile ? wideMobileHeight : forMode(heights));
    scroll.scrollToDefault();
    const text = createBalancedText(Messages.get('CrossPromo.text'), FONTS.CROSSPROMO_TEXT, width);
    return column([text, scroll], { margin: STYLE.margin, padding: STYLE.padding });
  }

  createPromotionView(promotion: Promotion): Node {
    const { image, imageURL, bundleName } = promotion;
    const address = image ? imageURL! : (bundles[bundleName]!.urls.image!.getUrl() as string);
    const picture = new Sprite(textureCache.addImage(address, image));
    const onClicked = () => this.onPressed(promotion);
    const { width, height, scale } = STYLE.button;
    const play = new Button({ width, height, text: Messages.get('Play'), onClicked });
    play.name = `play_${promotion.id}`;
    play.setScale(scale);
    play.setPosition(picture.width / 2, STYLE.buttonBottom + (scale * height) / 2);
    picture.addChild(play);
    return picture;
  }

  onPressed({ id, link, payload }: Promotion): void {
    const { externalURL, ERRORS } = connector;
    const { metrics, paymentsHistory } = vandrel;
    externalURL.onLaunch(CrossPromo.TRACKING_TYPE, { to: id, once: true });
    const tracking = externalURL.createTrackingPayload(
      CrossPromo.TRACKING_TYPE,
      payload,
      paymentsHistory.classify(),
    );
    externalURL.open(link, tracking, (code) => {
      if (code) metrics.logEvent(`${PROMO}${code === ERRORS.SWITCH_GAME.CANCEL ? 'cancel' : 'error'}_${id}`);
    });
    metrics.logEvent(PROMO + id);
    this.close();
  }

  override onClose(): void {
    vandrel.crossPromo.saveShownMarkTime();
    MenuControlButton.updateAttention!();
  }
}
