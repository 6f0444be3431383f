import type { FrameHandle, Node } from '#engine';
import type { VirtualResource } from '../../bundles/VirtualResource';
import type { PaddingLike } from '../../core/geometry';
import type { FontStyle } from '../../ui/styles/fonts';
import type { ButtonSettings } from '../../ui/widgets/Button';
import type { OfferOptions } from './WindowOffer';

export type Title = string | { text: string; font?: FontStyle };

/** What a window tells the base class about itself. */
export interface WindowParams {
  content: Node;
  title?: Title;
  /** How events and reports call it: the title if absent. */
  name?: string;
  /** Closes the window, unless it has an `onPressed`. */
  button?: Omit<ButtonSettings, 'onClicked'> & { onPressed?: () => void };
  buttons?: readonly Node[];
  /** Only title and content, without paper and wood. */
  noBackground?: boolean;
  /** Grows as a whole on a phone held sideways. By default windows with paper do; others may enlarge parts of their own. */
  enlarged?: boolean;
  /** False: the scene behind stays bright. */
  withShadow?: boolean;
  closeButton?: boolean;
  /** Seconds; true means half a second. */
  closeButtonDelay?: number | boolean;
  /** The close control shows at first when the window calls `delayedShowUp`. */
  closeButtonManual?: boolean;
  notCloseByTouchInShadow?: boolean;
  /** Key of the text under a window without a frame. */
  tapToContinueText?: string;
  /** True: the back button of the device works without a close button too. */
  closeByHardwareBackButton?: boolean;
  help?: () => void;
  shareId?: string;
  loginOrInvite?: boolean;
  footNote?: Node;
  fireworks?: boolean;
  offerWindowButton?: OfferOptions;
  foreground?: FrameHandle;
  noPadding?: boolean;
  noBorder?: boolean;
  minWidth?: number;
  minHeight?: number;
  /** Space that stays free, or the side at which the content stays (`UI.DOCK_LEFT` …). */
  contentPadding?: PaddingLike;
  /** The title stays clear of banners, for a window that comes in the moment of good news. */
  belowNotices?: boolean;
  noScaleAdjustment?: boolean;
  /** The window shows its title plate itself. */
  customTitle?: boolean;
  /** Changes a copy of the style table `Window`. */
  styles?: object;
  /** For skins that dress windows by level. */
  level?: unknown;
  openSound?: VirtualResource;
  showSound?: VirtualResource;
}
