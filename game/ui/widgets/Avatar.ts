import {
  Animate,
  type FrameHandle,
  type NineSliceSprite,
  Node,
  RepeatForever,
  type Size,
  Sprite,
  Texture,
  wholeTexture,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { throwAsync } from '../../core/errors';
import { type Padding, type PaddingLike, padding } from '../../core/geometry';
import { PseudoRandom } from '../../core/PseudoRandom';
import { isObject } from '../../core/records';
import { RestClient } from '../../network/RestClient';
import { vandrel } from '../../vandrel';
import { listAvatarFrames } from '../avatarFrames';
import { createScale9Sprite, Scale9Rect } from '../images';
import { styles } from '../styles/styles';
import {
  CORNER_RADIUS,
  findPhotoAddress,
  isExpiredFacebookPhoto,
  isExternal,
  isForeignAvatar,
  loadGifFrames,
  loadPhoto,
  type Picture,
  photoCache,
  preloadPhotos,
  roundCorners,
} from './photos';

/** A frame; a frame by name, as "#avatars/avatar_owl.png"; or the address of a photo or a GIF. */
export type AvatarImage = FrameHandle | string;

export interface AvatarOwner {
  id?: string | number;
  avatar?: AvatarImage | null;
}

export interface AvatarOptions {
  /** Whose it is, when the source is only a picture. */
  userId?: string | number;
  useFrame?: boolean;
  frame?: FrameHandle;
  padding?: PaddingLike;
  /** Until the real one has come. */
  defaultImage?: FrameHandle;
  useBigImage?: boolean;
  /** For photos: the pictures of bundles bring their corners. */
  rounded?: boolean;
  /** Counts without a frame, and with a background. */
  size?: Size;
  bg?: FrameHandle;
  foreground?: FrameHandle;
}

/** The player's own id inside every competition, whatever the platform calls them. */
export const COMPETITION_PLAYER_ID = '12345';

/** What social networks send for a user without a photo. */
const PLACEHOLDERS = ['stub_128x128.gif', 'camera_200.png'];
const GIF_FRAME_SECONDS = 0.075;
const FOREGROUND_SCALE = 1.02;

/** The picture of a player: one of ours at once, always the same for the same player, then their own if they have one. */
export class Avatar extends Node {
  static readonly cache = photoCache;
  static readonly CORNER_RADIUS = CORNER_RADIUS;
  static readonly GetAvatarFramesNames = listAvatarFrames;
  static readonly IsExternal = isExternal;
  static readonly isExpiredFacebookPhoto = isExpiredFacebookPhoto;
  static readonly preload = preloadPhotos;
  static readonly RoundCorners = roundCorners;

  readonly padding: Padding;
  readonly avatar: Sprite;
  readonly bg?: NineSliceSprite;
  readonly foreground?: Sprite;
  /** The one that is wanted, which may still be on its way. */
  image?: AvatarImage;
  /** Address of the GIF that is loading or playing. */
  imageUrl?: string;
  /** Made for the photo that is shown; they end with it. */
  private textures: Texture[] = [];

  constructor(
    source?: AvatarOwner | AvatarImage | null,
    private readonly options: AvatarOptions = {},
  ) {
    super();
    const { id, avatar } = isOwner(source) ? source : { id: options.userId, avatar: source };
    const isPlayer =
      id !== undefined && [connector.platform.getUserID(), COMPETITION_PLAYER_ID].includes(`${id}`);
    const { useFrame = true, bg, foreground } = options;
    this.image = (isPlayer && vandrel.settings.getAvatar()) || avatar || undefined;
    this.padding = padding(options.padding ?? styles.UI.Avatar.padding);
    this.avatar = new Sprite(options.defaultImage ?? this.chooseDefault(isPlayer, id));
    this.setAnchorPoint(0.5, 0.5);

    const { avatar_frame, avatar_frame2 } = bundles.avatar!.frames;
    const frame = useFrame
      ? new Sprite(options.frame ?? (isPlayer ? avatar_frame2 : avatar_frame))
      : undefined;
    this.setContentSize(frame && !bg ? frame.getContentSize() : (options.size ?? this.getPaddedSize()));
    if (bg) {
      this.bg = createScale9Sprite(bg, Scale9Rect.TwoPixelXY);
      this.bg.setContentSize(this.width, this.height);
      this.addCentered(this.bg, -1);
    }
    this.addChild(this.avatar);
    if (frame) this.addCentered(frame, 1);
    if (foreground) {
      this.foreground = new Sprite(foreground);
      this.addChild(this.foreground, 2);
    }
    this.adjustSize();
    this.addCleaner(() => this.releasePhoto());
    if (!this.image && id !== undefined && !isPlayer) this.askServer(id);
  }

  override onEnter(): void {
    super.onEnter();
    this.setImage(this.image);
  }

  showBg(): void {
    this.bg?.setVisible(true);
  }

  hideBg(): void {
    this.bg?.setVisible(false);
  }

  adjustSize(): void {
    const { avatar, foreground } = this;
    const { left, right, top, bottom } = this.padding;
    const width = this.width - left - right;
    const height = this.height - top - bottom;
    avatar.setPosition(left + width / 2, bottom + height / 2);
    avatar.setScale(width / avatar.width, height / avatar.height);
    foreground?.setPosition(avatar.getPosition());
    foreground?.setScale(
      (FOREGROUND_SCALE * width) / foreground.width,
      (FOREGROUND_SCALE * height) / foreground.height,
    );
  }

  private addCentered(node: Node, zOrder: number): void {
    node.setPosition(this.width / 2, this.height / 2);
    this.addChild(node, zOrder);
  }

  private getPaddedSize(): Size {
    const { left, right, top, bottom } = this.padding;
    return { width: this.avatar.width + left + right, height: this.avatar.height + top + bottom };
  }

  // Which picture

  private chooseDefault(isPlayer: boolean, id?: string | number): FrameHandle | undefined {
    const names = listAvatarFrames();
    const random = PseudoRandom.GET('avatar');
    random.seed(id ?? String(this.image));
    return this.findFrame('avatars', (isPlayer ? names[0] : random.choose(names)) ?? 'default_avatar');
  }

  private findFrame(bundle: string, name: string): FrameHandle | undefined {
    const frames = bundles[bundle]?.frames ?? {};
    const wanted = this.options.useBigImage ? [`${name}_big`, name] : [name];
    const key = wanted.find((one) => Object.keys(frames).includes(one));
    return key ? frames[key] : undefined;
  }

  private askServer(id: string | number): void {
    const onAnswer = (answer?: AvatarOwner | null) => {
      if (!this.image && isForeignAvatar(answer?.avatar)) this.setImage(answer.avatar);
    };
    RestClient.get(`/info/user/${encodeURIComponent(id)}`, {}, this.createListener(onAnswer));
  }

  setImage(image?: AvatarImage | null): void {
    if (!image || (isExternal(image) && connector.info.source === connector.REDDIT)) return;
    if (typeof image !== 'string' && !isFrame(image)) {
      console.log('avatar', image);
      throwAsync(`avatar image type error ${typeof image}`);
      return;
    }
    if (image !== this.image) this.imageUrl = undefined;
    this.image = image;
    if (typeof image !== 'string') this.showFrame(image);
    else if (PLACEHOLDERS.some((name) => image.includes(name))) return;
    else if (/^[#@]/.test(image)) {
      const [bundle = '', name = ''] = image
        .replace(/^[#@]+/, '')
        .replace('.png', '')
        .split('/');
      this.showFrame(this.findFrame(bundle, name));
    } else if (image.includes('.gif')) this.loadGif(image);
    else this.loadPhoto(image);
  }

  private showFrame(frame?: FrameHandle): void {
    if (!frame) return;
    this.releasePhoto();
    this.avatar.setSpriteFrame(frame);
    this.adjustSize();
  }

  // Photos

  private loadPhoto(image: string): void {
    const address = findPhotoAddress(image);
    const onLoaded = this.createListener((photo?: Picture) => this.showPhoto(image, photo ? [photo] : []));
    if (address) loadPhoto(address, onLoaded);
  }

  private loadGif(image: string): void {
    const address = connector.info.isNative ? image : image.replace(/^https?:/, '');
    if (address === this.imageUrl) return;
    this.imageUrl = address;
    const onLoaded = this.createListener((frames: Picture[]) => this.showPhoto(image, frames));
    loadGifFrames(address).then(onLoaded, (error) => {
      if (this.imageUrl === address) this.imageUrl = undefined;
      console.log('Cross-domain??', error);
    });
  }

  /** Of several pictures it plays a loop. */
  private showPhoto(image: string, pictures: readonly Picture[]): void {
    if (image !== this.image) return;
    if (!pictures.length) {
      console.log('Error loading avatar image!');
      return;
    }
    try {
      const isRounded = this.options.rounded && isExternal(image);
      const textures = pictures.map((one) => Texture.fromImage(isRounded ? roundCorners(one) : one));
      this.releasePhoto();
      this.textures = textures;
    } catch (error) {
      console.log('Cross-domain??', error);
      return;
    }
    const frames = this.textures.map((texture) => wholeTexture(texture));
    this.avatar.setSpriteFrame(frames[0]!);
    this.adjustSize();
    if (frames.length > 1) this.avatar.runAction(new RepeatForever(new Animate(frames, GIF_FRAME_SECONDS)));
  }

  private releasePhoto(): void {
    this.avatar.stopAllActions();
    for (const texture of this.textures.splice(0)) texture.release();
  }
}

function isOwner(source: unknown): source is AvatarOwner {
  return isObject(source) && !isFrame(source);
}

function isFrame(value: unknown): boolean {
  return isObject(value) && typeof value.getSpriteFrame === 'function';
}
