const SECRET_NAME = /token|passw|pwd|secret|authorization|cookie|credential|headers|api[-_]?key|\bquery$/i;
const URL_DETAILS = /(\b[a-z][\w+.-]*:\/\/[^\s?#]*)[?#]\S*/gi;
const MAX_DEPTH = 6;

function isPlain(value: object): boolean {
  const prototype = Object.getPrototypeOf(value);
  return prototype === Object.prototype || prototype === null;
}

/**
 * Returns a copy of the value without secrets. Secrets are members whose name suggests one, and the queries of
 * addresses, which can contain keys.
 */
export function removeSecrets<Value>(value: Value, depth = 0): Value {
  if (typeof value === 'string') return value.replace(URL_DETAILS, '$1') as Value;
  if (typeof value !== 'object' || value === null) return value;
  if (depth === MAX_DEPTH) return '…' as Value;
  if (Array.isArray(value)) return value.map((item) => removeSecrets(item, depth + 1)) as Value;
  if (!isPlain(value)) return value;
  const members = Object.entries(value).map(([name, member]) => {
    // Only remove texts and objects. A member such as "isTokenExpired: true" isn't a secret.
    const secret = SECRET_NAME.test(name) && (typeof member === 'string' || typeof member === 'object');
    return [name, secret ? '[removed]' : removeSecrets(member, depth + 1)];
  });
  return Object.fromEntries(members);
}

interface Sent {
  extra?: unknown;
  contexts?: unknown;
  request?: unknown;
  spans?: unknown;
  breadcrumbs?: unknown;
}

function cleanEvent<Event extends Sent>(event: Event): Event {
  const { extra, contexts, request, spans, breadcrumbs } = event;
  return { ...event, ...removeSecrets({ extra, contexts, request, spans, breadcrumbs }) };
}

/** Categories of breadcrumbs that contain log output, or the texts that the user has touched. */
const PRIVATE_CATEGORY = /^(console|touch|ui\..*)$/;

/** Settings of the reporting library that keep secrets out of its reports. */
export const privacyOptions = {
  beforeSend: cleanEvent,
  beforeSendTransaction: cleanEvent,
  beforeBreadcrumb: <Crumb extends { category?: string; data?: unknown }>(crumb: Crumb): Crumb | null =>
    PRIVATE_CATEGORY.test(crumb.category ?? '') ? null : { ...crumb, data: removeSecrets(crumb.data) },
};
