import { useCookPresentation } from '@/cooking/thermometer/page/useCookPresentation';
import { useSessionProbeNickname } from '@/cooking/thermometer/page/useSessionProbeNickname';
import { useAppSelector } from '@/state/access/hooks';
import type { ProbeRecord } from '@/state/device/types';
import { isProbeUsedInToafSession } from '@/state/process/probeCooks';
import { sessionDetailByDeviceIdSelector, sessionDetailBySessionIdSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import { getAppearance, getDisplayState, type ProbeCardData } from './displayState';

/**
 * Fields of the probe's record that the card uses directly. They include no readings, which change several times a
 * second.
 */
const readFields = ['address', 'name', 'model_variant', 'is_active'] as const;
type ReadProbe = Pick<ProbeRecord, (typeof readFields)[number]>;

export const isProbeUnchanged = (before: ReadProbe | undefined, now: ReadProbe | undefined) =>
  readFields.every((field) => before?.[field] === now?.[field]) && !before === !now;

export interface ProbeOfHub {
  /** Id of the hub. */
  deviceId: string;
  probe: ReadProbe;
  session?: CookProcess;
  /** Whether the phone's Bluetooth is on and the app may use it. */
  isBluetoothAvailable: boolean;
}

/** Returns the state of a probe and its current cook, or its last cook if there is none. */
export function useProbeCook({ deviceId, probe, session, isBluetoothAvailable }: ProbeOfHub) {
  const address = probe.address ?? '';
  const current = session?.sessionId === undefined ? undefined : String(session.sessionId);
  // Use the details of the probe's last cook only if there is no current cook. The details of a new cook arrive a
  // moment after the cook itself. Until then, the details of the last cook would show the wrong food.
  const detail = useAppSelector((state) =>
    current
      ? sessionDetailBySessionIdSelector(state, { sessionId: current })
      : sessionDetailByDeviceIdSelector(state, { subDeviceId: address }),
  );
  const sessionId = current ?? (detail && String(detail.sessionId));
  const isUsedByOven = useAppSelector(({ Process, Device }) =>
    isProbeUsedInToafSession(
      { processes: Process.uniqueProcesses, devices: Device.uniqueDevices },
      { address, deviceId },
    ),
  );
  const { cook, progress, presentation } = useCookPresentation({
    deviceId,
    probeAddress: address,
    sessionId,
  });
  const nickname = useSessionProbeNickname(sessionId ?? '');

  const cardData: ProbeCardData = {
    ...cook,
    session,
    isUsedByOven,
    isActive: !!probe.is_active,
    isBluetoothAvailable,
  };
  const displayState = getDisplayState(cardData);
  return {
    sessionId,
    displayState,
    appearance: getAppearance(displayState, cook),
    cook,
    progress,
    hasNextStep: !!presentation.subtitle.key,
    remainingTime: presentation.subtitle.remainingTime.value,
    name: nickname || detail?.sessionName || session?.name,
    target: detail?.targetTemp ?? session?.target_temp,
    hasShownConfetti: !!detail?.hasShownConfetti,
  };
}

export type ProbeCookState = ReturnType<typeof useProbeCook>;
