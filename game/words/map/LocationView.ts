import { Node, type Point, pool, Sprite, textureCache } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { clamp } from '../../core/texts';
import { findEpisodeMeta } from '../../levels/model/episodePacks';
import { createScale9Sprite, Scale9Rect } from '../../ui/images';
import { HORIZONTAL } from '../../ui/layout/fitting';
import { COLORS } from '../../ui/styles/colors';
import { DECORATORS } from '../../ui/styles/decorators';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import type { LabelTTF } from '../../ui/widgets/LabelTTF';
import { vandrel } from '../../vandrel';
import { LevelsView } from './LevelsView';
import type { Page } from './Page';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    DESCRIPTION_TEXT: FontStyle;
  }
}

declare module '../../vandrel' {
  interface Optionals {
    /** Hides a page while its pictures load. For games whose pages have many. */
    CloudsAnimation?: new () => Node & { open(done: () => void): void };
  }
}

interface LocationStyle {
  /** That of the strip of pages. */
  direction: number;
  height: number;
  /** So much wider is a page's own picture than the screen, against gaps between neighbours. */
  addPixels: number;
  minScale: number;
  padding: number;
  Background: { width: number; height: number; y: number };
  title: { y: number; maxWidth: number };
  description: { y: number };
  loadAnimation: boolean;
  comingSoon: { textOffset?: Point; character?: Point };
}

export const LOCATION_STYLE = defineStyles<LocationStyle>('LocationView', {
  direction: HORIZONTAL,
  height: 1334,
  addPixels: 2,
  /** Scale of a page: it shrinks with a narrow screen until here. */
  minScale: 0.68,
  /** What stays free beside a page at its full size. */
  padding: 530,
  Background: { width: 600, height: 990, y: 60 },
  title: { y: 490, maxWidth: 520 },
  description: { y: 420 },
  loadAnimation: false,
  comingSoon: { character: { x: 0, y: -40 } },
});

// In place of the shared one.
FONTS.EPISODE_TITLE_TEXT = { size: 80, color: COLORS.WHITE, stroke: DECORATORS.IMAGE_FONT_STROKE, fnt: true };
addEntries(FONTS, {
  DESCRIPTION_TEXT: { size: 36, color: COLORS.WHITE, stroke: DECORATORS.IMAGE_FONT_STROKE, fnt: true },
});

const DESCRIPTION_SHARE = 0.9;
const HARDEST = 5;
const CLOUDS_ZORDER = 2;

/** One page of the map: an episode with its levels. It stays as it was when it was built. */
export class LocationView extends Node {
  loadedBundles?: string[];
  title?: Node;
  description?: Node;
  /** The page's own picture, when it has one. */
  bg?: Node;
  bgScale = 1;
  private clouds?: InstanceType<NonNullable<typeof vandrel.CloudsAnimation>>;
  /** Steps that are still to be done. */
  private parts: (() => void)[] = [];

  constructor(readonly page: Page) {
    super();
    page.onScroll = () => this.buildIfSeen();
    this.setAnchorPoint(0.5, 0.5);
    this.setLocalZOrder(-page.pageNo);
    this.onResize();
  }

  onResize(): void {
    const { direction, height, addPixels, minScale, padding, Background } = LOCATION_STYLE;
    const { resolution } = vandrel;
    const { width } = resolution.getBgSize();
    const place = this.page.pageNo + 0.5;
    if (direction === HORIZONTAL) this.setPosition(width * place, height / 2);
    else this.setPosition(width / 2, height * place);
    this.bgScale = (width + addPixels) / width;
    this.bg?.setScale(this.bgScale);
    this.baseScale = clamp(resolution.getSceneSize().width / (Background.width + padding), minScale, 1);
    this.setScale(this.baseScale);
  }

  /** Also while the map moves away from it or to it. */
  isSeen(): boolean {
    return Math.abs(this.page.offsetFromCenter) < 1;
  }

  // Coming and going

  /** A page may have pictures of its own. */
  onShow(): void {
    const names = this.listBundles();
    if (!names.length) {
      this.onLoad();
      return;
    }
    this.loadedBundles = names;
    this.startLoadAnimation();
    vandrel.bundleLoader.loadBundles(names, {
      owner: this,
      onSuccess: this.createListener(() => {
        this.onLoad();
        this.finishLoadAnimation();
      }),
      onFailure: () => {
        this.releaseBundles();
        this.finishLoadAnimation();
      },
    });
  }

