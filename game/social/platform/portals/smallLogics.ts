import { imageDecoding, requestLimit } from '#engine';
import { getRequestParameters } from '../../../core/addresses';
import { isMergeGame } from '../../../core/gameType';
import { WebViewConsole } from '../../../core/WebViewConsole';
import { Missions } from '../../../missions/model/registry';
import { UETConsent } from '../../../player/stats/UETConsent';
import { TYPES } from '../../../player/store/storageKeys';
import { vandrel } from '../../../vandrel';
import { type Answer, PlatformLogic } from '../PlatformLogic';
import { findPushCode } from './findPushCode';
import { kits, settle } from './kits';
import { AD_KINDS, onPortalError, reportAdError } from './portalErrors';

declare module '../../../player/Flags' {
  interface FlagValues {
    largeTextHotfix: boolean;
  }
}

declare module '../../../vandrel' {
  interface Optionals {
    /** Achievements of the maker's other games. */
    achievements?: { listCompleted(): unknown[] };
  }
}

/** The tag of that store's ads counts purchases only with the player's consent. */
export class MicrosoftLogic extends PlatformLogic {
  override onStart(): void {
    const consent = new UETConsent();
    vandrel.uetConsent = consent;
    const pass = () => connector.conversions.setConsent({ uet: consent.choice });
    consent.on('update', pass);
    if (consent.choice) pass();
  }
}

export class CrazyLogic extends PlatformLogic {}

export class CoolMathGamesLogic extends PlatformLogic {}

/** That portal wants to hear of the achievements again at each start. */
export class KongregateLogic extends PlatformLogic {
  override onConnected(): void {
    for (const done of vandrel.achievements?.listCompleted() ?? []) connector.social.markAchievement(done);
  }
}

export class WechatLogic extends PlatformLogic {
  override onInitialize(): void {
    if (kits.wx.getSystemInfoSync().platform === 'devtools') imageDecoding.ENABLE_CREATE_IMAGE_BITMAP = false;
    // That runtime tells of a new frame by events of its own, which `watchFrame` does not hear.
    const resized = () => window.dispatchEvent(new Event('resize'));
    kits.wx.onDeviceOrientationChange?.(resized);
    kits.wx.onWindowResize?.(resized);
  }
}

export class AppleLogic extends PlatformLogic {
  override onInitialize(): void {
    WebViewConsole.init();
  }
}

export class VKLogic extends PlatformLogic {
  override logPushes(): void {
    const id = getRequestParameters().ref_notification_id;
    if (id) this.logClickEvent(findPushCode(id) ?? id);
  }
}

export class YandexLogic extends PlatformLogic {
  constructor() {
    super();
    for (const [operation, kind] of Object.entries(AD_KINDS)) {
      onPortalError('ads', `yandex:${operation}`, (error) =>
        reportAdError('ads_play_unknown_yandex', kind, error),
      );
    }
  }
}

export class MobageLogic extends PlatformLogic {
  static readonly HEIGHT = 860;

  override readonly screenHeight = MobageLogic.HEIGHT;
}

export class YoutubeLogic extends PlatformLogic {
  override onStart(): void {
    vandrel.flags.set('largeTextHotfix', true);
  }
}

export class FotostranaLogic extends PlatformLogic {
  constructor() {
    super();
    vandrel.SETUP_RESOLUTION_MIN_FRAME_SIZE = vandrel.SETUP_RESOLUTION_MIN_FRAME_SIZE_FS;
  }
}

export class GameSnackLogic extends PlatformLogic {
  /** A new player must not inherit the opponents of the last one. */
  override onStart(): void {
    const { user, dataLoader } = vandrel;
    if (!user.isFirstSession()) return;
    dataLoader.remove(TYPES.COMPETITION_PLAYERS);
    // The pool has read them already, and would store them again.
    vandrel.bots.load();
    for (const [type, mission] of Object.entries(Missions)) {
      if (mission?.competition) dataLoader.remove(`${TYPES.COMPETITION}_${type}`);
    }
  }

  override reportScore(score: number, done: Answer<never>): void {
    if (isMergeGame()) done(connector.CODE_FAILED);
    else settle(() => kits.GameSnacks.score.update(score), done);
  }

  override reportLevelUp(): void {
    kits.GameSnacks.game.levelComplete(vandrel.user.getHumanReadableNumber() - 1);
  }

  override reportGameOver(): void {
    kits.GameSnacks.game.gameOver();
  }
}

export class SamsungLogic extends PlatformLogic {
  constructor() {
    super();
    requestLimit.parallel = 6;
  }

  override reportScore(score: number, done: Answer<never>): void {
    settle(() => kits.GSInstant.setScoreAsync(score), done);
  }
}

export class ArkadiumLogic extends PlatformLogic {
  override reportScore(score: number, done: Answer<never>): void {
    settle(() => kits.ArkadiumSDK.lifecycle.onChangeScore(score), done);
  }

  override reportLevelUp(): void {
    const level = vandrel.gameLevel?.getLevel();
    if (level === undefined) return;
    connector.platform.gameplayStop(level - 1);
    connector.platform.gameplayStart(level);
  }
}
