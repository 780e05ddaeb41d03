import { useEffect, useState } from 'react';
import { useStore } from 'react-redux';
import { SMART_THERMOMETER_CATEGORY } from '@/base/catalogue/appliances';
import { FeatureCompatibilityNameEnum } from '@/base/catalogue/features';
import { LEGACY_REGISTER_PROBE_LIMIT, REGISTER_PROBE_LIMIT } from '@/base/catalogue/probes';
import { CookControlMoreListEnum } from '@/devices/sharing/cookControlMoreList';
import { canWrite } from '@/devices/sharing/permissions';
import { waitForNavigationToBeReady } from '@/navigation/navigationService';
import { ONBOARDING_SCREENS, SCREENS } from '@/navigation/screens';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { accessoriesProbesSelector } from '@/state/device/probeSelectors';
import { isConnected } from '@/state/device/reachability';
import { deviceDockedListSelector, uniqueDevicesSelector } from '@/state/device/selectors';
import type { DeviceRecord, ProbeRecord } from '@/state/device/types';
import { useFeatureCompatibility } from '@/state/device/useFeatureCompatibility';
import { GlobalPopupModalEnum } from '@/state/globalPopupModal/actions';
import { screenLocationSelector } from '@/state/screen/selectors';
import type { RootState } from '@/state/slices';

/** After the user has refused this many times, the app no longer offers to register docked probes. */
const MAX_REFUSALS = 3;

/**
 * Screens on which the app doesn't offer to register probes, because the user is already setting up an appliance or its
 * probes there.
 */
const SETUP_SCREENS: readonly string[] = [
  ...ONBOARDING_SCREENS,
  SCREENS.PROBE_MANAGEMENT,
  SCREENS.REMOVE_PROBES,
];

type IsFeatureSupported = ReturnType<typeof useFeatureCompatibility>['isFeatureSupported'];

/** Whether the hub is connected, the user may add probes to it, and it has docked probes and room for another one. */
function canRegisterProbes(hub: DeviceRecord, isFeatureSupported: IsFeatureSupported): boolean {
  const { device_id: deviceId = '', docked_list = [], registered_list = [] } = hub;
  if (hub.category_id !== SMART_THERMOMETER_CATEGORY || docked_list.length === 0) return false;
  if (!isConnected(hub)) return false;
  if (!canWrite(CookControlMoreListEnum.AddProbes, hub.role)) return false;
  const hasMore = isFeatureSupported({ feature: FeatureCompatibilityNameEnum.ProbeLimit, deviceId });
  return registered_list.length < (hasMore ? REGISTER_PROBE_LIMIT : LEGACY_REGISTER_PROBE_LIMIT);
}

function getDockedProbes(state: RootState, deviceId: string | undefined): 'unknown' | 'registered' | 'new' {
  const known = accessoriesProbesSelector(state);
  const probes = deviceDockedListSelector(state, { deviceId }).flatMap<ProbeRecord>(
    (address) => known[address] ?? [],
  );
  if (probes.length === 0) return 'unknown';
  return probes.every(({ registered }) => registered) ? 'registered' : 'new';
}

interface Props {
  /** Opens the dialog that offers to register the hub's docked probes. Resolves when the dialog has closed. */
  showRegisterProbe: (deviceId: string) => Promise<unknown>;
}

/**
 * Offers to register new probes that are docked in a hub. Each hub gets this offer once until the app restarts. Renders
 * nothing itself.
 */
export default function GlobalModal({ showRegisterProbe }: Props) {
  const { getState } = useStore<RootState>();
  const { setGlobalModal } = useSliceActions('GlobalPopupModal');
  const { isFeatureSupported } = useFeatureCompatibility();
  const [isReady, setIsReady] = useState(false);
  const [handled, setHandled] = useState<readonly string[]>([]);
  useEffect(() => {
    waitForNavigationToBeReady().then(setIsReady);
  }, []);

  // Select plain values, which don't change with each report. This avoids needless renders.
  const deviceId = useAppSelector((state) => {
    const hub = Object.values(uniqueDevicesSelector(state)).find(
      (device) =>
        !handled.includes(device.device_id ?? '') &&
        canRegisterProbes(device, isFeatureSupported) &&
        getDockedProbes(state, device.device_id) !== 'registered',
    );
    return hub && (hub.device_id ?? '');
  });
  const probes = useAppSelector((state) => getDockedProbes(state, deviceId));
  const isWelcome = useAppSelector(
    ({ GlobalPopupModal: { currentModal, counters } }) =>
      !currentModal && (counters.ignoreRegisterProbeModal ?? 0) < MAX_REFUSALS,
  );

  useEffect(() => {
    if (deviceId === undefined) return;
    if (probes === 'new') {
      if (!isReady || !isWelcome) return;
      if (!SETUP_SCREENS.includes(screenLocationSelector(getState()))) {
        setGlobalModal(GlobalPopupModalEnum.RegisterProbe);
        showRegisterProbe(deviceId).then(() => setGlobalModal(null));
      }
    }
    setHandled((before) => [...before, deviceId]);
  }, [deviceId, probes, isReady, isWelcome, getState, setGlobalModal, showRegisterProbe]);
  return null;
}
