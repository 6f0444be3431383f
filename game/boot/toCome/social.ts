/** Other people. */

import type { Node } from '#engine';

export interface SocialToCome {
  EmailWindow?: new (callback: (email?: string) => void) => Node;
  FBLoginOrInvite?: () => Node;
}
