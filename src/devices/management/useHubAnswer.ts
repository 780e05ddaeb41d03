import { useEffect, useEffectEvent, useState } from 'react';
import { getRequestId } from '@/devices/protocol/requestId';
import { useCommandResponse } from '@/state/commandCenter/useCommandResponse';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';

interface Options {
  deviceId: string;
  /** Whether this answer is the one to wait for; any is, without it. */
  isDone?: (data: unknown) => boolean;
  /** Called when the hub has done what it was told, just before the dialog closes. */
  onDone?: () => void;
}

/** Follows the command of a dialog, which closes when the hub has done it and says why when it hasn't. */
export function useHubAnswer({ deviceId, isDone, onDone }: Options) {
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
