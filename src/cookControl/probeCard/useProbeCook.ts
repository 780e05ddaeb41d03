import { useCookPresentation } from '@/cooking/thermometer/page/useCookPresentation';
import { useSessionProbeNickname } from '@/cooking/thermometer/page/useSessionProbeNickname';
import { useAppSelector } from '@/state/access/hooks';
import type { ProbeRecord } from '@/state/device/types';
import { isProbeUsedInToafSession } from '@/state/process/probeCooks';
import { sessionDetailByDeviceIdSelector, sessionDetailBySessionIdSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import { getAppearance, getDisplayState, type ProbeCardFacts } from './displayState';

/** What the card reads of the probe's record by itself, which gets new readings several times a second. */
const readFields = ['address', 'name', 'model_variant', 'is_active'] as const;
type ReadProbe = Pick<ProbeRecord, (typeof readFields)[number]>;

export const isSameProbe = (before: ReadProbe | undefined, now: ReadProbe | undefined) =>
  readFields.every((field) => before?.[field] === now?.[field]) && !before === !now;

export interface ProbeOfHub {
  /** The hub. */
  deviceId: string;
  probe: ReadProbe;
  /** The probe's cook. */
  session?: CookProcess;
  /** The phone's Bluetooth is on, and the app may use it. */
  isBluetoothAvailable: boolean;
}

/** What a probe does, and what is known of its cook: the one under way, else its last one. */
export function useProbeCook({ deviceId, probe, session, isBluetoothAvailable }: ProbeOfHub) {
  const address = probe.address ?? '';
  const current = session?.sessionId === undefined ? undefined : String(session.sessionId);
  // A new cook's detail comes a moment after the cook: until then the last one's would name the wrong food.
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

  const facts: ProbeCardFacts = {
    ...cook,
    session,
    isUsedByOven,
    isActive: !!probe.is_active,
    isBluetoothAvailable,
  };
  const displayState = getDisplayState(facts);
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
