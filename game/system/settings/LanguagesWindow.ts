import type { Node } from '#engine';
import { Messages } from '../../bundles/Messages';
import type { Next } from '../../core/ActionPlayer';
import type { GameBase } from '../../levels/game/GameBase';
import { Level } from '../../levels/model/Level';
import { NARROW_FRAME } from '../../scenes/windows/parts';
import { TurningWindow } from '../../scenes/windows/TurningWindow';
import { defineStyles } from '../../ui/styles/styles';
import { GridLayout } from '../../ui/widgets/GridLayout';
import { levels, vandrel } from '../../vandrel';
import { WordGame } from '../../words/WordGame';
import { LanguageButton } from './LanguageButton';

const STYLE = defineStyles('LanguagesWindow', { margin: 20, padding: { top: 20, bottom: 16 } });

export class LanguagesWindow extends TurningWindow {
  buttonsPerLanguage: Record<string, LanguageButton> = {};

  override listBundles(): string[] {
    return ['languages_window'];
  }

  override onWindowLoaded(): void {
    super.onWindowLoaded({
      title: Messages.get('Language'),
      name: 'languageswindow',
      content: this.createContent(),
      styles: NARROW_FRAME,
    });
  }

  protected createContent(): Node {
    for (const language of vandrel.config.languages) {
      this.buttonsPerLanguage[language] = new LanguageButton(language, (code) => this.buttonClicked(code));
    }
    return new GridLayout(Object.values(this.buttonsPerLanguage), {
      columns: vandrel.resolution.isVertical() ? 2 : 3,
      margin: { x: STYLE.margin, y: STYLE.margin },
      padding: STYLE.padding,
    });
  }

  buttonClicked(language: string): void {
    const { settings, focusManager } = vandrel;
    const previous = settings.language;
    if (language === previous) return;
    const retitle = this.createListener(() => this.setTitle(Messages.get('Language')));
    const goBack = () => {
      settings.setLanguage(previous);
      settings.updateDependents();
    };
    let isMissing = false;
    const change = (next: Next) => {
      settings.setLanguage(language);
      settings.updateDependents();
      this.buttonsPerLanguage[previous]?.updateEnabled();
      this.close();
      Messages.loadLanguage(language, (isComplete) => {
        // In English the player would understand less than before.
        isMissing = !isComplete;
        if (isMissing) goBack();
        retitle();
        next();
      });
    };
    // Not before: the old scene takes its banner along.
    const explain = (next: Next) => {
      if (isMissing) vandrel.notification.create(Messages.get('RestartWindow.Connection.Title'));
      next();
    };
    focusManager.display({ focus: 'LanguageChanged', stack: true, actions: [change, enterAgain, explain] });
  }
}

/** Texts are read when a scene is built, and the level of another language is another puzzle. */
function enterAgain(done: Next): void {
  if (!vandrel.environment.isGameScene()) vandrel.meta.gotoMainLocation(done);
  else if (vandrel.config.features.includes('lives')) done();
  else playAgain(WordGame.currentGame, done);
}

/** A level of a contest stays one. In the new language its episode may be missing: then back to the contest. */
function playAgain(game: GameBase | undefined, done: Next): void {
  if (!game || game.level.isRegular()) {
    Level.WantsToPlay(done, { interstitial: false });
    return;
  }
  const { episodeNo, levelNo, levelType: type } = game.level;
  if (Number(episodeNo) >= levels.user.getEpisodesAmount()) game.boatswain.playIntent(done);
  else Level.WantsToPlay(done, { level: new Level(episodeNo, levelNo, { type }), interstitial: false });
}
