/** A request and its answer, as texts to look at. */
export interface RequestRecord {
  /** None for requests without a body. */
  body?: string;
  headers: string;
  method: string;
  params: string;
  /** None for an answer that isn't JSON: it couldn't be masked. */
  response?: string;
  status: number;
  url: string;
}

export interface ApiLogger {
  debugEnabled: () => boolean;
  debug: (record: RequestRecord) => void;
  error: (error: unknown) => void;
}

/** Writes nothing until the debug log plugs itself in. */
export const apiLogger: ApiLogger = { debugEnabled: () => false, debug: () => {}, error: () => {} };

/** A slot for the debug log, which stands in a higher layer. */
export const setDebugLog = (log: Pick<ApiLogger, 'debugEnabled' | 'debug'>) => void Object.assign(apiLogger, log);

const mask = '***';
const secrets = ['password', 'token', 'refresh_token', 'access_token', 'x-vl-api-key'];
const secretPair = new RegExp(`(^|[?&])(${secrets.join('|')})=[^&]*`, 'g');

/** JSON text with masked credentials, however deep they lie. */
export const toMaskedJson = (value: unknown) =>
  JSON.stringify(value, (name, field: unknown) =>
    field != null && secrets.includes(name.toLowerCase()) ? mask : field,
  );

/** The same for a query or a form. */
export const maskForm = (text: string) => text.replaceAll(secretPair, `$1$2=${mask}`);

type Sent = Pick<RequestRecord, 'method' | 'params' | 'url' | 'body'> & { headers: Headers };

/** Notes an attempt while the log is on. `params` come masked, for their form differs. */
export async function logRequest(logger: ApiLogger, response: Response, { headers, body, ...request }: Sent) {
  if (!logger.debugEnabled()) return;
  const reply: unknown = await response
    .clone()
    .json()
    .catch(() => undefined);
  logger.debug({
    ...request,
    body: body === undefined ? undefined : maskForm(body),
    headers: toMaskedJson(Object.fromEntries(headers)),
    response: reply === undefined ? undefined : toMaskedJson(reply),
    status: response.status,
  });
}
