import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { useApplianceStateHandler } from '@/cooking/oven/useApplianceStateHandler';
import { returnToControl } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppSelector } from '@/state/access/hooks';
import type { StartCook } from '@/state/device/actions';
import type { DeviceRecord, ProbeRecord } from '@/state/device/types';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useOwnDialog } from '@/ui/shared/modal/useOwnDialog';
import { useIsShown } from '@/ui/shared/useIsShown';
import { followLeftOvenCook, type SentOvenCook } from './leftOvenCook';
import { getOvenStart, type KeptOvenCook, withProbeTarget } from './ovenStart';

interface Options {
  cook: KeptOvenCook;
  modelNumber: string;
  /** The target may have been changed while it cooked, which nobody has kept. */
  isTargetUnsure?: boolean;
  /** What the new cook's entry holds beside the settings. */
  historyData?: object;
  start: (
    prepare: () => Promise<StartCook>,
    onStarted: (sessionId: string) => unknown,
    cook: unknown,
  ) => Promise<void>;
  /** Tells of the success, and opens the new cook for those who still look. */
  show: (open: () => void) => Promise<void>;
}

/** An oven has answered when its cook is followed. */
const ACCEPTED = { data: {} };

/** Cooks on an oven what was kept of a cook. The oven may wait for somebody to press Start on it. */
export function useOvenAgain({
  cook,
  modelNumber,
  isTargetUnsure = false,
  historyData,
  start,
  show,
}: Options) {
  const { type, data } = cook;
  const own = useOwnDialog();
  const isShown = useIsShown();

  /** The oven has taken it, and hasn't begun yet. */
  const [sentCook, setSentCook] = useState<SentOvenCook>();
  const { deviceId = '', sessionId = '' } = sentCook ?? {};
  const hasCook = useAppSelector((state) => !!uniqueProcessSelector(state, { processId: sessionId }));
  useEffect(() => {
    // Called off before it began: the oven's next cook may be anybody's.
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
  // Where the oven has told of the cook, the question for its Start key stays open by itself.
  const leave = useEffectEvent(() => sentCook && !hasCook && followLeftOvenCook(sentCook));
  useEffect(() => () => void leave(), []);

  async function ask() {
    const chosen: { device?: DeviceRecord; probe?: ProbeRecord; target?: number } = {};
    await own(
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
      await own(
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
        await own(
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
    const wanted = chosen.target ? withProbeTarget(cook, chosen.target) : cook;
    const settings = getOvenStart(wanted, chosen.probe?.address);
    await start(
      async () => ({ deviceId: ovenId, data: settings, historyData }),
      (newSession) => {
        const sent = { deviceId: ovenId, sessionId: newSession };
        if (isShown()) setSentCook(sent);
        else followLeftOvenCook(sent);
      },
      [ovenId, chosen.probe?.address, wanted],
    );
  }

  const isChoosing = useRef(false);
  return {
    hasCook,
    /** The first drawer may take a moment to load, and a second one would start a second cook. */
    async choose() {
      if (isChoosing.current) return;
      isChoosing.current = true;
      await ask().finally(() => {
        isChoosing.current = false;
      });
    },
  };
}
