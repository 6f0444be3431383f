import { getRequestParameters } from '../../../core/addresses';
import { getFrameData } from '../../../core/page';
import { readAs, shape } from '../../../core/shapes';
import { vandrelEvents } from '../../../core/vandrelEvents';
import { vandrel } from '../../../vandrel';
import { type OnOldUser, PlatformLogic } from '../PlatformLogic';

const USER = shape.record({
  id: shape.where((id): id is string | number => typeof id === 'string' || typeof id === 'number'),
  source: shape.text(),
  episode: shape.count(),
  level: shape.count(),
});

/** The maker's other games, which two partners of that portal show in English only. */
const ENGLISH_ONLY_PROJECTS = ['skellan', 'brimlow', 'pinmarl'];

/** The maker's own portal for Russia. An older page there has left its user record on the device. */
export class OmbriskLogic extends PlatformLogic {
  protected readonly oldKeySuffix: string = '';

  override logPushes(): void {
    const code = getRequestParameters().push_code;
    if (code) this.logClickEvent(code);
  }

  override loadOldUserId(callback: OnOldUser): void {
    const text = connector.dataLoader.getLocalStorage().getItem(vandrel.config.name + this.oldKeySuffix);
    const user = parseUser(text);
    if (user) callback(user.id, user);
  }
}

/** The same for the world. */
export class VandrelLogic extends OmbriskLogic {
  protected override readonly oldKeySuffix = '_xsolla';
}

export class GDComLogic extends PlatformLogic {
  constructor() {
    super();
    const { config } = vandrel;
    const addresses = `${location.href} ${readParentAddress()}`;
    const isAtPartner = config.englishOnlyHosts?.some((host) => addresses.includes(host));
    if (isAtPartner && ENGLISH_ONLY_PROJECTS.includes(config.name)) config.languages = ['en'];
  }

  /** The game once ran on the origin of its resources. */
  override loadOldUserId(callback: OnOldUser): void {
    const { name, staticUrl } = vandrel.config;
    const prefix = name + connector.platform.getLocalStoragePrefix();
    getFrameData(staticUrl, {
      prefix,
      callback: (data) => {
        const user = parseUser(data?.[prefix]);
        if (data) callback(user?.id, user ?? {});
        else this.logEvent(`${vandrelEvents.DEBUG.OLD_USER_LOAD}error`);
      },
    });
  }
}

/** Undefined for a damaged text; without a text, a user without an id. */
function parseUser(text?: string | null) {
  try {
    const user = readAs(USER, JSON.parse(text || '{}'));
    return { ...user, id: user.id?.toString() };
  } catch (error) {
    console.log('old user parse error', error);
    return undefined;
  }
}

function readParentAddress(): string {
  try {
    return window.parent.location.href;
  } catch {
    return document.referrer;
  }
}
