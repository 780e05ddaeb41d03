import type { Cloud } from '../cloud.ts';
import { type Caller, readIdToken } from '../identity/tokens.ts';
import { HttpError, type HttpRequest, type HttpResponse, json, readJsonBody } from './http.ts';
import { checkQuery, checkShape, type DataShape, type ShapedData } from './shape.ts';

type PathParams<Path extends string> = Path extends `${string}{${infer Name}}${infer Rest}`
  ? { [Key in Name]: string } & PathParams<Rest>
  : unknown;

/** Shape of a request's body: an object with the given members, or any list. */
type BodyShape = DataShape | 'list';

interface Row<
  Path extends string,
  Auth extends 'bearer' | 'none',
  Body extends BodyShape,
  Query extends DataShape,
> {
  method: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
  /** Path below the service's address. "{name}" stands for one segment. */
  path: Path;
  auth: Auth;
  /** Without a shape, requests with a body are refused. */
  body?: Body;
  query?: Query;
  /** Returns the answer's `data`. A service with a format of its own returns `responseWithoutEnvelope(…)`. */
  handle(
    request: {
      params: PathParams<Path>;
      body: Body extends DataShape ? ShapedData<Body> : unknown[];
      query: ShapedData<Query>;
      caller: Auth extends 'bearer' ? Caller : undefined;
      /** Whether the caller's language is French. Otherwise it is English. */
      isFrench: boolean;
    },
    cloud: Cloud,
  ): unknown;
}

export interface Route {
  method: string;
  path: string;
  auth: 'bearer' | 'none';
  body?: BodyShape;
  query?: DataShape;
  handle(request: unknown, cloud: Cloud): unknown;
}

/**
 * Defines a route of a service. The function returns its argument unchanged: it only lets TypeScript derive the types
 * of `handle`.
 */
export const route = <
  const Path extends string,
  Auth extends 'bearer' | 'none',
  const Body extends BodyShape = Record<never, never>,
  const Query extends DataShape = Record<never, never>,
>(
  row: Row<Path, Auth, Body, Query>,
) => row as unknown as Route;

class UnwrappedResponse {
  readonly answer: HttpResponse;
  constructor(answer: HttpResponse) {
    this.answer = answer;
  }
}

/** An answer without the services' common envelope. */
export const responseWithoutEnvelope = (body: unknown, status = 200) =>
  new UnwrappedResponse(json(body, status));

export const file = (body: Uint8Array, type: string) =>
  new UnwrappedResponse({ status: 200, headers: { 'Content-Type': type }, body });

export const formatRestError = ({ status, code, message }: HttpError) =>
  json({ success: false, code, message }, status);

/** Handles a request to a service. `path` is the part below the service's address. */
export async function answerRest(
  routes: Route[],
  path: string,
  request: HttpRequest,
  cloud: Cloud,
): Promise<HttpResponse> {
  const candidates = routes.flatMap((row) => {
    const params = matchPath(row.path, path);
    return params ? [{ row, params }] : [];
  });
  if (candidates.length === 0) throw new HttpError(404, 'NotFound', `There is no ${path}`);
  const found = candidates.find(({ row }) => row.method === request.method);
  if (!found) throw new HttpError(405, 'MethodNotAllowed', `${path} does not support ${request.method}`);

  const { row, params } = found;
  const caller = row.auth === 'bearer' ? readCaller(request, cloud) : undefined;
  const query = checkQuery(request.url.searchParams, row.query ?? {});
  const body = checkBody(readJsonBody(request), row.body);

  const isFrench = /^fr\b/i.test(request.headers['accept-language'] ?? '');

  const data = await row.handle({ params, query, body, caller, isFrench }, cloud);
  return data instanceof UnwrappedResponse ? data.answer : json({ success: true, data });
}

function checkBody(body: unknown, shape: BodyShape | undefined) {
  if (shape === undefined) {
    if (body !== undefined) throw new HttpError(400, 'BadRequest', 'This request must not have a body');
    return {};
  }
  if (shape !== 'list') return checkShape(body, shape, 'body');
  if (!Array.isArray(body)) throw new HttpError(400, 'BadRequest', 'The body must be a list');
  return body;
}

function matchPath(template: string, path: string): Record<string, string> | undefined {
  const expected = template.split('/');
  const parts = path.split('/');
  if (parts.length !== expected.length) return undefined;
  const params: Record<string, string> = {};
  for (const [index, wanted] of expected.entries()) {
    const part = parts[index] ?? '';
    const name = /^\{(.+)\}$/.exec(wanted)?.[1];
    if (name === undefined ? part !== wanted : part === '') return undefined;
    if (name !== undefined) params[name] = decodePart(part);
  }
  return params;
}

function decodePart(part: string) {
  try {
    return decodeURIComponent(part);
  } catch {
    throw new HttpError(400, 'BadRequest', `"${part}" is not valid URL encoding`);
  }
}

export function readCaller(request: HttpRequest, cloud: Cloud): Caller {
  const token = /^Bearer (.+)$/.exec(request.headers.authorization ?? '')?.[1];
  if (!token) throw new HttpError(401, 'Unauthorized', 'The request has no identity token');
  try {
    return readIdToken(cloud, token);
  } catch {
    throw new HttpError(401, 'Unauthorized', 'The identity token is invalid or has expired');
  }
}
