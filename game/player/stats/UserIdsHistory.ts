import { shape } from '../../core/shapes';
import { maskSecrets } from '../../network/maskSecrets';
import { RestClient } from '../../network/RestClient';
import { vandrel } from '../../vandrel';
import { ExpHelper } from '../account/ExpHelper';
import { TYPES } from '../store/storageKeys';

const RECORD = shape.record({ ids: shape.list(shape.text()), diff: shape.list(shape.text()) });

/** The other user ids under which this device has played: with them, support finds a lost progress. */
export class UserIdsHistory {
  readonly ids: string[];
  /** Those that the server has not taken yet. */
  diff: string[];

  constructor() {
    const { ids, diff } = vandrel.dataLoader.read(TYPES.USER_IDS_HISTORY, RECORD);
    this.ids = ids;
    this.diff = diff;
    this.send();
  }

  add(id?: string): void {
    if (!id || id === connector.platform.getUserID() || this.ids.includes(id)) return;
    if (vandrel.PlatformLogic.isTmpId(id) && hasNothingToLose()) return;
    console.log('UserIdsHistory add', maskSecrets(id));
    this.ids.push(id);
    this.diff.push(id);
    this.save();
    this.send();
  }

  private send(): void {
    const ids = [...this.diff];
    if (!ids.length) return;
    const onSuccess = () => {
      console.log('UserIdsHistory send success');
      this.diff = this.diff.filter((id) => !ids.includes(id));
      this.save();
    };
    const path = `/useridshistory/${encodeURIComponent(connector.platform.getUserID() ?? '')}`;
    RestClient.post(path, { ids }, onSuccess, () => console.log('UserIdsHistory send failed'));
  }

  private save(): void {
    vandrel.dataLoader.save(TYPES.USER_IDS_HISTORY, { ids: this.ids, diff: this.diff });
  }
}

function hasNothingToLose(): boolean {
  const { user, paymentsHistory } = vandrel;
  return !user.getLevel() && !ExpHelper.GetMainInstance().getExp() && !paymentsHistory.isPayer();
}
