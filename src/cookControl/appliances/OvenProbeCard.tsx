/*
 * Shows the probe that an oven's cook uses: its temperature and target, or the reason why there is
 * no current reading. The path goes from the oven's process to its first cooking session, then to
 * the probe's address in the settings, and with this address to the probe's own record.
 * findFailure combines three sources, the connection, the probe and the session. Its result
 * replaces the temperature, because the store can still hold the last reading after contact is
 * lost.
 */
import { memo } from 'react';
import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { SessionProbeStatus } from '@/base/catalogue/ovenStates';
import { Headline } from '@/cookControl/probeCard/CardTexts';
import { probeFailureHeadlines } from '@/cookControl/probeCard/cardContent';
import { ProbeDisplayCard } from '@/cookControl/probeCard/ProbeDisplayCard';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { useProbeAssets, useTemperatureConverter } from '@/state/device/probeHooks';
import { probeInternalTempSelector, probeSelector } from '@/state/device/probeSelectors';
import { isCookConnectedSelector } from '@/state/process/cookConnection';
import { processByDeviceIdSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { Typography } from '@/ui/design/theme/Typography';

/**
 * Only the first session counts here. Each step may be missing, for example when the oven has no
 * process, and the result is then undefined.
 */
const sessionOf = (state: RootState, deviceId: string) =>
  processByDeviceIdSelector(state, { deviceId })?.cookingSessions?.[0];

const probeOfCook = (state: RootState, deviceId: string) => sessionOf(state, deviceId)?.settings?.probe;

/** Returns why the probe's last temperature is outdated. Undefined if it is current. */
function findFailure(state: RootState, deviceId: string): keyof typeof probeFailureHeadlines | undefined {
  if (!isCookConnectedSelector(state, { deviceId })) return 'disconnected';
  const { operating_warning, probe_status } = sessionOf(state, deviceId) ?? {};
  const probeAddress = probeOfCook(state, deviceId)?.probe_address;
  // Comes before the session's warning, so a broken sensor is reported even if the session also
  // says that the probe is lost.
  if (probeSelector(state, { probeAddress })?.is_sensor_fail) return 'sensorFail';
  const isDisconnected = probe_status === SessionProbeStatus.LOST_COMM;
  return isDisconnected && operating_warning === OPERATING_WARNING.PROBE_WARNING ? 'disconnected' : undefined;
}

/** Card of the probe that an oven cooks with. Renders nothing if there is none. */
export const OvenProbeCard = memo(function OvenProbeCard({ deviceId }: { deviceId: string }) {
  const { t } = useTranslation('components');
  const probeAddress = useAppSelector((state) => probeOfCook(state, deviceId)?.probe_address);
  const target = useAppSelector((state) => probeOfCook(state, deviceId)?.target_temp);
  const cookName = useAppSelector((state) => processByDeviceIdSelector(state, { deviceId })?.name);
  const failure = useAppSelector((state) => findFailure(state, deviceId));
  const internal = useAppSelector((state) => probeInternalTempSelector(state, { probeAddress }));
  const { probeImage, batteryIcon } = useProbeAssets(probeAddress);
  const { toDisplayValue } = useTemperatureConverter();
  // Must stay below the hooks, which therefore also run with an undefined address.
  if (!probeAddress) return null;

  function getHeadline() {
    // Checked first, so that an outdated temperature isn't shown as if it were current.
    if (failure) {
      const text = t(`probeDisplayCard.${failure}`);
      return <Headline headline={probeFailureHeadlines[failure]} text={text} isNarrow={false} />;
    }
    if (!internal || !target) return undefined;
    // In Fahrenheit, a reading of 120.3 with a target of 145 gives "120°/145°". Only the reading
    // is rounded here.
    return (
      <Typography variant="title2" mode="bold">
        {`${Math.round(toDisplayValue(internal))}°`}
        <Typography color="textSecondary">{`/${toDisplayValue(target)}°`}</Typography>
      </Typography>
    );
  }

  return (
    <ProbeDisplayCard
      variant="full"
      probeImage={probeImage}
      batteryIcon={batteryIcon.name}
      statusText={cookName || t('applianceCard.manual')}
      statusColor="textSecondary"
      displayComponent={getHeadline()}
    />
  );
});
