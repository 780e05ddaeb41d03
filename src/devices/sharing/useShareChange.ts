import type { OperationVariables, TypedDocumentNode } from '@apollo/client';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { toasts } from '@/ui/design/toast/toasts';
import { useShareMutation } from './useShareMutation';

interface Reactions {
  /** Title of the message that appears if the change fails. The service's own explanation is below it. */
  error: string;
  onCompleted: () => void;
  /**
   * Whether to load the list of shared appliances again afterwards. Set this to false if the change doesn't affect the
   * list.
   */
  refetches?: boolean;
}

/**
 * Returns a function that requests a change from the sharing service, and whether the request is running. If the change
 * fails, a message says why, and the user can try again.
 */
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
