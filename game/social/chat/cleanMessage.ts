/** Signs and pictures that the support's database cannot hold. */
const UNSUPPORTED = /[\u2011-\u27BF\uE000-\uF8FF\u{1F000}-\u{1F7FF}\u{1F910}-\u{1F9FF}]/gu;

export function cleanMessage(text: string): string {
  return text
    .trim()
    .replace(/[\r\n]/g, '')
    .replace(UNSUPPORTED, '\uFFFD');
}