  private listBundles(): string[] {
    const { page } = this;
    const names = [page.getResourcesBundleId()];
    if (page.isComingSoon()) names.push('episode_coming_soon');
    return names.filter((name) => name in bundles);
  }

  onRemove(): void {
    this.removeFromParent();
  }

  override onExit(): void {
    super.onExit();
    this.releaseBundles();
    this.removeLoadAnimation();
  }

  private releaseBundles(): void {
    if (this.loadedBundles) vandrel.bundleLoader.deleteBundles(this.loadedBundles, this);
    this.loadedBundles = undefined;
  }

  // Clouds, until its pictures are there

  startLoadAnimation(): void {
    const { CloudsAnimation } = vandrel;
    if (!LOCATION_STYLE.loadAnimation || !CloudsAnimation) return;
    this.clouds = pool.getFromPool(CloudsAnimation) ?? new CloudsAnimation();
    this.addChild(this.clouds, CLOUDS_ZORDER);
  }

  finishLoadAnimation(): void {
    this.clouds?.open(() => this.removeLoadAnimation());
  }

  removeLoadAnimation(): void {
    const { clouds } = this;
    if (!clouds) return;
    this.clouds = undefined;
    clouds.removeFromParent(false);
    pool.putInPool(clouds);
  }

  // Its parts

  /** At once if the player sees the page, and else one part in each frame: built in one go it would cost one. */
  onLoad(): void {
    const levels = new LevelsView(this.page);
    this.addChild(levels);
    this.parts = [
      () => this.addDescription(),
      ...levels.listParts(),
      () => this.addTitle(),
      () => this.customize(),
      () => this.addBackground(),
    ];
    this.schedule(this.buildNext);
    this.buildIfSeen();
  }

  private readonly buildNext = (): void => {
    this.parts.shift()?.();
    if (!this.parts.length) this.unschedule(this.buildNext);
  };

  private buildIfSeen(): void {
    while (this.isSeen() && this.parts.length) this.buildNext();
  }

  protected customize(): void {}

  private addTitle(): void {
    const { pageNo } = this.page;
    const { y, maxWidth } = LOCATION_STYLE.title;
    const text = this.page.isComingSoon()
      ? Messages.get('EpisodeView.ComingSoonTitle')
      : Messages.get('EpisodeView.Title', { episodeNo: pageNo + 1 });
    this.title = this.addText(text, FONTS.EPISODE_TITLE_TEXT!, y, maxWidth);
    this.title.setLocalZOrder(1);
  }

  private addDescription(): void {
    const { Background, description } = LOCATION_STYLE;
    const text = describeEpisode(this.page);
    const maxWidth = DESCRIPTION_SHARE * Background.width;
    this.description = this.addText(text, FONTS.DESCRIPTION_TEXT!, description.y, maxWidth);
  }

  private addText(text: string, font: FontStyle, y: number, maxWidth: number): LabelTTF {
    const label = generateOnlyText(text, font);
    label.fitTo(maxWidth);
    label.setPosition(0, y);
    this.addChild(label);
    return label;
  }

  /** A page may bring a picture of its own; the others share a frame. */
  protected addBackground(): void {
    const picture = bundles[this.page.getResourcesBundleId()]?.urls.background;
    if (!picture) {
      this.addDefaultBackground();
      return;
    }
    this.bg = new Sprite(textureCache.addImage(picture.getUrl() as string));
    this.bg.setScale(this.bgScale);
    this.addChild(this.bg, -1);
  }

  protected addDefaultBackground(): void {
    const { width, height, y } = LOCATION_STYLE.Background;
    const background = createScale9Sprite(bundles.main!.frames.episode_bg_png!, Scale9Rect.TwoPixelY);
    background.setContentSize(width, height);
    background.setPosition(0, y);
    this.addChild(background, -1);
  }
}

/** Every language has words of its own lengths. */
function describeEpisode(page: Page): string {
  const episode = page.isComingSoon() ? undefined : findEpisodeMeta(page.pageNo);
  if (!episode) return Messages.get('EpisodeView.ComingSoonDescription');
  const { minLength: min, maxLength: max } = episode;
  const difficulty = clamp(Math.round(min / 3 + max / 2 - 2), 1, HARDEST);
  const letters = min === max ? min : `${min} - ${max}`;
  return Messages.get('EpisodeView.Description', { letters, difficulty });
}
