import { SocialManager } from './SocialManager';

/** Settles who the player is at the start, and follows every change from then on. */
export function followLogin(): void {
  const { social, platform, player } = connector;
  social.on('login', SocialManager.onLogin);
  social.on('logout', SocialManager.onLogout);
  player.on('changed', SocialManager.onPlayerInfoChanged);

  const id = platform.getUserID()!;
  const account = social.getPlugin();
  if (account?.isLoggedIn()) {
    // The host has answered before the user record was read, which has put its own, older id back.
    if (account._getUserID() !== id) account.onLogin();
    else SocialManager.onLogin({ oldId: id, newId: id });
    if (player.name) SocialManager.onPlayerInfoChanged();
  } else if (social.isConnected()) {
    if (!platform.withTmpID() && !platform.withDeviceID()) SocialManager.onLogout();
  } else if (social.oneOf(connector.MULTI_SOCIAL)) social.whenConnected(() => noteFoundAccount(id));
}

/**
 * Where several logins are on offer, an account that is found while connecting raises no "login". It may be a guest's:
 * the app was killed behind the sign-in page, or the player has signed in outside of the game.
 */
function noteFoundAccount(oldId: string): void {
  const { social, platform } = connector;
  // Whoever has just chosen an account is still a guest, and raises "login" next.
  if (social.isLoggedIn() && !platform.withTmpID())
    SocialManager.onLogin({ oldId, newId: platform.getUserID()! });
}
