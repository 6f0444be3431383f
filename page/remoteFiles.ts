import { builtInECPM } from '../connector/ads/ecpm';
import { builtInConfig } from '../connector/core/start/builtInConfig';
import { builtInAdjust } from '../connector/metrics/loggers/adjustTable';
import { builtInExchangeRates } from '../connector/payments/tables/exchangeRates';
import { builtInProducts } from '../connector/payments/tables/products';
import abTests from '../content/bundles/boot/abtest/abtest_json.json';

/** The tables that the page brings itself, by the files of the remote configuration that replace them. */
export const remoteFiles = {
  'quillery/config.json': builtInConfig,
  'quillery/products.json': builtInProducts,
  'quillery/ecpm.json': builtInECPM,
  'quillery/adjust.json': builtInAdjust,
  'common/exchangerates.json': builtInExchangeRates,
  'common/abtest.json': abTests,
};
