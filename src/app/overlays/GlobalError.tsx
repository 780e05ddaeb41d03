import { useEffect } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { errorIsShow, errors } from '@/state/globalError/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/** An alert that is taken back within this time is never seen. */
const SETTLE_MS = 250;
/** When the drawer could not be drawn. */
const RETRY_MS = 5000;

/** Shows the alerts that wait, one after the other: the next when the last one has been closed. Draws nothing itself. */
export default function GlobalError() {
  const { setShowKey, toggleShow, deleteError } = useSliceActions('GlobalError');
  const nextId = useAppSelector((state) => Object.keys(errors(state))[0]);
  const isShow = useAppSelector(errorIsShow);

  useEffect(() => {
    if (nextId === undefined || isShow) return;
    const timer = setTimeout(async () => {
      setShowKey(nextId);
      toggleShow(true);
      const { failed } = await modalPortal.show('GlobalErrorDrawer').promise;
      if (failed) await new Promise((resolve) => setTimeout(resolve, RETRY_MS));
      else deleteError(nextId);
      toggleShow(false);
    }, SETTLE_MS);
    return () => clearTimeout(timer);
  }, [nextId, isShow, setShowKey, toggleShow, deleteError]);
  return null;
}
