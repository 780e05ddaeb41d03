/*
 * Sends a support case through the Help slice and reduces the state of that request to three
 * flags.
 */
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { SupportCase } from '@/state/help/types';
import { useFormRequest } from '@/state/hooks/useFormRequest';

export function useSupportCase() {
  const { saveSalesforceCase } = useSliceActions('Help');
  const { loading, data, error, send } = useFormRequest(
    useAppSelector(({ Help }) => Help.salesforceCaseState),
  );
  return {
    isSending: loading,
    isSent: Boolean(data),
    hasFailed: Boolean(error),
    // The action is wrapped in a function, so nothing is dispatched until `useFormRequest` calls
    // it.
    send: (supportCase: SupportCase) => send(() => saveSalesforceCase(supportCase)),
  };
}
