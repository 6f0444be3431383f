import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { root } from '../paths';

/** In languages that the game does not have, and so in the system's font. */
const IN_OTHER_LANGUAGES = /(loadingTexts|WechatShutdownWindow)\.ts$/;
const JAPANESE = /[\u3000-\u9FFF\uFF00-\uFFEF]/g;

/** Some texts stand in the code, such as the names of products: the Japanese characters in them, with their file. */
export function readJapaneseOfCode(): Map<string, string> {
  const characters = new Map<string, string>();
  for (const folder of ['game', 'connector']) {
    for (const name of readdirSync(join(root, folder), { recursive: true, encoding: 'utf8' })) {
      if (!/\.ts$/.test(name) || /\.test\.ts$|[\\/]testing[\\/]/.test(name) || IN_OTHER_LANGUAGES.test(name))
        continue;
      const file = `${folder}/${name.replaceAll('\\', '/')}`;
      for (const [character] of readFileSync(join(root, file), 'utf8').matchAll(JAPANESE)) {
        if (!characters.has(character)) characters.set(character, file);
      }
    }
  }
  return characters;
}
