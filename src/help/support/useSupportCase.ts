import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { SupportCase } from '@/state/help/types';
import { useOwnRequest } from '@/state/hooks/useOwnRequest';

export function useSupportCase() {
  const { saveSalesforceCase } = useSliceActions('Help');
  const { loading, data, error, send } = useOwnRequest(
    useAppSelector(({ Help }) => Help.salesforceCaseState),
  );
  return {
    isSending: loading,
    isSent: Boolean(data),
    hasFailed: Boolean(error),
    send: (supportCase: SupportCase) => send(() => saveSalesforceCase(supportCase)),
  };
}
