import type { OperationVariables, TypedDocumentNode } from '@apollo/client';
import { useMutation } from '@/cloud/graphql/hooks';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { toasts } from '@/ui/design/toast/toasts';

interface Reactions {
  /** What a toast says when the service refuses, above the service's own words. */
  error: string;
  onCompleted: () => void;
  /** Off where the list of shares stays as it is. */
  refetches?: boolean;
}

/** Asks the sharing service for a change. Where it fails the person is told, and can try again. */
export function useShareChange<Data, Variables extends OperationVariables>(
  document: TypedDocumentNode<Data, Variables>,
  { error, onCompleted, refetches = true }: Reactions,
) {
  const [change, { loading }] = useMutation(document, {
    refetchQueries: refetches ? ['GetSharedDevices'] : [],
    onCompleted,
    onError: (failure) =>
      toasts.show({
        type: 'custom',
        text1: error,
        text2: getServiceErrorText(failure),
        props: { type: 'error', icon: 'caution' },
      }),
  });
  return [(variables: Variables) => void change({ variables }), loading] as const;
}
