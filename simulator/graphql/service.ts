import { buildSchema, type DocumentNode, execute, GraphQLError, parse, validate } from 'graphql';
import type { Cloud } from '../cloud.ts';
import { type Answer, type Call, json, Refusal, readJson } from '../frame/http.ts';
import { type Caller, readIdToken } from '../identity/tokens.ts';
import { activities } from './activities.ts';
import { baskets } from './baskets.ts';
import { comments } from './comments.ts';
import { cooks } from './cooks.ts';
import type { Domain } from './domain.ts';
import { homeFeed } from './homeFeed.ts';
import { people } from './people.ts';
import { recipes } from './recipes.ts';
import { sharing } from './sharing.ts';

const domains: Domain[] = [people, recipes, sharing, cooks, baskets, homeFeed, comments, activities];

export const schema = buildSchema(`
  type Query
  type Mutation
  type Subscription
  ${domains.map(({ types }) => types).join('\n')}`);

export const rootValue = Object.assign({}, ...domains.map(({ fields }) => fields));

/** The authoriser's answer to a token. */
export function authorize(cloud: Cloud, token: string | undefined): Caller {
  try {
    return readIdToken(cloud, token ?? '');
  } catch {
    throw new Refusal(401, 'UnauthorizedException', 'Unauthorized');
  }
}

/** An operation that fits the schema, or all that is wrong with it. */
export function readDocument(query: unknown): DocumentNode | readonly GraphQLError[] {
  if (typeof query !== 'string') return [new GraphQLError('The request holds no query')];
  try {
    const document = parse(query);
    const errors = validate(schema, document);
    return errors.length > 0 ? errors : document;
  } catch (error) {
    if (error instanceof GraphQLError) return [error];
    throw error;
  }
}

export const graphqlFailure = ({ status, code, message }: Refusal) =>
  json({ errors: [{ errorType: code, message }] }, status);

/** "GetHomeFeed": what switches and lists of requests call an operation by. */
export function nameOperation(call: Call): string | undefined {
  const [, name] = /"\s*(?:query|mutation)\s+(\w+)/.exec(call.body.toString()) ?? [];
  return name;
}

export async function answerGraphql(call: Call, path: string, cloud: Cloud): Promise<Answer> {
  if (path !== '/' || call.method !== 'POST') throw new Refusal(404, 'NotFound');
  const contextValue = { cloud, caller: authorize(cloud, call.headers.authorization) };
  const { query, variables } = (readJson(call) ?? {}) as {
    query?: unknown;
    variables?: Record<string, unknown>;
  };
  const document = readDocument(query);
  if (!('kind' in document)) return json({ data: null, errors: document });
  return json(await execute({ schema, document, rootValue, contextValue, variableValues: variables }));
}
