import { vandrel } from '../vandrel';

export interface RestartMessage {
  title: string;
  titleFallback: string;
  description: string;
  descriptionFallback: string;
}

export interface RestartDialogOptions {
  messages: RestartMessage;
  /** Shows a countdown of that many milliseconds. */
  retryDelay?: number;
  onReload?: () => void;
  /** Absent when only a reload can help. */
  onRetry?: () => void;
}

const ID = 'htmlRestartWindow';

declare global {
  /** The page's own copy of the dialog's texts, by language. */
  var restartTexts: Record<string, Record<string, string>> | undefined;
}

function findPageText(key: string): string | undefined {
  if (!globalThis.restartTexts) return undefined;
  return globalThis.restartTexts[vandrel.settings?.language ?? navigator.language.slice(0, 2)]?.[key];
}

/** The text of a key; the page's while no dictionary is there to ask. */
export function textOr(key: string, fallback: string, values: Record<string, string | number> = {}): string {
  const found = vandrel.Messages.has(key);
  const text = typeof found === 'string' ? found : (findPageText(key) ?? fallback);
  return Object.entries(values).reduce(
    (all, [name, value]) => all.split(`%{${name}}`).join(String(value)),
    text,
  );
}

/** The restart dialog of a page on which the game itself can no longer draw. */
export const HtmlRestartWindow = {
  isShown(): boolean {
    return Boolean(document.getElementById(ID));
  },

  show({ messages, retryDelay, onReload, onRetry }: RestartDialogOptions): void {
    const overlay = document.getElementById(ID) ?? document.createElement('div');
    overlay.id = ID;
    overlay.textContent = '';
    const card = append(overlay, 'div', '');
    append(card, 'h1', textOr(messages.title, messages.titleFallback));
    append(card, 'p', textOr(messages.description, messages.descriptionFallback));
    if (retryDelay) showCountdown(append(card, 'p', ''), Date.now() + retryDelay);

    const label = onRetry
      ? textOr('RestartWindow.Retry', 'Try again')
      : textOr('RestartWindow.Reload', 'Reload');
    const button = append(card, 'button', label);
    button.onclick = () => {
      if (onRetry) {
        overlay.remove();
        onRetry();
      } else if (onReload) onReload();
      else vandrel.ErrorHandler.reload();
    };
    document.body.appendChild(overlay);
  },
};

function append<K extends keyof HTMLElementTagNameMap>(
  parent: HTMLElement,
  tag: K,
  text: string,
): HTMLElementTagNameMap[K] {
  const element = document.createElement(tag);
  element.textContent = text;
  parent.appendChild(element);
  return element;
}

function showCountdown(element: HTMLElement, deadline: number): void {
  element.className = 'retry';
  const timer = setInterval(refresh, 1000);
  function refresh(): void {
    const seconds = Math.max(0, Math.ceil((deadline - Date.now()) / 1000));
    element.textContent = textOr('RestartWindow.Countdown', 'Retrying in %{seconds} s…', { seconds });
    if (!seconds) clearInterval(timer);
  }
  refresh();
}
