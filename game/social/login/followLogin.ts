import { SocialManager } from './SocialManager';

/** Settles who the player is at the start, and follows every change from then on. */
export function followLogin(): void {
  const { social, platform, player } = connector;
  const id = platform.getUserID()!;
  if (social.isLoggedIn()) SocialManager.onLogin({ oldId: id, newId: id });
  else if (social.isConnected() && !platform.withTmpID() && !platform.withDeviceID())
    SocialManager.onLogout();

  social.on('login', SocialManager.onLogin);
  social.on('logout', SocialManager.onLogout);
  player.on('changed', SocialManager.onPlayerInfoChanged);
}
