import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { useApplianceStateHandler } from '@/cooking/oven/useApplianceStateHandler';
import { returnToControl } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppSelector } from '@/state/access/hooks';
import type { StartCookCommand } from '@/state/device/actions';
import type { DeviceRecord, ProbeRecord } from '@/state/device/types';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';
import { useIsMounted } from '@/ui/shared/useIsMounted';
import { getRepeatedCookPayload, type StoredOvenCook, withProbeTarget } from './ovenStart';
import { followPendingOvenCook, type SentOvenCook } from './pendingOvenCook';

interface Options {
  cook: StoredOvenCook;
  modelNumber: string;
  /**
   * Whether to ask for the target temperature, because it may have been changed during the earlier cook. Such changes
   * aren't stored.
   */
  isTargetUnsure?: boolean;
  /** Further fields of the new cook's history entry. */
  historyData?: object;
  start: (
    prepare: () => Promise<StartCookCommand>,
    onStarted: (sessionId: string) => unknown,
    cook: unknown,
  ) => Promise<void>;
  /**
   * Tells the user that the cook has started. Calls `open` to show the new cook, but only if the user is still on the
   * page.
   */
  show: (open: () => void) => Promise<void>;
}

/** Outcome of the start command for `useApplianceStateHandler`: the oven has accepted the cook. */
const ACCEPTED = { data: {} };

/**
 * Returns a function that repeats a stored cook on an oven that the user chooses. The oven may wait until the user
 * presses Start on it.
 */
export function useRepeatOvenCook({
  cook,
  modelNumber,
  isTargetUnsure = false,
  historyData,
  start,
  show,
}: Options) {
  const { type, data } = cook;
  const closeDialogWithView = useCloseDialogWithView();
  const isShown = useIsMounted();

  /** The cook that the oven has accepted but not begun. */
  const [sentCook, setSentCook] = useState<SentOvenCook>();
  const { deviceId = '', sessionId = '' } = sentCook ?? {};
  const hasCook = useAppSelector((state) => !!uniqueProcessSelector(state, { processId: sessionId }));
  useEffect(() => {
    // Forget a cook that was cancelled before it began: the oven's next cook may be another user's.
    if (hasCook) return () => setSentCook(undefined);
  }, [hasCook]);
  useApplianceStateHandler({
    deviceId,
    hasActiveCook: hasCook,
    startCookResponse: ACCEPTED,
    onSuccess() {
      if (!sentCook) return;
      setSentCook(undefined);
      void show(() => returnToControl(SCREENS.OVEN_CONTROL, { deviceId }));
    },
  });
  // If the user leaves before the oven has reported the cook, keep following it. After the report, the dialog that asks
  // for Start stays open anyway.
  const followSentCook = useEffectEvent(() => sentCook && !hasCook && followPendingOvenCook(sentCook));
  useEffect(() => () => void followSentCook(), []);

  async function chooseOvenAndProbe() {
    const chosen: { device?: DeviceRecord; probe?: ProbeRecord; target?: number } = {};
    await closeDialogWithView(
      modalPortal.show('SelectDeviceDrawer', {
        modelNumber,
        onDeviceSelected: (device) => {
          chosen.device = device;
        },
      }),
    ).promise;
    const ovenId = chosen.device?.device_id;
    if (!ovenId || !isShown()) return;
    if (data.probe?.probe_address) {
      const methods = data.cooking_methods?.map(({ cooking_method }) => cooking_method).join(', ');
      await closeDialogWithView(
        modalPortal.show('ScanProbesDrawer', {
          deviceId: ovenId,
          analyticsComponentContent: (type === COOKING_CATEGORY.PRESET && data.preset?.path) || methods,
          onProbeSelected: (probe) => {
            chosen.probe = probe;
          },
        }),
      ).promise;
      if (!chosen.probe || !isShown()) return;
      if (isTargetUnsure && data.probe.target_temp) {
        await closeDialogWithView(
          modalPortal.show('TargetTemperatureModal', {
            initialTemperature: data.probe.target_temp,
            onPress: (target) => {
              chosen.target = target;
            },
          }),
        ).promise;
        if (!chosen.target || !isShown()) return;
      }
    }
    const cookToStart = chosen.target ? withProbeTarget(cook, chosen.target) : cook;
    const settings = getRepeatedCookPayload(cookToStart, chosen.probe?.address);
    await start(
      async () => ({ deviceId: ovenId, data: settings, historyData }),
      (newSession) => {
        const sent = { deviceId: ovenId, sessionId: newSession };
        if (isShown()) setSentCook(sent);
        else followPendingOvenCook(sent);
      },
      [ovenId, chosen.probe?.address, cookToStart],
    );
  }

  const isChoosing = useRef(false);
  return {
    hasCook,
    /** Lets the user choose an oven, and a probe if the cook needs one. Then starts the cook. */
    async choose() {
      // Ignore a second press while the first drawer is loading. It would start a second cook.
      if (isChoosing.current) return;
      isChoosing.current = true;
      await chooseOvenAndProbe().finally(() => {
        isChoosing.current = false;
      });
    },
  };
}
