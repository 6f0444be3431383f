import { PRODUCT_PICTURES } from '../../connector/core/settings';
import type { ProductTable } from '../../connector/payments/tables/products';
import { productPicture } from '../../content/kit/productPicture';
import type { MakersServers } from './MakersServers';
import { route, type Service } from './Service';

const FOLDER = '/res/fbproducts/';

/** The catalogue, with its pictures here and not on the maker's static host. */
export function withLocalPictures(products: ProductTable, { url }: MakersServers): ProductTable {
  return JSON.parse(JSON.stringify(products).replaceAll(PRODUCT_PICTURES, url + FOLDER));
}

export function productPictures(_servers: MakersServers) {
  return {
    routes: [route(`GET ${FOLDER}:name`, ({ name }) => ({ status: 200, svg: productPicture(name) }))],
  } satisfies Service;
}
