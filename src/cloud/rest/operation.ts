import { type HttpInstance, type HttpRequest, type HttpResponse, type Query, writeQuery } from './http';

/** What separates the elements of a list that travels as one value. */
export const COLLECTION_FORMATS = { csv: ',', ssv: ' ', tsv: '\t', pipes: '|' } as const;

interface Row {
  method: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
  /** The first arguments take the places of its "{name}" parts, in order. */
  path: `/${string}`;
  /** Without it, a token that is at hand is not sent. */
  auth?: 'bearer' | 'apiKey';
  /** The keys that the next arguments are written under; those with a "!" must be given. */
  query?: readonly string[];
  /** Where the keys stand in another order than the arguments. */
  queryOrder?: readonly string[];
  /** Without it, a list writes its key once per element. */
  lists?: keyof typeof COLLECTION_FORMATS;
  /** The name of the body, which is the last argument. */
  body?: string;
  /** Sent twice, it makes two records. What may have been done is left to the caller, which can look whether it is there. */
  makesAnother?: true;
}

/** One operation of a service. `Args` and `Data` are what it takes and gives. */
export interface Operation<Args extends unknown[] = never, Data = unknown> extends Row {
  readonly types?: (...args: Args) => Data;
}

export type OperationGroup = Record<string, Operation>;
export type ArgsOf<Target> = Target extends Operation<infer Args, unknown> ? Args : never;
export type DataOf<Target> = Target extends Operation<never, infer Data> ? Data : never;

export const operation = <Args extends unknown[] = [], Data = unknown>(row: Row): Operation<Args, Data> =>
  row;

/** What a single call adds; its headers win over all others. */
export type CallOptions = Pick<HttpRequest, 'headers' | 'signal'>;

type Credential = string | ((header: string) => string | Promise<string>);

export interface Configuration {
  accessToken?: Credential;
  apiKey?: Credential;
  /** Wins over the service's address. */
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
  /** As the service writes it. */
  key: string;
  /** As the app calls it. */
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
  /** For messages. */
  name: string;
  row: Row;
  /** The arguments in declared order, and after them perhaps the call's options. */
  params: readonly unknown[];
  configuration: Configuration;
  baseUrl: string;
  send: HttpInstance;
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
