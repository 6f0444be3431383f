import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntry } from '../../core/addEntry';
import { MISSION_TYPES } from '../../core/missionTypes';
import { InitByFeature } from '../../core/startHooks';
import { Mission } from '../../missions/model/Mission';
import { registerMission } from '../../missions/model/registry';
import { Reward } from '../../player/rewards/Reward';
import { Products } from '../../shop/products/Products';
import { Restorable } from '../../shop/purchases/Restorable';
import { vandrel } from '../../vandrel';
import { describeDeposit, findRunningBank, giveRestored, PiggyBankMissionLogic } from '../piggybank';
import { OldPiggyBankMissionLogic } from './OldPiggyBankMissionLogic';
import { OldPiggyBankWindow } from './OldPiggyBankWindow';

export { OldPiggyBankGoalView } from './OldPiggyBankGoalView';
export { OldPiggyBankProgressBar } from './OldPiggyBankProgressBar';
export { OldPiggyBankMissionLogic, OldPiggyBankWindow };

declare module '../../missions/model/MissionLogic' {
  interface MissionLogics {
    [MISSION_TYPES.TYPE_OLD_PIGGY_BANK]: OldPiggyBankMissionLogic;
  }
}

const TYPE = MISSION_TYPES.TYPE_OLD_PIGGY_BANK;

registerMission(TYPE, () => ({
  name: 'PiggyBank',
  available: vandrel.config.availables.PIGGY_BANK_MISSION,
  abTest: () => !PiggyBankMissionLogic.IsNewPiggyBank(),
  needsPayments: true,
  canStart: OldPiggyBankMissionLogic.CanStart,
  semaphore: Mission.SEMAPHORE_CUSTOM_PIGGY_BANK,
  duration: '2 days',
  view: OldPiggyBankWindow,
  startWindow: OldPiggyBankWindow,
  finishWindow: OldPiggyBankWindow,
  guideWindow: {
    name: 'OldPiggyBankRulesWindow',
    bundle: bundles.oldpiggybankruleswindow,
    title: 'OldPiggyBankRulesWindow.title',
  },
  sideBarJson: bundles.sidebar!.jsons.old_piggybank_icon_json,
  logic: OldPiggyBankMissionLogic,
}));

/** A payment may come when nothing tells any more what its bank held. Then it was full. */
addEntry(InitByFeature, 'oldpiggybank', () => {
  for (const [level, itemId] of OldPiggyBankMissionLogic.PRODUCTS.entries()) {
    Products[itemId]!.restoreReward = { hard: OldPiggyBankMissionLogic.CalcMaxAmount(level) };
  }
});

Reward.register('oldPiggyBank', {
  ...describeDeposit(TYPE),
  flyingAnimation: Reward.CUSTOM_COLLECT,
  getCustomRewardIcon: () => bundles.custom_reward!.jsons.piggybank_icon_json,
  getCustomRewardAnimation: () => bundles.custom_reward!.jsons.coins_animation_json,
  getCustomRewardText(value, before) {
    const bank = findRunningBank(TYPE);
    if (!bank) return '';
    if (before) return String(bank.amount - (value as number));
    return bank.isFull() ? Messages.get('PiggyBank.Full') : String(bank.amount);
  },
  getCustomRewardEffect: () => 'piggybank.custom_reward.coins',
  getCustomRewardOpenEffect: () => 'piggybank.custom_reward.open',
  getCustomRewardCloseEffect: () => 'piggybank.custom_reward.close',
  getCustomRewardAfterUpdateEffect: () =>
    findRunningBank(TYPE)?.isFull() ? 'piggybank.custom_reward.coins.full' : undefined,
});

addEntry(
  Restorable.BY_TYPE,
  'old_piggy_bank',
  new Restorable({
    location: 'main',
    find: PiggyBankMissionLogic.RestoreFind,
    give: (bank, context, done) => giveRestored('OldPiggyBankRewardWindow', bank, context, done),
    boughtReward: PiggyBankMissionLogic.RestoreBoughtReward,
  }),
);
