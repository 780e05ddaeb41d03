import { ApolloLink } from '@apollo/client';
import type { GraphQLFormattedError } from 'graphql';
import { map } from 'rxjs';
import { isRecord } from '@/base/isRecord';
import { graphqlLog } from '@/base/log';
import { noteGaps, takeOutNulls } from '@/cloud/soundLists';

/** The list of an answer that an error leads into, and the place there of the record that couldn't be read as a whole. */
function findRecord(data: unknown, { path = [] }: GraphQLFormattedError) {
  let value = data;
  for (const step of path) {
    if (typeof step === 'number') return Array.isArray(value) ? { list: value, place: step } : undefined;
    value = isRecord(value) ? value[step] : undefined;
  }
  return undefined;
}

/**
 * A record that the service can't read as a whole, perhaps for good, takes no others of its list along. Where there are no others, the
 * answer has failed: nobody could tell what the service lacks from what there isn't.
 */
function forgiveRecords(result: ApolloLink.Result, operation: string | undefined): ApolloLink.Result {
  const { errors = [], ...answer } = result;
  const broken = new Map<unknown[], Set<number>>();
  for (const error of errors) {
    const { list, place } = findRecord(result.data, error) ?? {};
    if (!list || place === undefined) return result;
    broken.set(list, (broken.get(list) ?? new Set()).add(place));
  }
  if ([...broken].some(([list, places]) => places.size === list.length)) return result;
  for (const list of broken.keys()) noteGaps(list);
  for (const error of errors) graphqlLog.error('GraphQL Error:', error, { operation });
  return answer;
}

/** Lets in what is sound. An operation's `onAnswer` hears the data as it came, which the cache copies: copies say nothing of gaps. */
export const soundLink = new ApolloLink((operation, forward) =>
  forward(operation).pipe(
    map((answer) => {
      const result = forgiveRecords(answer, operation.operationName);
      takeOutNulls(result.data, { source: operation.operationName ?? 'GraphQL' });
      operation.getContext().onAnswer?.(result.data);
      return result;
    }),
  ),
);
