import { ApolloLink } from '@apollo/client';
import { ServerError } from '@apollo/client/errors';
import { HttpLink } from '@apollo/client/link/http';
import { catchError, of, tap, throwError, timeout } from 'rxjs';
import { config } from '@/base/config';
import { normalizeTokenError } from '@/cloud/graphql/realtime/protocol';
import { TIME_LIMIT_MS } from '@/cloud/rest/http';
import { isServerFailure, serverErrors } from '@/state/network/serverErrors';

const transport = new HttpLink({ uri: () => config.GRAPHQL_ENDPOINT });

/**
 * Returns the GraphQL errors of a response with status 401, with which the service rejects a token. Undefined for other
 * errors, such as network failures.
 */
function readUnauthorizedResponse(error: unknown): ApolloLink.Result | undefined {
  if (!ServerError.is(error) || error.statusCode !== 401) return undefined;
  try {
    const answer = JSON.parse(error.bodyText);
    // Use the app's message for rejected tokens, because this service words them differently.
    return Array.isArray(answer.errors)
      ? { ...answer, errors: answer.errors.map(normalizeTokenError) }
      : undefined;
  } catch {
    return undefined;
  }
}

export const httpLink = new ApolloLink((operation, forward) =>
  transport.request(operation, forward).pipe(
    // Time limit for the response. Without it, a request that hangs would also block later identical queries, because
    // the client lets them wait for the same request.
    timeout({ first: operation.getContext().timeLimitMs ?? TIME_LIMIT_MS }),
    tap({
      next: serverErrors.reset,
      error: (error) => ServerError.is(error) && isServerFailure(error.statusCode) && serverErrors.add(),
    }),
    catchError((error) => {
      const unauthorizedResult = readUnauthorizedResponse(error);
      return unauthorizedResult ? of(unauthorizedResult) : throwError(() => error);
    }),
  ),
);
