import { useEffect } from 'react';
import { useStore } from 'react-redux';
import { getCookerWarning } from '@/base/catalogue/cookerStatus';
import { isOfLostAppliance } from '@/devices/alerts/queue/alertTable';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { deviceSelector } from '@/state/device/selectors';
import { errorIsShow, errors } from '@/state/globalError/selectors';
import type { RootState } from '@/state/slices';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/** An alert that is taken back within this time is never seen. */
const SETTLE_MS = 250;
/** When the drawer could not be drawn. */
const RETRY_MS = 5000;

/** Whether an alert had to wait until its reason was gone, or its appliance. */
function isOver(state: RootState, id: string): boolean {
  const { code = '', deviceId } = errors(state)[id] ?? {};
  if (isOfLostAppliance(state, { code, deviceId })) return true;
  const warning = getCookerWarning(deviceSelector(state, { deviceId }) ?? {});
  return code.startsWith('ow_') && warning !== undefined && code !== `ow_${warning}`;
}

/** Shows the alerts that wait, one after the other: the next when the last one has been closed. Draws nothing itself. */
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
    }, SETTLE_MS);
    return () => clearTimeout(timer);
  }, [nextId, isShow, getState, setShowKey, toggleShow, deleteError]);
  return null;
}
