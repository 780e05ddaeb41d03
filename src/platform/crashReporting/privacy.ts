const SECRET_NAME = /token|passw|pwd|secret|authorization|cookie|credential|headers|api[-_]?key/i;
const URL_DETAILS = /(\b[a-z][\w+.-]*:\/\/[^\s?#]*)[?#]\S*/gi;
const MAX_DEPTH = 6;

function isPlain(value: object): boolean {
  const prototype = Object.getPrototypeOf(value);
  return prototype === Object.prototype || prototype === null;
}

/** A copy without what a name gives away as secret and without the queries of addresses, which carry keys. */
export function withoutSecrets<Value>(value: Value, depth = 0): Value {
  if (typeof value === 'string') return value.replace(URL_DETAILS, '$1') as Value;
  if (typeof value !== 'object' || value === null) return value;
  if (depth === MAX_DEPTH) return '…' as Value;
  if (Array.isArray(value)) return value.map((item) => withoutSecrets(item, depth + 1)) as Value;
  if (!isPlain(value)) return value;
  const members = Object.entries(value).map(([name, member]) => {
    // "isTokenExpired: true" says nothing secret.
    const secret = SECRET_NAME.test(name) && (typeof member === 'string' || typeof member === 'object');
    return [name, secret ? '[removed]' : withoutSecrets(member, depth + 1)];
  });
  return Object.fromEntries(members);
}

interface Sent {
  extra?: unknown;
  contexts?: unknown;
  request?: unknown;
  spans?: unknown;
}

function cleanEvent<Event extends Sent>(event: Event): Event {
  const { extra, contexts, request, spans } = event;
  return { ...event, ...withoutSecrets({ extra, contexts, request, spans }) };
}

/** The settings of the reporting library that keep secrets on the phone. */
export const privacyOptions = {
  beforeSend: cleanEvent,
  beforeSendTransaction: cleanEvent,
  /** Log output stays out of reports. */
  beforeBreadcrumb: <Crumb extends { category?: string; data?: unknown }>(crumb: Crumb): Crumb | null =>
    crumb.category === 'console' ? null : { ...crumb, data: withoutSecrets(crumb.data) },
};
