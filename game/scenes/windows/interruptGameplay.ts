import type { Node } from '#engine';
import { vandrel } from '../../vandrel';

/** One portal wants to hear that nobody plays for as long as the node waits for an answer. */
export function interruptGameplay(node: Node): void {
  if (connector.info.source !== connector.CRAZY) return;
  connector.platform.gameplayStop();
  vandrel.bannerAd?.check();
  node.addCleaner(() => {
    connector.platform.gameplayStart();
    vandrel.bannerAd?.check();
  });
}
