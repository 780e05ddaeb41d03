import { ApolloLink } from '@apollo/client';
import { ServerError } from '@apollo/client/errors';
import { HttpLink } from '@apollo/client/link/http';
import { catchError, of, throwError, timeout } from 'rxjs';
import { config } from '@/base/config';
import { nameRefusedToken } from '@/cloud/graphql/realtime/protocol';
import { TIME_LIMIT_MS } from '@/cloud/rest/http';

const transport = new HttpLink({ uri: () => config.GRAPHQL_ENDPOINT });

/** The service refuses a token with status 401 and GraphQL errors, which are an answer and no failed transport. */
function readRefusal(error: unknown): ApolloLink.Result | undefined {
  if (!ServerError.is(error) || error.statusCode !== 401) return undefined;
  try {
    const answer = JSON.parse(error.bodyText);
    // Its words are the service's own.
    return Array.isArray(answer.errors)
      ? { ...answer, errors: answer.errors.map(nameRefusedToken) }
      : undefined;
  } catch {
    return undefined;
  }
}

export const httpLink = new ApolloLink((operation, forward) =>
  transport.request(operation, forward).pipe(
    // The client lets equal queries wait for the one that is under way.
    timeout({ first: operation.getContext().timeLimitMs ?? TIME_LIMIT_MS }),
    catchError((error) => {
      const refusal = readRefusal(error);
      return refusal ? of(refusal) : throwError(() => error);
    }),
  ),
);
