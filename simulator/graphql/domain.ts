import { GraphQLError } from 'graphql';
import type { Cloud } from '../cloud.ts';
import type { Caller } from '../identity/tokens.ts';

export interface Context {
  cloud: Cloud;
  caller: Caller;
}

/** A part of the schema: its types, and a function for each root field. Fields of an answer may be functions too. */
export interface Domain {
  types: string;
  // The schema has checked the arguments before a function sees them.
  // biome-ignore lint/suspicious/noExplicitAny: each field has arguments of its own
  fields: Record<string, (args: any, context: Context) => unknown>;
}

export function refuse(message: string): never {
  throw new GraphQLError(message);
}

interface PageArguments {
  limit?: number | null;
  after?: string | null;
}

/** A page of a list; the cursor is the place of the next entry. */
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
