import { PRODUCT_PICTURES } from '../../connector/core/settings';
import type { ProductTable } from '../../connector/payments/tables/products';
import { coin, heap } from '../../content/kit/coin';
import { at, picture } from '../../content/kit/draw';
import type { MakersServers } from './MakersServers';
import { route, type Service } from './Service';

const FOLDER = '/res/fbproducts/';

/** The catalogue, with its pictures here and not on the maker's static host. */
export function withLocalPictures(products: ProductTable, { url }: MakersServers): ProductTable {
  return JSON.parse(JSON.stringify(products).replaceAll(PRODUCT_PICTURES, url + FOLDER));
}

/** What the banner after a purchase shows: a heap for coins, and one coin for all else. */
export function productPictures(_servers: MakersServers) {
  const draw = (name: string) =>
    name.startsWith('gold')
      ? picture(150, 90, at({ y: -12, scale: 0.46 }, heap(3)))
      : picture(110, 110, coin());
  return {
    routes: [route(`GET ${FOLDER}:name`, ({ name }) => ({ status: 200, svg: draw(name) }))],
  } satisfies Service;
}
