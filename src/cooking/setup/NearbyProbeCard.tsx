import { memo } from 'react';
import { hasEnoughBattery } from '@/base/catalogue/battery';
import { getProbeImage } from '@/base/catalogue/probePictures';
import { getBatteryIcon } from '@/base/catalogue/probes';
import { useTranslation } from '@/i18n/useTranslation';
import type { ProbeRecord } from '@/state/device/types';
import { SelectionCard } from '@/ui/shared/cards/SelectionCard';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useProbeDescription } from './useProbeDescription';

interface Props {
  probe: ProbeRecord;
  isSelected: boolean;
  /** Whether another cook uses the probe. */
  isInUse: boolean;
  /** Duration of the cook that is set up, in seconds. */
  cookingTime?: number;
  onChoose: (probe: ProbeRecord) => void;
}

/** Card of a probe that an oven has found. */
export const NearbyProbeCard = memo(function NearbyProbeCard(props: Props) {
  const { probe, isSelected, isInUse, cookingTime, onChoose } = props;
  const { battery_level: batteryLevel, dock_number, model_variant: modelVariant, number } = probe;
  const { t } = useTranslation('portal', { keyPrefix: 'probeModal' });
  const { t: tBattery } = useTranslation('portal', { keyPrefix: 'probeLowBatteryDrawer' });
  const description = useProbeDescription(probe.address);
  const lasts = hasEnoughBattery({ batteryLevel, cookingTime, type: 'probe' });

  function press() {
    if (lasts) return onChoose(probe);
    modalPortal.show('InfoDrawer', {
      title: tBattery('title', { probeNumber: number }),
      subtitle: description,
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
      overline={description}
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
