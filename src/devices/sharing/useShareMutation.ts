/*
 * Sends a change to a share and tracks its progress and failure for the calling view. Each call
 * clears the previous error first. After a success the list's refetch is started but not awaited,
 * so `onCompleted` may run before the new list has arrived.
 */
import type { ErrorLike, OperationVariables, TypedDocumentNode } from '@apollo/client';
import { useState } from 'react';
import { useGraphqlClient } from '@/cloud/graphql/hooks';
import { refetchSharedDevices } from '@/cloud/graphql/refetchSharedDevices';
import { changeShare } from './changeShare';

interface Reactions {
  onCompleted: () => void;
  onError?: (failure: ErrorLike) => void;
  /**
   * Whether to load the list of shared appliances again afterwards. Set this to false if the change doesn't affect the
   * list.
   */
  refetches?: boolean;
}

export function useShareMutation<Data, Variables extends OperationVariables>(
  document: TypedDocumentNode<Data, Variables>,
  { onCompleted, onError, refetches = true }: Reactions,
) {
  const client = useGraphqlClient();
  const [loading, setLoading] = useState(false);
  const [error, setError] = useState<ErrorLike>();

  async function change(variables: Variables): Promise<void> {
    setError(undefined);
    setLoading(true);
    try {
      await changeShare(client, document, variables);
    } catch (failure) {
      setError(failure as ErrorLike);
      onError?.(failure as ErrorLike);
      // Skips the refetch and `onCompleted`, while the finally block still ends the loading state.
      // The promise resolves even so, and callers learn of the failure through `error` or
      // `onError`.
      return;
    } finally {
      setLoading(false);
    }
    if (refetches) refetchSharedDevices(client);
    onCompleted();
  }
  return [change, { loading, error }] as const;
}
