/** What only other platforms and other maps use. */
import type { Node } from '#engine';
import type { UETConsent } from '../../player/stats/UETConsent';
import type { Dialogue } from '../../scenes/Dialogue';
import type { ScrollView, ZoomHandler } from '../../ui/scroll/ScrollView';

export class ScoreTracker {}

export class InstantTournament {}

export interface PortalsToCome {
  uetConsent?: UETConsent;
  UETConsentWindow?: new () => Node;
  DialogueView?: new (dialogue: Dialogue) => Node;
  ZoomHandler?: new (view: ScrollView, options: object) => ZoomHandler;
}
