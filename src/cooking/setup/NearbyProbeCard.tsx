import { memo } from 'react';
import { hasEnoughBattery } from '@/base/catalogue/battery';
import { getProbeImage } from '@/base/catalogue/probePictures';
import { getBatteryIcon } from '@/base/catalogue/probes';
import { formatTemperature } from '@/i18n/formatTemperature';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { probeHubNameSelector } from '@/state/device/docks';
import { probeInternalTempSelector, probeIsActiveSelector } from '@/state/device/probeSelectors';
import type { ProbeRecord } from '@/state/device/types';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { SelectionCard } from '@/ui/shared/cards/SelectionCard';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

interface Props {
  probe: ProbeRecord;
  isSelected: boolean;
  /** By another cook. */
  isInUse: boolean;
  /** Seconds. */
  cookingTime?: number;
  onChoose: (probe: ProbeRecord) => void;
}

/** What tells a probe apart from that of the same number in another food: its hub, and how hot it is now. */
function useProbeMark(probeAddress: string | undefined): string | undefined {
  const props = { probeAddress };
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const hubName = useAppSelector((state) => probeHubNameSelector(state, props));
  const temp = useAppSelector((state) =>
    probeIsActiveSelector(state, props) ? probeInternalTempSelector(state, props) : undefined,
  );
  if (!hubName || temp === undefined) return hubName;
  return `${hubName} • ${formatTemperature({ temp, tempUnit })}`;
}

/** A probe that an oven has found. */
export const NearbyProbeCard = memo(function NearbyProbeCard(props: Props) {
  const { probe, isSelected, isInUse, cookingTime, onChoose } = props;
  const { battery_level: batteryLevel, dock_number, model_variant: modelVariant, number } = probe;
  const { t } = useTranslation('portal', { keyPrefix: 'probeModal' });
  const { t: tBattery } = useTranslation('portal', { keyPrefix: 'probeLowBatteryDrawer' });
  const mark = useProbeMark(probe.address);
  const lasts = hasEnoughBattery({ batteryLevel, cookingTime, type: 'probe' });

  function press() {
    if (lasts) return onChoose(probe);
    modalPortal.show('InfoDrawer', {
      title: tBattery('title', { probeNumber: number }),
      subtitle: mark,
      bodyText: tBattery('body', { probeNumber: number }),
      heroIcon: 'caution',
      heroIconColor: 'textDestructiveSecondary',
      iconSize: 'medium',
      buttons: [
        {
          children: tBattery('button1'),
          variant: 'secondary',
          closeOnPress: true,
          onPress: () => onChoose(probe),
        },
        { children: tBattery('button2'), variant: 'transparent', closeOnPress: true },
      ],
    });
  }
  return (
    <SelectionCard
      variant={isSelected ? 'highlighted' : 'regular'}
      image={getProbeImage({
        modelVariant,
        probeNumber: number,
        decalType: probe.appearance?.attributes?.decal_type,
      })}
      overline={mark}
      title={probe.name}
      titleIcon={getBatteryIcon({ batteryLevel, charging: !!dock_number })}
      subtitle={lasts ? (isInUse ? t('inUse') : undefined) : t('lowBattery')}
      subtitleColor={lasts ? 'textSecondary' : 'textDestructiveSecondary'}
      rightText={t(isSelected ? 'selectedProbe' : 'selectText')}
      disabled={isInUse}
      onPress={press}
    />
  );
});
