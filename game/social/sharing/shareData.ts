import type { ShareData } from '#connector';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { PseudoRandom } from '../../core/PseudoRandom';
import { readAs, shape } from '../../core/shapes';
import { vandrel } from '../../vandrel';

const MOST_IMAGES = 14;
const IMAGE_LISTS = shape.table(shape.list(shape.text()));

/** The texts and one of the pictures for an occasion: "default", "victory", "tournament", "reward", "achievement". */
export function getShareData(shareId: string): ShareData {
  const data: ShareData = {
    title: Messages.get(`Share.${shareId}.Name`),
    text: Messages.get(`Share.${shareId}.Description`),
    image: PseudoRandom.mathChoose(listImages(shareId)),
  };
  if (connector.platform.oneOf(connector.PLINGA, connector.DRAUGIEM)) {
    data.linktext = data.subTitle = Messages.get('PlayNow');
  }
  return data;
}

function listImages(shareId: string): string[] {
  if (connector.platform.oneOf(connector.VK)) {
    // That portal shows only pictures that it keeps itself.
    const lists = readAs(IMAGE_LISTS, bundles.main?.jsons.vk_json?.getJson());
    return lists[shareId] ?? lists.default ?? [];
  }
  const prefixes = [`${shareId}_${vandrel.settings.language}`, `${shareId}_en`, 'default_en'];
  return prefixes.map(listNumbered).find((images) => images.length) ?? [];
}

/** Up to the first number that is missing. Whole addresses, since others are to fetch them. */
function listNumbered(prefix: string): string[] {
  const images: string[] = [];
  while (images.length < MOST_IMAGES) {
    const file = bundles.shares?.urls[`${prefix}_${images.length + 1}`];
    if (!file) break;
    images.push(new URL(file.getUrl() as string, location.href).href);
  }
  return images;
}
