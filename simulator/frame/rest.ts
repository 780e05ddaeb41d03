import type { Cloud } from '../cloud.ts';
import { type Caller, readIdToken } from '../identity/tokens.ts';
import { type Answer, type Call, json, Refusal, readJson } from './http.ts';
import { checkQuery, checkShape, type Shape, type Shaped } from './shape.ts';

type PathParams<Path extends string> = Path extends `${string}{${infer Name}}${infer Rest}`
  ? { [Key in Name]: string } & PathParams<Rest>
  : unknown;

/** A record of these members, or any list. */
type BodyShape = Shape | 'list';

interface Row<
  Path extends string,
  Auth extends 'bearer' | 'none',
  Body extends BodyShape,
  Query extends Shape,
> {
  method: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
  /** Below the service's address; "{name}" stands for one part of the path. */
  path: Path;
  auth: Auth;
  /** Without it, a request that has a body is refused. */
  body?: Body;
  query?: Query;
  /** Gives the `data` of the answer, or a whole `Answer` where a service has a form of its own (`plain`). */
  handle(
    request: {
      params: PathParams<Path>;
      body: Body extends Shape ? Shaped<Body> : unknown[];
      query: Shaped<Query>;
      caller: Auth extends 'bearer' ? Caller : undefined;
      /** Whether the caller reads French rather than English. */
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
  query?: Shape;
  handle(request: unknown, cloud: Cloud): unknown;
}

/** A row of a service's table. It only ties the types of `handle` to the rest of the row. */
export const route = <
  const Path extends string,
  Auth extends 'bearer' | 'none',
  const Body extends BodyShape = Record<never, never>,
  const Query extends Shape = Record<never, never>,
>(
  row: Row<Path, Auth, Body, Query>,
) => row as unknown as Route;

class Plain {
  readonly answer: Answer;
  constructor(answer: Answer) {
    this.answer = answer;
  }
}

/** An answer outside the services' common envelope. */
export const plain = (body: unknown, status = 200) => new Plain(json(body, status));

/** An answer that is a file. */
export const file = (body: Uint8Array, type: string) =>
  new Plain({ status: 200, headers: { 'Content-Type': type }, body });

export const restFailure = ({ status, code, message }: Refusal) =>
  json({ success: false, code, message }, status);

/** Answers one call of a service; `path` is the part below the service's address. */
export async function answerRest(routes: Route[], path: string, call: Call, cloud: Cloud): Promise<Answer> {
  const candidates = routes.flatMap((row) => {
    const params = matchPath(row.path, path);
    return params ? [{ row, params }] : [];
  });
  if (candidates.length === 0) throw new Refusal(404, 'NotFound', `There is no ${path} here`);
  const found = candidates.find(({ row }) => row.method === call.method);
  if (!found) throw new Refusal(405, 'MethodNotAllowed', `${path} does not take ${call.method}`);

  const { row, params } = found;
  const caller = row.auth === 'bearer' ? readCaller(call, cloud) : undefined;
  const query = checkQuery(call.url.searchParams, row.query ?? {});
  const body = checkBody(readJson(call), row.body);

  const isFrench = /^fr\b/i.test(call.headers['accept-language'] ?? '');

  const data = await row.handle({ params, query, body, caller, isFrench }, cloud);
  return data instanceof Plain ? data.answer : json({ success: true, data });
}

function checkBody(body: unknown, shape: BodyShape | undefined) {
  if (shape === undefined) {
    if (body !== undefined) throw new Refusal(400, 'BadRequest', 'This operation takes no body');
    return {};
  }
  if (shape !== 'list') return checkShape(body, shape, 'body');
  if (!Array.isArray(body)) throw new Refusal(400, 'BadRequest', 'The body must be a list');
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
    throw new Refusal(400, 'BadRequest', `"${part}" is wrongly encoded`);
  }
}

export function readCaller(call: Call, cloud: Cloud): Caller {
  const token = /^Bearer (.+)$/.exec(call.headers.authorization ?? '')?.[1];
  if (!token) throw new Refusal(401, 'Unauthorized', 'The request names no signed-in user');
  try {
    return readIdToken(cloud, token);
  } catch {
    throw new Refusal(401, 'Unauthorized', 'The identity token is not valid or no longer valid');
  }
}
