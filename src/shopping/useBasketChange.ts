import type { ErrorLike, OperationVariables, TypedDocumentNode } from '@apollo/client';
import { useState } from 'react';
import { useClient, useMutation } from '@/cloud/graphql/hooks';
import { loadCurrentBasket } from './updateBasket';

/**
 * A change of the basket, which is never made on the phone: every screen that shows the basket reads it again. Also after a
 * refusal, as another phone may have changed it.
 */
export function useBasketChange<Data, Variables extends OperationVariables>(
  document: TypedDocumentNode<Data, Variables>,
  onError?: (error: ErrorLike) => void,
) {
  const client = useClient();
  const [send, { loading, error, reset }] = useMutation(
    document as TypedDocumentNode<Data, OperationVariables>,
    { onError },
  );
  const [isRunning, setRunning] = useState(false);

  /** Gives the service's answer once the basket has been read; nothing when the change failed. */
  async function change(variables: Variables, onAnswer?: (data: Data) => void): Promise<Data | undefined> {
    const read = () => loadCurrentBasket(client).catch(() => undefined);
    setRunning(true);
    try {
      const data = (await send({ variables })).data as Data;
      onAnswer?.(data);
      await read();
      return data;
    } catch {
      read();
      return undefined;
    } finally {
      setRunning(false);
    }
  }
  return {
    change,
    /** Until the service has answered. */
    isSending: loading,
    /** Until the basket has been read, too. */
    isRunning,
    error,
    reset,
  };
}
