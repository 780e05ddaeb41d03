import { useProbeAssets } from '@/state/device/probeHooks';
import type { ProbeRecord } from '@/state/device/types';
import { StatusCard } from '@/ui/shared/cards/StatusCard';
import { Fade } from '@/ui/shared/Fade';

interface Props {
  probe: ProbeRecord | undefined;
  onPress: () => void;
}

/** The probe that ends the cook, and the way to another one. */
export function ChosenProbe({ probe, onPress }: Props) {
  const { probeIcon, batteryIcon } = useProbeAssets(probe?.address);
  if (!probe) return null;
  return (
    <Fade>
      <StatusCard
        title={probe.name}
        leftIcon={probeIcon}
        titleIcon={batteryIcon}
        rightIcon={{ name: 'forward' }}
        onPress={onPress}
      />
    </Fade>
  );
}
