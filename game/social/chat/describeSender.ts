import { Messages } from '../../bundles/Messages';
import { vandrel } from '../../vandrel';

/** Features that tell an operator nothing. */
const UNREPORTED = [
  ...['common', 'nemberlycommon', 'synchronizer', 'loading_scene', 'prefabeditor', 'farmdebug'],
  ...['rewarded_promo_tracker', 'location_simple_alt_view', 'location_simple_scroll'],
  ...['location_simple_simple_ui', 'alt_booster_buttons'],
];
const LOOKS = /^(ui|skin|expedition)_|_(wooden|skellan|tropical|tropic|fandrake|empire|simple|cartoon)ui$/;

/** What an operator is told of the player with each message. */
export function describeSender() {
  const { user, paymentsHistory, settings, config } = vandrel;
  const { name } = user.getPlayerInfo();
  const bracket = paymentsHistory.classify();
  return {
    userid: connector.platform.getUserID(),
    name: name === Messages.get('Friends.You') ? Messages.get('LeaguesWindow.player') : name,
    payerlevel: paymentsHistory.isPayer() ? Math.max(1, bracket) : bracket,
    level: (user.isPlayingFakeLevels() ? user.getRandomLevel() : user).getHumanReadableNumber(),
    language: settings.language,
    source: connector.info.source,
    version: config.version,
    reportedFeatures: config.features.filter((name) => !UNREPORTED.includes(name) && !LOOKS.test(name)),
  };
}
