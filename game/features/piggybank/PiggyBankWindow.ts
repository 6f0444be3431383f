import type { Mission } from '../../missions/model/Mission';
import { createWindow } from '../../scenes/windows/createWindow';
import type { PiggyBankMissionLogic } from './PiggyBankMissionLogic';

export const PiggyBankWindow = createWindow<[mission: Mission<PiggyBankMissionLogic>]>(
  'piggy_bank_window',
  'piggybankwindow_prefab_json',
);
