/// <reference types="vite/types/importMeta.d.ts" />
import { Bundle } from '../bundles/Bundle';
import { bundles } from '../bundles/catalogue';
import { VirtualJson } from '../bundles/VirtualJson';

const FILES = import.meta.glob('../../content/bundles/*/*/*_json.{json,ts}', {
  eager: true,
  import: 'default',
});

/** The bundles with their data as if they were loaded, without pictures, skeletons and sounds. A text comes as its key. */
for (const [path, content] of Object.entries(FILES)) {
  const [, name = '', file = ''] = /bundles\/[^/]+\/([^/]+)\/(.+)\.\w+$/.exec(path)!;
  bundles[name] ??= new Bundle(name, { meta: {} });
  bundles[name].jsons[file] = new VirtualJson(name, file, { inline: true, data: JSON.stringify(content) });
}

// The greeting after a sign-in makes an avatar, which looks its frame up.
bundles.avatar ??= new Bundle('avatar', { meta: {} });
// A race looks up the pictures of its prizes.
bundles.table ??= new Bundle('table', { meta: {} });
// The stickers book has as many collections as there are bundles of them.
for (const path of Object.keys(import.meta.glob('../../content/bundles/stickers/collection_*/*.ts'))) {
  const [name] = /collection_\d+/.exec(path)!;
  bundles[name] ??= new Bundle(name, { meta: {} });
}
