import { vandrel } from '../../vandrel';

/** The normal text and the one for a slow connection. They stand here since dictionaries are still to be loaded. */
const TEXTS: Record<string, readonly [normal: string, slow: string]> = {
  en: ['Loading', 'Slow connection, still loading'],
  ru: ['Загрузка', 'Медленное соединение, загружаем'],
  ja: ['読み込み中', '接続が遅いです。読み込み中'],
  zh: ['载入中', '网络较慢，正在加载'],
  es: ['cargando', 'Conexión lenta, cargando'],
  de: ['Wird geladen', 'Langsame Verbindung, wird geladen'],
  pt: ['Carregando', 'Conexão lenta, carregando'],
  it: ['Caricamento in corso', 'Connessione lenta, caricamento in corso'],
  ar: ['جار التحميل', 'اتصال بطيء، جار التحميل'],
  ko: ['로드 중', '연결이 느립니다. 로드 중'],
  tr: ['Yükleniyor', 'Bağlantı yavaş, yükleniyor'],
  nl: ['bezig met laden', 'Trage verbinding, bezig met laden'],
  fr: ['chargement', 'Connexion lente, chargement'],
};

export function getLoadingText(isSlow = false): string {
  const [normal, slow] = TEXTS[vandrel.settings.language] ?? TEXTS.en!;
  return `${isSlow ? slow : normal}...`;
}
