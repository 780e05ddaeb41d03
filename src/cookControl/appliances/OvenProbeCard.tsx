import { memo } from 'react';
import { ProbeDisplayCard } from '@/cookControl/probeCard/ProbeDisplayCard';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { useProbeAssets, useTemperatureConverter } from '@/state/device/probeHooks';
import { probeInternalTempSelector } from '@/state/device/probeSelectors';
import { processByDeviceIdSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { Typography } from '@/ui/design/theme/Typography';

const probeOfCook = (state: RootState, deviceId: string) =>
  processByDeviceIdSelector(state, { deviceId })?.cookingSessions?.[0]?.settings?.probe;

/** The probe that an oven cooks by; nothing without one. */
export const OvenProbeCard = memo(function OvenProbeCard({ deviceId }: { deviceId: string }) {
  const { t } = useTranslation('components', { keyPrefix: 'applianceCard' });
  const probeAddress = useAppSelector((state) => probeOfCook(state, deviceId)?.probe_address);
  const target = useAppSelector((state) => probeOfCook(state, deviceId)?.target_temp);
  const cookName = useAppSelector((state) => processByDeviceIdSelector(state, { deviceId })?.name);
  const internal = useAppSelector((state) => probeInternalTempSelector(state, { probeAddress }));
  const { probeImage, batteryIcon } = useProbeAssets(probeAddress);
  const { toDisplayValue } = useTemperatureConverter();
  if (!probeAddress) return null;
  return (
    <ProbeDisplayCard
      variant="full"
      probeImage={probeImage}
      batteryIcon={batteryIcon.name}
      statusText={cookName || t('manual')}
      statusColor="textSecondary"
      displayComponent={
        internal && target ? (
          <Typography variant="title2" mode="bold">
            {`${Math.round(toDisplayValue(internal))}°`}
            <Typography color="textSecondary">{`/${toDisplayValue(target)}°`}</Typography>
          </Typography>
        ) : undefined
      }
    />
  );
});
