import { useState } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { SupportCase } from '@/state/help/types';

/** Writes to the support. What became of other cases, as those of an earlier visit, isn't told. */
export function useSupportCase() {
  const { saveSalesforceCase } = useSliceActions('Help');
  const { loading = false, data } = useAppSelector(({ Help }) => Help.salesforceCaseState);
  const [isOwn, setOwn] = useState(false);
  const isOver = isOwn && !loading;
  return {
    /** Also while an earlier case is on its way: there is one at a time. */
    isSending: loading,
    isSent: isOver && Boolean(data),
    hasFailed: isOver && !data,
    send(supportCase: SupportCase) {
      saveSalesforceCase(supportCase);
      setOwn(true);
    },
  };
}
