import de from '../content/bundles/scenes/windows/texts/de.json';
import en from '../content/bundles/scenes/windows/texts/en.json';
import es from '../content/bundles/scenes/windows/texts/es.json';
import fr from '../content/bundles/scenes/windows/texts/fr.json';
import it from '../content/bundles/scenes/windows/texts/it.json';
import ja from '../content/bundles/scenes/windows/texts/ja.json';
import nl from '../content/bundles/scenes/windows/texts/nl.json';
import ru from '../content/bundles/scenes/windows/texts/ru.json';

const ofRestart = (texts: Record<string, string>) =>
  Object.fromEntries(Object.entries(texts).filter(([key]) => key.startsWith('RestartWindow.')));

/** By language. A start that fails has no dictionary yet, so the page brings the few texts of its dialog itself. */
export const RESTART_TEXTS = Object.fromEntries(
  Object.entries({ de, en, es, fr, it, ja, nl, ru }).map(([language, texts]) => [language, ofRestart(texts)]),
);
