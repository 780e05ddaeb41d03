import { ApolloLink } from '@apollo/client';
import { Observable } from 'rxjs';

/** In ms, for operations that name no time of their own. */
export const GENERAL_DEBOUNCE_TIMEOUT = 300;

/**
 * Ends an operation that a later one replaced, so that its optimistic result is withdrawn. Nothing failed: callers log it
 * and never show it.
 */
export class SupersededError extends Error {
  constructor(operationName = 'An operation') {
    super(`${operationName} was replaced by a later one`);
  }
}

/** How to end the operation that waits, by burst. */
const waiting = new Map<string, () => void>();

/**
 * Holds operations whose context names a `debounceKey` and sends only the last of a burst. A burst has one key and one
 * target, so likes of two recipes both arrive.
 */
export const debounceLink = new ApolloLink((operation, forward) => {
  const { debounceKey, debounceTimeout = GENERAL_DEBOUNCE_TIMEOUT } = operation.getContext();
  if (!debounceKey) return forward(operation);
  const { comment_id, recipe_id } = operation.variables;
  const burst = `${debounceKey} ${comment_id ?? recipe_id}`;

  return new Observable((observer) => {
    waiting.get(burst)?.();
    const supersede = () => observer.error(new SupersededError(operation.operationName));
    const timer = setTimeout(() => {
      waiting.delete(burst);
      forward(operation).subscribe(observer);
    }, debounceTimeout);
    waiting.set(burst, supersede);
    return () => {
      clearTimeout(timer);
      if (waiting.get(burst) === supersede) waiting.delete(burst);
    };
  });
});
