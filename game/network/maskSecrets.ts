const MASK = '***';
const SECRET_NAME = '(?:token|secret|signature|receipt|payload|password|e-?mail|idfa|adid|device_?id)';
/** In JSON, also in JSON within a JSON text. A record or list under such a name is covered with the rest of its line. */
const JSON_FIELD = new RegExp(
  String.raw`(${SECRET_NAME}\w{0,20}(\\*)"\s*:\s*)(?:\2"(?:\\.|[^"\\])*?\2"|[{[].*|[^,}\s]+)`,
  'gi',
);
const QUERY_FIELD = new RegExp(String.raw`(${SECRET_NAME}\w{0,20}=)[^&\s"]+`, 'gi');
const BEARER = /(Bearer )[^\s"]+/g;
/** With letters at the end, unlike "file@2x.png" and the "name@https:" of a stack. */
const EMAIL = /[\w.+-]{1,64}(?:@|%40)(?!\dx\.)[\w-]+(?:\.[\w-]+)*\.[a-z]{2,}\b(?!:\d)/gi;
/** The form of advertising ids. Where a guest's user id is one, its last digits still tell reports apart. */
const DEVICE_ID = /[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{8}([\da-f]{4})/gi;

/** A text for a log: without tokens, receipts, email addresses and advertising ids. */
export function maskSecrets(text: string): string {
  const token = globalThis.connector?.platform?.getAccessToken?.();
  return (token ? text.split(token).join(MASK) : text)
    .replace(JSON_FIELD, `$1$2"${MASK}$2"`)
    .replace(QUERY_FIELD, `$1${MASK}`)
    .replace(BEARER, `$1${MASK}`)
    .replace(EMAIL, MASK)
    .replace(DEVICE_ID, `${MASK}$1`);
}
