import { useEffect, useEffectEvent, useState } from 'react';
import type { ApplianceRequest } from '@/state/access/applianceRequest';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isBtConnectedSelector } from '@/state/device/selectors';
import { useFinished } from '@/ui/shared/useFinished';
import { useBegunRequest } from './useBegunRequest';

interface Transfer {
  deviceId: string;
  fileName: 'config' | 'serverCertificate';
  /** What the appliance needs when it has the file. */
  next: {
    record: ApplianceRequest | undefined;
    begin: (requestId: string) => void;
    /** Says that it has the file. */
    message: string;
  };
}

/** Brings a file onto an appliance and then, if the screen is still open, does what must follow. */
export function useTransfer({ deviceId, fileName, next }: Transfer) {
  const { fileTransfer } = useSliceActions('Bluetooth');
  const record = useAppSelector(({ Bluetooth }) => Bluetooth.fileTransferState);
  const transfer = useBegunRequest(record);
  const followUp = useBegunRequest(next.record);
  const [message, setMessage] = useState<string>();

  const goOn = useEffectEvent(() => {
    setMessage(next.message);
    followUp.begin(next.begin);
  });
  useEffect(() => {
    if (transfer.hasSucceeded) goOn();
  }, [transfer.hasSucceeded]);

  const isNear = useAppSelector((state) => Boolean(isBtConnectedSelector(state, { deviceId })));
  // It is back.
  useFinished(!isNear, () => followUp.hasSucceeded && setMessage(undefined));

  return {
    isTransferring: transfer.isRunning,
    isFollowedUp: followUp.isRunning,
    /** A new transfer would end one that somebody else has begun. */
    isBusy: Boolean(record?.loading || next.record?.loading),
    message,
    error: transfer.error ?? followUp.error,
    begin() {
      // What became of the last try says nothing of this one.
      setMessage(undefined);
      followUp.forget();
      transfer.begin((requestId) => fileTransfer({ deviceId, fileName, requestId }));
    },
  };
}
