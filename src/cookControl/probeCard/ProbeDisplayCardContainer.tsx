import { memo } from 'react';
import { useProbeAssets } from '@/state/device/probeHooks';
import type { ProbeRecord } from '@/state/device/types';
import type { CookProcess } from '@/state/process/types';
import { ProbeDisplayCard, type ProbeDisplayCardProps } from './ProbeDisplayCard';

export interface ProbeDisplayCardContainerProps {
  /** The hub. */
  deviceId: string;
  probe: ProbeRecord;
  variant: NonNullable<ProbeDisplayCardProps['variant']>;
  /** The probe's cook. */
  session?: CookProcess;
  /** The phone's Bluetooth is on, and the app may use it. */
  isBluetoothAvailable: boolean;
}

/** The card of one of a hub's probes. */
export const ProbeDisplayCardContainer = memo(function ProbeDisplayCardContainer({
  probe,
  variant,
  session,
}: ProbeDisplayCardContainerProps) {
  const { probeImage, batteryIcon } = useProbeAssets(probe.address);
  return (
    <ProbeDisplayCard
      variant={variant}
      probeImage={probeImage}
      batteryIcon={batteryIcon.name}
      statusText={session?.name}
    />
  );
});
