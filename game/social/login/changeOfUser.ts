import { vandrelEvents } from '../../core/vandrelEvents';
import { maskSecrets } from '../../network/maskSecrets';
import { RestClient } from '../../network/RestClient';
import { leftAccounts } from '../../player/sync/leftAccounts';
import { vandrel } from '../../vandrel';
import { changeOwnerOfSaves } from '../../words/GameSaver';

/** A guest has signed in. The progress on the device is matched afresh with what the account has on the server. */
export function adoptGuest(oldId: string, newId: string | undefined): void {
  const { user, info, metrics } = vandrel;
  RestClient.post(
    `/users/off/${encodeURIComponent(oldId)}`,
    { newId },
    () => {
      console.log('The server knows the new user id');
      // Support's letters have followed only now.
      vandrel.chat.load();
    },
    () => console.log('The server has not heard of the new user id'),
  );
  user.setLoggedIn(Date.now());
  connector.synchronizer.reset();
  if (connector.platform.oneOf(connector.CRAZY)) user.setGuest(true);
  info.onChangeUserId();
  metrics.logEvent(vandrelEvents.STATS.LOGIN, { method: connector.info.source });
}

/** Another account than before has signed in. False when the page starts anew for it. */
export function switchAccount(oldId: string | undefined, newId: string): boolean {
  const { info, platform, externalURL, synchronizer, MSSTART, WECHAT } = connector;
  // A browser may be shared: what the last player has stored there is not the new one's.
  const isShared = !info.isNative && !platform.oneOf(MSSTART, WECHAT);
  if (!isShared) leftAccounts.leave(oldId);
  changeOwnerOfSaves({ oldId, newId });
  externalURL.reset();
  vandrel.eventBus.trigger('userChanged', { oldId, newId });
  console.log(maskSecrets(`second login! old - ${oldId}, new - ${newId}`));
  vandrel.metrics.logEvent(vandrelEvents.DEBUG.SECOND_LOGIN);
  if (isShared) {
    wipeAndReload();
    return false;
  }
  vandrel.friends.reset();
  // The server has given it to the former account, which is still offered it.
  vandrel.wantsImportProgress = undefined;
  // With the new user id, before the connector forgets the session: a kill in between leaves a whole change, or none.
  vandrel.dataLoader.processSaveQueue();
  leftAccounts.sendAfterOthers();
  synchronizer.reset(leftAccounts.findSession(newId));
  return true;
}

export function wipeAndReload(): void {
  for (const store of [connector.dataLoader, vandrel.dataLoader]) {
    store.cleanAll();
    store.setEnabled(false);
  }
  connector.platform.locationReload();
}
