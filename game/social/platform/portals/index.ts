/** Enters the logics of all other platforms. The app's script goes without this file. */
import { addEntries } from '../../../core/addEntry';
import { PlatformLogic } from '../PlatformLogic';
import { InstantLogic } from './InstantLogic';
import { MSStartLogic } from './MSStartLogic';
import { OKLogic } from './OKLogic';
import { GDComLogic, OmbriskLogic, VandrelLogic } from './oldUserLogics';
import { SPMobageLogic } from './SPMobageLogic';
import * as small from './smallLogics';

addEntries(PlatformLogic.LOGICS, {
  wechat: small.WechatLogic,
  ios: small.AppleLogic,
  macos: small.AppleLogic,
  instant: InstantLogic,
  msstart: MSStartLogic,
  ok: OKLogic,
  vk: small.VKLogic,
  yandex: small.YandexLogic,
  microsoft: small.MicrosoftLogic,
  kongregate: small.KongregateLogic,
  vandrel: VandrelLogic,
  ombrisk: OmbriskLogic,
  crazy: small.CrazyLogic,
  gdcom: GDComLogic,
  coolmath: small.CoolMathGamesLogic,
  mbga: small.MobageLogic,
  sp_mbga: SPMobageLogic,
  youtube: small.YoutubeLogic,
  gamesnack: small.GameSnackLogic,
  fotostrana: small.FotostranaLogic,
  samsung: small.SamsungLogic,
  arkadium: small.ArkadiumLogic,
});
