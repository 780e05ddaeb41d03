import { useEffect, useEffectEvent, useState } from 'react';
import type { ApplianceRequestState } from '@/state/access/applianceRequestState';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isBtConnectedSelector } from '@/state/device/selectors';
import { useFinished } from '@/ui/shared/useFinished';
import { useStartedRequest } from './useStartedRequest';

interface Transfer {
  deviceId: string;
  fileName: 'config' | 'serverCertificate';
  /** Request that follows a successful transfer. */
  next: {
    record: ApplianceRequestState | undefined;
    begin: (requestId: string) => void;
    /** Tells the user that the file has arrived. */
    message: string;
  };
}

/**
 * Returns a function that sends a file to an appliance, and the state of the transfer. If the screen is still open
 * after the transfer, the request `next` is sent.
 */
export function useFileTransfer({ deviceId, fileName, next }: Transfer) {
  const { fileTransfer } = useSliceActions('Bluetooth');
  const record = useAppSelector(({ Bluetooth }) => Bluetooth.fileTransferState);
  const transfer = useStartedRequest(record);
  const followUp = useStartedRequest(next.record);
  const [message, setMessage] = useState<string>();

  const startFollowUp = useEffectEvent(() => {
    setMessage(next.message);
    followUp.begin(next.begin);
  });
  useEffect(() => {
    if (transfer.hasSucceeded) startFollowUp();
  }, [transfer.hasSucceeded]);

  const isNear = useAppSelector((state) => Boolean(isBtConnectedSelector(state, { deviceId })));
  // Remove the message when the appliance has reconnected.
  useFinished(!isNear, () => followUp.hasSucceeded && setMessage(undefined));

  return {
    isTransferring: transfer.isRunning,
    isFollowedUp: followUp.isRunning,
    /** Whether a request is running, even one of another screen: a new transfer would cancel it. */
    isBusy: Boolean(record?.loading || next.record?.loading),
    message,
    error: transfer.error ?? followUp.error,
    begin() {
      // Remove the result of the previous attempt.
      setMessage(undefined);
      followUp.forget();
      transfer.begin((requestId) => fileTransfer({ deviceId, fileName, requestId }));
    },
  };
}
