import { vandrel } from '../vandrel';

/** Signing in and inviting, as the room below brings them. */
interface SocialFlows {
  login(callback: (success: boolean) => void, options: { source: string }): void;
  onFailedLogin(): void;
  inviteFriends(kind: string, callback: (success: boolean) => void): void;
}

export function socialFlows(): SocialFlows {
  return (vandrel as unknown as { SocialManager: SocialFlows }).SocialManager;
}
