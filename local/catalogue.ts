import { builtInProducts, type CatalogEntry, listEntries } from '../connector/payments/tables/products';

/** What the maker has registered at the stores under this id. */
export function findListedProduct(storeId: string): CatalogEntry | undefined {
  const isMeant = ([itemId, { id = {} }]: [string, CatalogEntry]) =>
    [itemId, ...Object.values(id)].includes(storeId);
  return listEntries(builtInProducts).find(isMeant)?.[1];
}
