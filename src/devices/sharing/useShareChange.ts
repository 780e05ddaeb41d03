import type { OperationVariables, TypedDocumentNode } from '@apollo/client';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { toasts } from '@/ui/design/toast/toasts';
import { useShareMutation } from './useShareMutation';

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
  { error, ...reactions }: Reactions,
) {
  const [change, { loading }] = useShareMutation(document, {
    ...reactions,
    onError: (failure) =>
      toasts.show({
        type: 'custom',
        text1: error,
        text2: getServiceErrorText(failure),
        props: { type: 'error', icon: 'caution' },
      }),
  });
  return [(variables: Variables) => void change(variables), loading] as const;
}
