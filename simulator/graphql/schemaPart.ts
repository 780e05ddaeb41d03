import { GraphQLError } from 'graphql';
import type { Cloud } from '../cloud.ts';
import type { Caller } from '../identity/tokens.ts';

export interface RequestContext {
  cloud: Cloud;
  caller: Caller;
}

/**
 * A part of the schema: its types, and a function for each root field. Fields of the returned objects may be functions,
 * too.
 */
export interface SchemaPart {
  types: string;
  // The arguments have been validated against the schema.
  // biome-ignore lint/suspicious/noExplicitAny: each field has its own arguments
  fields: Record<string, (args: any, context: RequestContext) => unknown>;
}

export function throwGraphqlError(message: string): never {
  throw new GraphQLError(message);
}

interface PageArguments {
  limit?: number | null;
  after?: string | null;
}

/** Returns a page of a list. The cursor is the index of the next item. */
export function pageOf<Item>(items: Item[], { limit, after }: PageArguments) {
  const start = Number(after) || 0;
  const end = start + (limit ?? 20);
  const has_more = end < items.length;
  return {
    items: items.slice(start, end),
    after: has_more ? String(end) : null,
    has_more,
    total: items.length,
  };
}
