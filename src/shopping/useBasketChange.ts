import type { ErrorLike, OperationVariables, TypedDocumentNode } from '@apollo/client';
import { useState } from 'react';
import { useClient } from '@/cloud/graphql/hooks';
import { finishChanges } from './changes/sendChanges';
import { loadCurrentBasket } from './updateBasket';

/**
 * A change of the basket that the service makes: every screen that shows the basket reads it again. Also after a refusal, as another
 * phone may have changed it.
 */
export function useBasketChange<Data, Variables extends OperationVariables>(
  mutation: TypedDocumentNode<Data, Variables>,
  onError?: (error: ErrorLike) => void,
) {
  const client = useClient();
  const [isRunning, setRunning] = useState(false);
  const [error, setError] = useState<ErrorLike>();

  /** Gives the service's answer once the basket has been read; nothing when the change failed. */
  async function change(variables: Variables): Promise<Data | undefined> {
    const read = () => loadCurrentBasket(client).catch(() => undefined);
    setError(undefined);
    setRunning(true);
    try {
      // A recipe that was taken off just now and is added again would else go once more.
      await finishChanges();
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
    /** Until the basket has been read, too. */
    isRunning,
    error,
    reset: () => setError(undefined),
  };
}
