import { bundles } from '../../bundles/catalogue';
import { addEntry } from '../../core/addEntry';
import { extractDateFromDateTime } from '../../core/intervals';
import { MISSION_TYPES } from '../../core/missionTypes';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { vandrelEvents } from '../../core/vandrelEvents';
import { GoldMenuBarItem } from '../../hud/menubar/GoldMenuBarItem';
import { Mission } from '../../missions/model/Mission';
import { registerMission } from '../../missions/model/registry';
import { Reward } from '../../player/rewards/Reward';
import { Restorable } from '../../shop/purchases/Restorable';
import { vandrel } from '../../vandrel';
import { PiggyBankMissionLogic } from './PiggyBankMissionLogic';
import { PiggyBankWindow } from './PiggyBankWindow';
import { describeDeposit } from './registrations';

export { BankLogic, findRunningBank } from './BankLogic';
export { describeDeposit, giveRestored, isOnSale } from './registrations';
export { PiggyBankMissionLogic, PiggyBankWindow };

declare module '../../core/config' {
  interface Availables {
    PIGGY_BANK_MISSION: Availability;
  }
}

declare module '../../missions/model/MissionLogic' {
  interface MissionLogics {
    [MISSION_TYPES.TYPE_PIGGY_BANK]: PiggyBankMissionLogic;
  }
}

registerMission(MISSION_TYPES.TYPE_PIGGY_BANK, () => ({
  name: 'PiggyBank',
  available: vandrel.config.availables.PIGGY_BANK_MISSION,
  abTest: PiggyBankMissionLogic.IsNewPiggyBank,
  needsPayments: true,
  canStart: PiggyBankMissionLogic.CanStart,
  semaphore: Mission.SEMAPHORE_ALWAYS,
  manualFinish: true,
  view: PiggyBankWindow,
  startWindow: PiggyBankWindow,
  guideWindow: {
    name: 'PiggyBankRulesWindow',
    bundle: bundles.piggybankruleswindow,
    title: 'PiggyBankRulesWindow.title',
  },
  sideBarJson: bundles.sidebar!.jsons.piggybank_icon_json,
  sideBarProgressBar: {
    prefab: bundles.sidebar!.jsons.piggybank_progress_prefab_json,
    income: 'hard',
    incomeEffect: GoldMenuBarItem.incEffect as string,
  },
  logic: PiggyBankMissionLogic,
}));

Reward.register('piggyBank', {
  ...describeDeposit(MISSION_TYPES.TYPE_PIGGY_BANK),
  flyingAnimation: Reward.NO_ANIMATION,
});

addEntry(
  Restorable.BY_TYPE,
  'piggy_bank',
  new Restorable({
    location: 'main',
    find: PiggyBankMissionLogic.RestoreFind,
    give: PiggyBankMissionLogic.RestoreGive,
    boughtReward: PiggyBankMissionLogic.RestoreBoughtReward,
  }),
);

const findPiggyBank = () => vandrel.missionManager.findRunningMission(MISSION_TYPES.TYPE_PIGGY_BANK);

registerPlacement('piggyBankFullNudge', {
  type: TRIGGERS.FREE_FOCUS_MAIN,
  throttled: true,
  filter: () => findPiggyBank()?.logic.isNudgeDue(),
  action() {
    const mission = findPiggyBank()!;
    mission.logic.markNudge(extractDateFromDateTime(Date.now()));
    vandrel.metrics.logEvent(`${vandrelEvents.PIGGY_BANK}_nudge`);
    vandrel.focusManager.showWindow({ focus: 'PiggyBankFullNudge' }, () => new PiggyBankWindow(mission));
  },
});
