import { vandrel } from '../../vandrel';

/** Offers the language window once on each device when the device speaks another of the game's languages. */
export const LocalizationManager = {
  run(): void {
    const { dataLoader, DataLoader } = vandrel;
    const wasOffered = dataLoader.load(DataLoader.TYPES.LOCALIZATION_MANAGER);
    if (!wasOffered && LocalizationManager.hasInconsistentLanguage())
      LocalizationManager.displayLanguageWindow();
  },

  hasInconsistentLanguage(): boolean {
    const language = vandrel.Settings.getDefaultLanguage();
    return vandrel.settings.language !== language && vandrel.config.languages.includes(language);
  },

  displayLanguageWindow(): void {
    const { focusManager, LanguagesWindow } = vandrel;
    const options = { focus: 'displayInconsistentLanguage', filter: () => !vandrel.config.importMode };
    const open = () => {
      vandrel.dataLoader.save(vandrel.DataLoader.TYPES.LOCALIZATION_MANAGER, 1);
      return new LanguagesWindow();
    };
    focusManager.whenFreeFocus(() => focusManager.showWindow(options, open));
  },
};
