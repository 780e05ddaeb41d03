import { type HttpRequest, type HttpResponse, type HttpSender, type Query, writeQuery } from './http';

/** Separators for lists that are sent as a single value. */
export const COLLECTION_FORMATS = { csv: ',', ssv: ' ', tsv: '\t', pipes: '|' } as const;

interface Row {
  method: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
  /** Path of the address. The operation's first arguments replace the "{name}" parts, in order. */
  path: `/${string}`;
  /** Kind of authorisation. By default no token is sent, even if there is one. */
  auth?: 'bearer' | 'apiKey';
  /** Query keys for the next arguments. Those with "!" are required. */
  query?: readonly string[];
  /** Order of the query keys in the address, if it differs from the order of the arguments. */
  queryOrder?: readonly string[];
  /** Format for sending a list as a single value. By default, the key is repeated for each item. */
  lists?: keyof typeof COLLECTION_FORMATS;
  /** Name of the body, which is the last argument. */
  body?: string;
  /**
   * Whether repeating the request would create a second record. Such a request isn't repeated after a server error: the
   * caller can check whether the record exists.
   */
  isNonIdempotent?: true;
}

/** An operation of a service. `Args` are its arguments, `Data` is its result. */
export interface Operation<Args extends unknown[] = never, Data = unknown> extends Row {
  readonly types?: (...args: Args) => Data;
}

export type OperationGroup = Record<string, Operation>;
export type ArgsOf<Target> = Target extends Operation<infer Args, unknown> ? Args : never;
export type DataOf<Target> = Target extends Operation<never, infer Data> ? Data : never;

export const operation = <Args extends unknown[] = [], Data = unknown>(row: Row): Operation<Args, Data> =>
  row;

/** Options for a single call. Its headers have priority over all others. */
export type CallOptions = Pick<HttpRequest, 'headers' | 'signal'>;

type Credential = string | ((header: string) => string | Promise<string>);

export interface Configuration {
  accessToken?: Credential;
  apiKey?: Credential;
  /** Replaces the service's address. */
  basePath?: string;
  baseOptions?: CallOptions;
}

export class RequiredError extends Error {
  override readonly name = 'RequiredError';
  readonly field: string;

  constructor(field: string, operationName: string) {
    super(`The argument "${field}" of ${operationName} is required but was null or absent`);
    this.field = field;
  }
}

interface Parameter {
  place: 'path' | 'query' | 'body';
  /** Name in the service's API. */
  key: string;
  /** Name in the app. */
  name: string;
  isRequired: boolean;
}

const toCamelCase = (key: string) => key.replace(/_(\w)/g, (_match, letter: string) => letter.toUpperCase());

export function listParameters({ path, query = [], body }: Row): Parameter[] {
  const parameter = (place: Parameter['place'], key: string, isRequired = true) => ({
    place,
    key,
    name: toCamelCase(key),
    isRequired,
  });
  return [
    ...[...path.matchAll(/\{(\w+)\}/g)].map(([, key = '']) => parameter('path', key)),
    ...query.map((key) => parameter('query', key.replace('!', ''), key.endsWith('!'))),
    ...(body ? [parameter('body', body)] : []),
  ];
}

async function authorize({ auth }: Row, { accessToken, apiKey }: Configuration) {
  const read = (credential: Credential | undefined, header: string) =>
    typeof credential === 'function' ? credential(header) : credential;
  const token = auth === 'bearer' && (await read(accessToken, 'Authorization'));
  const key = auth === 'apiKey' && (await read(apiKey, 'x-api-key'));
  return { ...(token && { Authorization: `Bearer ${token}` }), ...(key && { 'x-api-key': key }) };
}

interface OperationCall {
  /** Name of the operation, for error messages. */
  name: string;
  row: Row;
  /** Arguments in the declared order. Options for this call may follow. */
  params: readonly unknown[];
  configuration: Configuration;
  baseUrl: string;
  send: HttpSender;
}

export async function callOperation(operationCall: OperationCall): Promise<HttpResponse> {
  const { name, row, params, configuration, baseUrl, send } = operationCall;
  const parameters = listParameters(row);
  const missing = parameters.find(({ isRequired }, index) => isRequired && (params[index] ?? null) === null);
  if (missing) throw new RequiredError(missing.name, name);

  let path: string = row.path;
  let body: unknown;
  const values: Query = Object.fromEntries((row.queryOrder ?? []).map((key) => [key, undefined]));
  for (const [index, { place, key }] of parameters.entries()) {
    const value = params[index];
    if (place === 'path') path = path.replace(`{${key}}`, () => encodeURIComponent(String(value)));
    else if (place === 'body') body = value;
    else values[key] = row.lists && Array.isArray(value) ? value.join(COLLECTION_FORMATS[row.lists]) : value;
  }

  const { baseOptions } = configuration;
  const options = params[parameters.length] as CallOptions | undefined;
  return send({
    ...baseOptions,
    ...options,
    method: row.method,
    url: `${configuration.basePath || baseUrl}${path}${writeQuery(values)}`,
    headers: { ...(await authorize(row, configuration)), ...baseOptions?.headers, ...options?.headers },
    body,
  });
}
