import type { ErrorLike, OperationVariables, TypedDocumentNode } from '@apollo/client';
import { useState } from 'react';
import { useGraphqlClient } from '@/cloud/graphql/hooks';
import { ensureBasketChangesSent } from './changes/sendBasketChanges';
import { loadCurrentBasket } from './updateBasket';

/**
 * Returns a function that sends a change of the basket to the service, and then reloads the basket on all screens that
 * show it. It also reloads the basket after an error, because another phone may have changed it.
 */
export function useBasketChange<Data, Variables extends OperationVariables>(
  mutation: TypedDocumentNode<Data, Variables>,
  onError?: (error: ErrorLike) => void,
) {
  const client = useGraphqlClient();
  const [isRunning, setRunning] = useState(false);
  const [error, setError] = useState<ErrorLike>();

  /** Resolves with the service's response once the basket has been reloaded. Undefined if the change failed. */
  async function change(variables: Variables): Promise<Data | undefined> {
    const read = () => loadCurrentBasket(client).catch(() => undefined);
    setError(undefined);
    setRunning(true);
    try {
      // Send earlier changes first. Otherwise a removal that is still pending could remove a recipe that the user adds
      // again now.
      await ensureBasketChangesSent();
      const { data } = await client.mutate({
        mutation: mutation as TypedDocumentNode<Data, OperationVariables>,
        variables,
      });
      await read();
      return data as Data;
    } catch (reason) {
      setError(reason as ErrorLike);
      onError?.(reason as ErrorLike);
      read();
      return undefined;
    } finally {
      setRunning(false);
    }
  }
  return {
    change,
    /** True while the change is sent and the basket is reloaded. */
    isRunning,
    error,
    reset: () => setError(undefined),
  };
}
