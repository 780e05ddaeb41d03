import { useEffect, useEffectEvent, useState } from 'react';
import { getRequestId } from '@/devices/protocol/requestId';
import { useCommandResponse } from '@/state/commandCenter/useCommandResponse';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';

interface Options {
  deviceId: string;
  /** Whether this is the expected response. If undefined, any response is. */
  isDone?: (data: unknown) => boolean;
  /** Called when the hub has carried out the command, just before the dialog closes. */
  onDone?: () => void;
}

/**
 * Follows the command of a dialog. Closes the dialog if the hub has carried out the command, and otherwise returns the
 * error.
 */
export function useHubCommandOutcome({ deviceId, isDone, onDone }: Options) {
  const [requestId, setRequestId] = useState<number>();
  const { data, error, loading = false } = useCommandResponse({ requestId, deviceId });
  const translateError = useErrorTranslation();
  const hide = useDialogHide();

  const finish = useEffectEvent(() => {
    if (isDone && !isDone(data)) return;
    onDone?.();
    hide();
  });
  useEffect(() => {
    if (data) finish();
  }, [data]);
  return {
    makeRequestId() {
      const next = getRequestId('v2');
      setRequestId(next);
      return next;
    },
    isBusy: loading,
    error: translateError(error),
  };
}
