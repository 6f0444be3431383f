import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { vandrelEvents } from '../../core/vandrelEvents';
import { Spine } from '../../media/Spine';
import { column, createParagraph } from '../../scenes/windows/parts';
import { VandrelWindow } from '../../scenes/windows/VandrelWindow';
import type { Persons } from '../../scenes/windows/WindowPersons';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';

const STYLE = defineStyles('LeaguesUpgradeWindow', {
  width: 550,
  height: 500,
  margin: 22,
  button: { width: 280, height: 110 },
});

export class LeaguesUpgradeWindow extends VandrelWindow<[]> {
  override listBundles(): string[] {
    return ['leagues'];
  }

  override getPerson(): Persons {
    return { role: 'hero', emotion: 'happy' };
  }

  override onWindowLoaded(): void {
    const { league } = vandrel.leagues!;
    const { width, height, margin, button } = STYLE;
    vandrel.metrics.logEvent(vandrelEvents.NEW_LEAGUE);
    const prize = bundles.leagues?.jsons[`league_prize_${league}`];
    const badge = prize && new Spine(prize);
    badge?.setAnimationAndIdleAfter('open', 'idle');
    const values = { league: Messages.get(`League${league}`) };
    super.onWindowLoaded({
      name: 'LeaguesUpgradeWindow',
      title: Messages.get('LeaguesUpgradeWindow.Title'),
      content: column([badge, createParagraph('LeaguesUpgradeWindow.text', { width, height, values })], {
        margin,
      }),
      button: { ...button, text: Messages.get('OK') },
      closeButton: false,
      closeByHardwareBackButton: true,
      fireworks: true,
    });
  }
}
