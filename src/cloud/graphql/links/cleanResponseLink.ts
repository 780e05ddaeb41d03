import { ApolloLink } from '@apollo/client';
import type { GraphQLFormattedError } from 'graphql';
import { map } from 'rxjs';
import { isRecord } from '@/base/isRecord';
import { graphqlLog } from '@/base/log';
import { markIncomplete, removeNulls } from '@/cloud/removeNulls';

/** Returns the list and index of the incomplete record to which an error refers. */
function findRecord(data: unknown, { path = [] }: GraphQLFormattedError) {
  let value = data;
  for (const step of path) {
    if (typeof step === 'number') return Array.isArray(value) ? { list: value, place: step } : undefined;
    value = isRecord(value) ? value[step] : undefined;
  }
  return undefined;
}

/**
 * Removes the errors of incomplete records, so that the complete records of the same list can be used. If a list has no
 * complete record, the response still counts as failed. Otherwise it would look like an empty list.
 */
function ignoreIncompleteRecords(
  result: ApolloLink.Result,
  operation: string | undefined,
): ApolloLink.Result {
  const { errors = [], ...answer } = result;
  const broken = new Map<unknown[], Set<number>>();
  for (const error of errors) {
    const { list, place } = findRecord(result.data, error) ?? {};
    if (!list || place === undefined) return result;
    broken.set(list, (broken.get(list) ?? new Set()).add(place));
  }
  if ([...broken].some(([list, places]) => places.size === list.length)) return result;
  for (const list of broken.keys()) markIncomplete(list);
  for (const error of errors) graphqlLog.error('GraphQL Error:', error, { operation });
  return answer;
}

/**
 * Removes nulls and errors of incomplete records from responses. An operation's `onAnswer` receives the original data,
 * because copies in the cache don't record which lists are incomplete.
 */
export const cleanResponseLink = new ApolloLink((operation, forward) =>
  forward(operation).pipe(
    map((answer) => {
      const result = ignoreIncompleteRecords(answer, operation.operationName);
      removeNulls(result.data, { source: operation.operationName ?? 'GraphQL' });
      operation.getContext().onAnswer?.(result.data);
      return result;
    }),
  ),
);
