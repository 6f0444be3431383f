import { element } from '../../element';
import type { OpenSheet, Sheets } from '../Sheets';
import { SHEETS_STYLE } from './sheetsStyle';

const STRIP_HEIGHT = 50;

/** Draws the phone's sheets over the canvas. Until the first one, nothing of it is in the page. */
export class SheetsView {
  private root?: ShadowRoot;
  private readonly views = new Map<OpenSheet, HTMLElement>();

  constructor(private readonly sheets: Sheets) {
    sheets.onChange(() => this.update());
  }

  private update(): void {
    if (!document.body) {
      document.addEventListener('DOMContentLoaded', () => this.update());
      return;
    }
    this.root ??= createRoot();
    for (const [shown, view] of this.views) {
      if (this.sheets.open.includes(shown)) continue;
      view.remove();
      this.views.delete(shown);
    }
    for (const shown of this.sheets.open) {
      if (!this.views.has(shown)) this.views.set(shown, this.root.appendChild(drawSheet(shown)));
    }
  }
}

/** In a shadow, so that the page's styles and the sheets' leave each other alone. */
function createRoot(): ShadowRoot {
  const root = document.body
    .appendChild(element('div', { id: 'phoneSheets' }))
    .attachShadow({ mode: 'open' });
  root.append(element('style', {}, SHEETS_STYLE));
  return root;
}

function drawSheet({ sheet, press }: OpenSheet): HTMLElement {
  const { look, title, text, buttons = {}, timeout, address, height = STRIP_HEIGHT } = sheet;
  // The tap that opens a sheet ends as a click on whatever then lies below the finger. Keys click without a press.
  let hasPress = false;
  const onclick = (name: string) => (event: MouseEvent) => {
    if (hasPress || !event.detail) press(name);
  };
  const drawButton = ([name, label]: [string, string]) =>
    element('button', { name, onclick: onclick(name) }, label);
  const card = element(
    'section',
    {},
    look === 'video' && element('div', { className: 'film' }, element('i'), element('i'), element('i')),
    look === 'page' && element('iframe', { src: address, title }),
    element('header', {}, element('h1', {}, title), text && element('p', {}, text)),
    look === 'video' && timeout && element('div', { className: 'progress' }),
    element('footer', {}, ...Object.entries(buttons).map(drawButton)),
  );
  const onpointerdown = () => {
    hasPress = true;
  };
  const view = element('div', { className: `sheet ${look}`, onpointerdown }, card);
  view.style.setProperty('--duration', `${timeout?.ms ?? 0}ms`);
  view.style.setProperty('--height', `${height}px`);
  return view;
}
