import { bundles } from '../../bundles/catalogue';
import { hasPassed } from '../../core/intervals';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { type Fields, isRecord } from '../../core/records';
import { shape } from '../../core/shapes';
import { MenuControlButton } from '../../hud/top/ControlButtons';
import { TYPES } from '../../player/store/storageKeys';
import { vandrel } from '../../vandrel';

declare module '../../core/config' {
  interface Availables {
    CROSS_PROMO: Availability;
  }
}

declare module '../../player/Flags' {
  interface FlagValues {
    noCrossPromo: boolean;
  }
}

export interface Promotion {
  /** The game's key. */
  id: string;
  /** Bundle of its picture. */
  bundleName: string;
  link: string;
  /** For platforms that pass data from game to game. */
  payload?: Fields;
  /** A portal's own picture of the game. Once loaded, it takes the place of the bundle's. */
  imageURL?: string;
  image?: ImageBitmap;
}

const STORED = shape.record({ shownMarkDate: shape.amount() });

/** The maker's other games. Every address that it opens is built from the table that ships with the game. */
export class CrossPromo {
  static readonly TRACKING_TYPE = 'crosspromo';

  static get SHOW_MARK_INTERVAL(): string {
    return vandrel.config.debugMode ? '20 minute' : '7 days';
  }

  promotion: Promotion[] = [];
  /** The platform's own list of games. */
  gamesInfo: unknown[] = [];
  /** When the window was last closed. */
  shownMarkDate?: number;

  constructor() {
    this.load();
    connector.platform.whenConnected(() => this.updatePromotion());
    vandrel.settings.on('updateLanguage', () => this.updatePromotion());
  }

  static OpenCrossPromoWindow(): void {
    const { crossPromo, focusManager, CrossPromoWindow } = vandrel;
    if (!crossPromo.havePromotion()) return;
    const open = () => new CrossPromoWindow(crossPromo.promotion);
    focusManager.showWindow({ focus: 'CrossPromoWindow', stack: true }, open);
  }

  load(): void {
    this.shownMarkDate = vandrel.dataLoader.read(TYPES.CROSSPROMO, STORED).shownMarkDate;
  }

  saveShownMarkTime(): void {
    this.shownMarkDate = Date.now();
    vandrel.dataLoader.save(TYPES.CROSSPROMO, { shownMarkDate: this.shownMarkDate });
  }

  async updatePromotion(): Promise<void> {
    this.promotion = await this.listPromotions();
  }

  async listPromotions(): Promise<Promotion[]> {
    const table = readTable();
    const priorityOf = (key: string) => Number((table.priorities as Fields | undefined)?.[key]) || 0;
    const keys = Object.keys(table).sort((a, b) => priorityOf(b) - priorityOf(a) || (a < b ? -1 : 1));
    this.gamesInfo = await connector.platform.listGames();
    return keys.flatMap((key) => this.createPromotion(key) ?? []);
  }

  /** Undefined for what is no game of the table, or is not to be had on this platform. */
  createPromotion(id: string): Promotion | undefined {
    const { config, settings } = vandrel;
    const game = readTable()[id];
    if (id === config.name || !isRecord(game) || !game.name) return undefined;
    const section = this.getPlatformConfig(game);
    if (!section || (section.debug && !config.debugMode)) return undefined;

    const nameBundle = (language: string) => `crosspromo_${id}_${language}`;
    const address = connector.utils.guessPlatformURL({ config: game as never, debugMode: false });
    if (!bundles[nameBundle('en')] || !address) return undefined;
    return {
      id,
      bundleName: nameBundle(bundles[nameBundle(settings.language)] ? settings.language : 'en'),
      link: connector.info.source === connector.ANDROID ? `${address}&utm_campaign=${config.name}` : address,
    };
  }

  getPlatformConfig(game: Fields): Fields | undefined {
    const { info, TEST, VANDREL, MACOS, SP_MOBAGE } = connector;
    if (info.source === TEST || info.source === VANDREL) return {};
    const shared: Record<string, string> = { [MACOS]: 'ios', [SP_MOBAGE]: 'mbga' };
    const section = game[shared[info.source] ?? info.source];
    return isRecord(section) ? section : undefined;
  }

  isAvailable(): boolean {
    return connector.externalURL.isExternalURLAllowed() && !vandrel.flags.get('noCrossPromo');
  }

  havePromotion(): boolean {
    const { user, config } = vandrel;
    if (!this.promotion.length || !this.isAvailable()) return false;
    if (!user.checkAvailable(config.availables.CROSS_PROMO)) return false;
    for (const { id } of this.promotion) {
      connector.externalURL.onAvailable(CrossPromo.TRACKING_TYPE, { to: id, once: true });
    }
    return true;
  }

  hasMark(): boolean {
    return this.havePromotion() && hasPassed(CrossPromo.SHOW_MARK_INTERVAL, this.shownMarkDate ?? 0);
  }
}

function readTable(): Fields {
  return bundles.crosspromo!.jsons.crosspromo_json!.getJson() as Fields;
}

registerPlacement('crossPromoMarkUpdate', {
  type: TRIGGERS.FREE_FOCUS,
  filter: () => vandrel.crossPromo.hasMark(),
  action: () => MenuControlButton.updateAttention!(),
});
