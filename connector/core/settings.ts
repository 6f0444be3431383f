/**
 * Addresses outside of this system. The servers of a deployment come from the page; what stands here is used where
 * the page says nothing, or names other makers' places.
 */

/** Bases of the maker's servers for pages that give none. Each ends in "/"; the project's part is appended. */
export const DEFAULT_SERVERS = {
  payments: 'https://pay.vandrel.example/',
  metrics: 'https://metrics.vandrel.example/',
  ruPayments: 'https://pay.ombrisk.example/',
  ruMetrics: 'https://metrics.ombrisk.example/',
} as const;

/** Parts of a page's address that give away the portal around it. */
export const MARKERS = {
  instantFrames: 'apps.fbsbx.com',
  coolmath: 'coolmathgames.com',
  yandexAbroad: 'playhop.com',
  fotostrana: 'fotostrana.ru',
  mobage: 'mbga-platform.jp',
  /** Another game of the maker, which has no login on the maker's portal. */
  gameWithoutLogin: 'wordmarl.vandrel.example',
} as const;

/** Scripts of others whose errors say nothing about this system. */
export const FOREIGN_SCRIPTS = [
  'html5.api.gamedistribution.com',
  'https://connect.mail.ru/js/loader.js',
  'https://connect.mobage.jp/gadgets/auth_refresh.js',
] as const;

/** Beginnings of the game's pages at stores and portals. */
export const STORE_PAGES = {
  android: 'https://play.google.com/store/apps/details?id=',
  amazon: 'https://www.amazon.com/dp/',
  apple: 'https://apps.apple.com/app/id',
  instant: 'https://www.facebook.com/gaming/play/',
  ok: 'https://ok.ru/game/',
  okMobile: 'https://m.ok.ru/game/',
  vk: 'https://vk.com/',
  vkMobile: 'https://m.vk.com/',
  mm: 'https://my.mail.ru/apps/',
  mmMobile: 'https://m.my.mail.ru/apps/',
  mobage: 'https://yahoo-mbga.jp/game/',
  mobageSandbox: 'https://sb.yahoo-mbga.jp/game/',
  mobagePhone: 'http://sp.mbga.jp/_pf_install?game_id=',
  draugiem: 'https://www.draugiem.lv/',
  fotostrana: 'https://fotostrana.ru/app/',
  yandex: 'https://yandex.com/games/app/',
  yandexAbroad: 'https://playhop.com/app/',
  gdcom: 'https://revision.gamedistribution.com/',
  msstart: 'https://www.msn.com/en-us/play/games/',
  kongregate: 'https://www.kongregate.com/games/vandrel/',
  crazy: 'https://www.crazygames.com/game/',
  microsoft: 'https://apps.microsoft.com/detail/',
  msix: 'https://download.vandrel.example/msix/',
} as const;

/** Beginnings of the community's pages. */
export const GROUP_PAGES = {
  ok: 'https://ok.ru/group/',
  okMobile: 'https://m.ok.ru/group/',
  vk: 'https://vk.com/',
  vkMobile: 'https://m.vk.com/',
  mm: 'https://my.mail.ru/community/',
  mmMobile: 'https://m.my.mail.ru/community/',
  mobage: 'http://yahoo-mbga.jp/group/',
  mobagePhone: 'http://sp.mbga.jp/_grp_view?g=',
  draugiem: 'https://www.draugiem.lv/',
  fotostrana: 'https://fotostrana.ru/public/',
  facebook: 'https://www.facebook.com/',
} as const;

/** The folder of the products' pictures, which the page shows when it thanks for a purchase. */
export const PRODUCT_PICTURES = 'https://static.vandrel.example/quillery/res/fbproducts/';
