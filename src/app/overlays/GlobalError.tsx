import { useEffect } from 'react';
import { useStore } from 'react-redux';
import { getCookerWarning } from '@/base/catalogue/cookerStatus';
import { isAboutRemovedAppliance } from '@/devices/alerts/queue/alertTable';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { deviceSelector } from '@/state/device/selectors';
import { errorIsShow, errors } from '@/state/globalError/selectors';
import type { RootState } from '@/state/slices';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/** Delay in ms before an alert is shown. Alerts that are withdrawn sooner never appear. */
const ALERT_DELAY_MS = 250;
/** Delay in ms before an alert is shown again if its drawer failed to render. */
const RETRY_MS = 5000;

/** Whether a waiting alert no longer applies: its cause is gone, or its appliance was removed. */
function isOver(state: RootState, id: string): boolean {
  const { code = '', deviceId } = errors(state)[id] ?? {};
  if (isAboutRemovedAppliance(state, { code, deviceId })) return true;
  const warning = getCookerWarning(deviceSelector(state, { deviceId }) ?? {});
  return code.startsWith('ow_') && warning !== undefined && code !== `ow_${warning}`;
}

/** Shows the queued alerts one at a time, each after the previous one was closed. Renders nothing itself. */
export default function GlobalError() {
  const { getState } = useStore<RootState>();
  const { setShowKey, toggleShow, deleteError } = useSliceActions('GlobalError');
  const nextId = useAppSelector((state) => Object.keys(errors(state))[0]);
  const isShow = useAppSelector(errorIsShow);

  useEffect(() => {
    if (nextId === undefined || isShow) return;
    const timer = setTimeout(async () => {
      if (isOver(getState(), nextId)) {
        deleteError(nextId);
        return;
      }
      setShowKey(nextId);
      toggleShow(true);
      const { failed } = await modalPortal.show('GlobalErrorDrawer').promise;
      if (failed) await new Promise((resolve) => setTimeout(resolve, RETRY_MS));
      else deleteError(nextId);
      toggleShow(false);
    }, ALERT_DELAY_MS);
    return () => clearTimeout(timer);
  }, [nextId, isShow, getState, setShowKey, toggleShow, deleteError]);
  return null;
}
