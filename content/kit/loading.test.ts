import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { loadingPage } from './loading';

test('the page shows the loading picture as it is drawn now', () => {
  // After a change: npx tsx -e "import('./content/kit/loading.ts').then((m) => console.log(m.loadingPage()))" > page/loading.html
  expect(readFileSync('page/loading.html', 'utf8').trim()).toBe(loadingPage());
});
