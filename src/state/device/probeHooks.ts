/*
 * Gives views what they need to show temperatures and probes: a unit converter, pictures and icons
 * of a probe, and an oven's probe scan. The hooks read the store through selectors and memoize
 * what they derive, so that results keep their identity between renders while their inputs are
 * unchanged. Only the scan hook also dispatches actions, to start and stop a scan.
 */
import { useMemo } from 'react';
import { shallowEqual } from 'react-redux';
import { getProbeFullViewImage, getProbeImage } from '@/base/catalogue/probePictures';
import { getBatteryIcon, getProbeIcon } from '@/base/catalogue/probes';
import { type Bounds, makeTemperatureConverter } from '@/base/temperatureConverter';
import { useAppDispatch, useAppSelector } from '@/state/access/hooks';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { deviceActionCreators } from './actions';
import {
  accessoriesProbesSelector,
  hasProbesSelector,
  probeBatteryLevelSelector,
  probeDecalTypeSelector,
  probeDockNumberSelector,
  probeIsActiveSelector,
  probeModelVariantSelector,
  probeNumberSelector,
} from './probeSelectors';
import { deviceScannedProbesSelector, probeScanNotificationSelector } from './selectors';
import type { ProbeRecord } from './types';

/**
 * Two hours, sent as the duration of the scan.
 */
const OVEN_SCAN_SECONDS = 7200;

/** Returns functions that convert temperatures between °F, in which they are stored, and the user's unit. */
export function useTemperatureConverter({ min, max }: Bounds = {}) {
  const unit = useTemperatureUnitSetting().data?.tempUnit;
  // Depends on the two numbers instead of the bounds object, because callers may pass a new
  // object, and the default is a new one, on every render.
  return useMemo(() => makeTemperatureConverter(unit, { min, max }), [unit, min, max]);
}

export function useProbeAssets(probeAddress: string | undefined) {
  const props = { probeAddress };
  const modelVariant = useAppSelector((state) => probeModelVariantSelector(state, props));
  const probeNumber = useAppSelector((state) => probeNumberSelector(state, props));
  const decalType = useAppSelector((state) => probeDecalTypeSelector(state, props));
  const batteryLevel = useAppSelector((state) => probeBatteryLevelSelector(state, props));
  // A probe counts as charging when it has a dock number other than 0 and isn't active. A missing
  // number means not charging.
  const charging = useAppSelector(
    (state) => !!probeDockNumberSelector(state, props) && !probeIsActiveSelector(state, props),
  );

  // Kept apart from the battery icon, so that a change of battery level or charging doesn't build
  // the pictures again.
  const pictures = useMemo(() => {
    const imageOptions = { modelVariant, probeNumber, decalType };
    return {
      probeImage: getProbeImage(imageOptions),
      probeFullViewImage: getProbeFullViewImage(imageOptions),
      probeIcon: getProbeIcon(imageOptions),
    };
  }, [modelVariant, probeNumber, decalType]);
  const batteryIcon = useMemo(() => getBatteryIcon({ batteryLevel, charging }), [batteryLevel, charging]);
  return { ...pictures, batteryIcon };
}

/** The probes that an oven's last scan found, and the state and commands of the scan. */
export function useToafProbes({ deviceId }: { deviceId: string }) {
  const dispatch = useAppDispatch();
  // Compare the probes one by one, so that readings of other probes don't render the view again.
  const scannedProbes = useAppSelector((state) => {
    const probes = accessoriesProbesSelector(state);
    const addresses = deviceScannedProbesSelector(state, { deviceId }) ?? [];
    // Addresses without a probe record are dropped: for addresses a and b with only a known, the
    // result has one record. The array is new on each run, so without shallowEqual every store
    // update would render the view.
    return addresses.flatMap<ProbeRecord>((address) => probes[address] ?? []);
  }, shallowEqual);
  const isScanning = useAppSelector((state) => !!probeScanNotificationSelector(state, { deviceId }));
  // Looks at the app's probes as a whole, not at those of this oven.
  const hasNoRegisteredProbes = !useAppSelector(hasProbesSelector);

  // The two functions stay the same until the oven changes, so effects and memoized children can
  // depend on them.
  const commands = useMemo(
    () => ({
      startScanning: () =>
        dispatch(deviceActionCreators.startScanProbes({ deviceId, duration: OVEN_SCAN_SECONDS })),
      stopScanning: () => dispatch(deviceActionCreators.stopScanProbes({ deviceId })),
    }),
    [dispatch, deviceId],
  );
  return { scannedProbes, isScanning, hasNoRegisteredProbes, ...commands };
}
