/*
 * Combines what the probe itself reports with the warning of the running cook, and with whether
 * the user has dismissed that warning. The selector reduces these to flags, and the hook
 * subscribes a component to them.
 */
import { shallowEqual } from 'react-redux';
import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { useAppSelector } from '@/state/access/hooks';
import { probeSelector } from '@/state/device/probeSelectors';
import { recordedIsInsertionWarningDismissedSelector } from '@/state/device/selectors';
import { operatingWarningSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';

interface Cook {
  probeAddress: string;
  sessionId: string | undefined;
}

function probeErrorSelector(state: RootState, { probeAddress, sessionId }: Cook) {
  const probe = probeSelector(state, { probeAddress });
  const warning = operatingWarningSelector(state, { sessionId });
  const isDismissed = recordedIsInsertionWarningDismissedSelector(state, { recordedDataId: sessionId });
  // Either source is enough. An unknown probe counts as having no fault, so the cook's warning
  // then decides alone.
  const isSensorFail = !!probe?.is_sensor_fail || warning === OPERATING_WARNING.SENSOR_ERROR;
  const isOverheat = !!probe?.is_overheat || warning === OPERATING_WARNING.SENSOR_OVERHEAT;
  const hasInsertionWarning = warning === OPERATING_WARNING.IMPROPER_PROBE_INSERTION;
  // Dismissing moves the insertion warning from here to the banner, so the two never show
  // together. It then no longer counts in `hasError`, whereas sensor faults can't be dismissed
  // here.
  const showInsertionWarning = hasInsertionWarning && !isDismissed;
  return {
    isSensorFail,
    isOverheat,
    hasInsertionWarning,
    showInsertionWarning,
    /** Whether the user has dismissed the warning, so that only a small tag remains. */
    showInsertionWarningBanner: hasInsertionWarning && isDismissed,
    hasError: isSensorFail || isOverheat || showInsertionWarning,
  };
}

export type ProbeErrorState = ReturnType<typeof probeErrorSelector>;

export function useProbeErrorState(cook: Cook): ProbeErrorState {
  // The selector builds a new object on each call, so `shallowEqual` is what prevents needless
  // renders. This works only while the fields are plain values.
  return useAppSelector((state) => probeErrorSelector(state, cook), shallowEqual);
}
