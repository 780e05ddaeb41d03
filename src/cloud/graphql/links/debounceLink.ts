import { ApolloLink } from '@apollo/client';
import { Observable } from 'rxjs';

/** Default delay in ms. */
export const GENERAL_DEBOUNCE_TIMEOUT = 300;

/**
 * Ends an operation that was replaced by a later one, so that its optimistic result is reverted. Callers log this error
 * but don't show it, because nothing has failed.
 */
export class SupersededError extends Error {
  constructor(operationName = 'An operation') {
    super(`${operationName} was replaced by a later one`);
  }
}

/** Functions that cancel the waiting operation of a burst, keyed by burst. */
const waiting = new Map<string, () => void>();

/**
 * Delays operations with a `debounceKey` in their context, and sends only the last of a burst. A burst consists of
 * operations with the same key for the same comment or recipe. So likes of two recipes are both sent.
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
