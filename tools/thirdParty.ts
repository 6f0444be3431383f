import { readdirSync, readFileSync } from 'node:fs';
import { root } from './paths';

const read = (path: string) => readFileSync(root + path, 'utf8').trim();

/** What is in `dependencies` is compiled into the scripts, which lose their comments. */
function listPackageNotices(): [title: string, text: string][] {
  const { dependencies = {} } = JSON.parse(read('package.json')) as { dependencies?: Record<string, string> };
  return Object.keys(dependencies).map((name) => {
    const file = readdirSync(`${root}node_modules/${name}`).find((file) => /^licen[cs]e/i.test(file));
    if (!file) throw new Error(`The package ${name} is shipped but brings no licence file`);
    return [`The library ${name}`, read(`node_modules/${name}/${file}`)];
  });
}

/** The notices and licence texts of all that the game ships and others have made. */
export function renderThirdPartyNotices(): string {
  const notices = [
    ['Pictures, sounds and words', read('content/LICENSES.md')],
    ['The font M PLUS Rounded 1c', read('node_modules/@expo-google-fonts/m-plus-rounded-1c/LICENSE_FONT')],
    ['The font Jua', read('content/bundles/words/letters_ko/LICENSE.txt')],
    ...listPackageNotices(),
    ['The word lists', read('content/levels/NOTICE.md')],
    ['The Apache License, for some of the word lists', read('content/levels/APACHE-2.0.txt')],
  ];
  const rule = '='.repeat(80);
  return notices.map(([title, text]) => `${rule}\n${title}\n${rule}\n\n${text}\n`).join('\n');
}
