/*
 * Answers GraphQL requests over HTTP. The parts in `domains` are joined once, when the module
 * loads, into one schema and one object of root functions. A request passes through the token
 * check, then parsing and validation, then execution, and the root functions receive the cloud and
 * the caller as their context.
 */
import { buildSchema, type DocumentNode, execute, GraphQLError, parse, validate } from 'graphql';
import type { Cloud } from '../cloud.ts';
import { HttpError, type HttpRequest, type HttpResponse, json, readJsonBody } from '../frame/http.ts';
import { type Caller, readIdToken } from '../identity/tokens.ts';
import { activities } from './activities.ts';
import { baskets } from './baskets.ts';
import { comments } from './comments.ts';
import { cooks } from './cooks.ts';
import { homeFeed } from './homeFeed.ts';
import { people } from './people.ts';
import { recipes } from './recipes.ts';
import type { SchemaPart } from './schemaPart.ts';
import { sharing } from './sharing.ts';

const domains: SchemaPart[] = [people, recipes, sharing, cooks, baskets, homeFeed, comments, activities];

/**
 * The root types start empty because the parts add their fields with `extend type`, as in
 * sharing.ts.
 */
export const schema = buildSchema(`
  type Query
  type Mutation
  type Subscription
  ${domains.map(({ types }) => types).join('\n')}`);

/**
 * Root field names must be unique across the parts, because a later part silently replaces a
 * function of the same name.
 */
export const rootValue = Object.assign({}, ...domains.map(({ fields }) => fields));

/** Returns the caller that a token belongs to. The service refuses all invalid tokens with the same error. */
export function authorize(cloud: Cloud, token: string | undefined): Caller {
  try {
    return readIdToken(cloud, token ?? '');
  } catch {
    throw new HttpError(401, 'UnauthorizedException', 'Unauthorized');
  }
}

/** Parses a query. Returns the errors if it doesn't fit the schema. */
export function parseQuery(query: unknown): DocumentNode | readonly GraphQLError[] {
  if (typeof query !== 'string') return [new GraphQLError('The request contains no query')];
  try {
    // `parse` throws at a syntax error, while `validate` returns a list. The catch turns the first
    // case into a list of one.
    const document = parse(query);
    const errors = validate(schema, document);
    return errors.length > 0 ? errors : document;
  } catch (error) {
    if (error instanceof GraphQLError) return [error];
    throw error;
  }
}

export const formatGraphqlError = ({ status, code, message }: HttpError) =>
  json({ errors: [{ errorType: code, message }] }, status);

/** Name of the request's operation, such as "GetHomeFeed". Switches and lists of requests use it. */
export function getOperationName(request: HttpRequest): string | undefined {
  // Searches the raw JSON, so `{"query":"query GetHomeFeed {...}"}` gives "GetHomeFeed". The key
  // itself can't match, because a quote follows it instead of a space.
  const [, name] = /"\s*(?:query|mutation)\s+(\w+)/.exec(request.body.toString()) ?? [];
  return name;
}

export async function answerGraphql(request: HttpRequest, path: string, cloud: Cloud): Promise<HttpResponse> {
  if (path !== '/' || request.method !== 'POST') throw new HttpError(404, 'NotFound');
  const contextValue = { cloud, caller: authorize(cloud, request.headers.authorization) };
  const { query, variables } = (readJsonBody(request) ?? {}) as {
    query?: unknown;
    variables?: Record<string, unknown>;
  };
  const document = parseQuery(query);
  // A parsed document has a `kind`, an array of errors doesn't.
  if (!('kind' in document)) return json({ data: null, errors: document });
  // `execute` catches what a field function throws and lists it under `errors`, so even an
  // HttpError from there doesn't set the HTTP status.
  return json(await execute({ schema, document, rootValue, contextValue, variableValues: variables }));
}
