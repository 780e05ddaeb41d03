import { useMemo } from 'react';
import { imageAssets } from '@/assets/imageAssets';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { StatusEnum } from '@/state/device/connectivity';
import { useProbeAssets } from '@/state/device/probeHooks';
import { modelNumberSelector } from '@/state/device/selectors';
import type { ProbeRecord } from '@/state/device/types';
import { useConnectivity } from '@/state/device/useConnectivity';
import { NavBarButton } from '@/ui/design/navBar/NavBarButton';
import { SelectionCard } from '@/ui/shared/cards/SelectionCard';
import { usePresetSaveSettings } from '../../usePresetSaveSettings';

interface SavedPreset {
  deviceId: string;
  resultNode: CalculatorAppTree | undefined;
  /** The choices that led to the preset. */
  selectedNodes: readonly CalculatorAppTree[];
}

interface Props extends SavedPreset {
  probe: ProbeRecord | undefined;
  probeNickname: string | undefined;
  /** Offers to keep the preset as a favourite. */
  hasSaveFavorite: boolean;
  /** The cook that takes the probe is this one. */
  isStarting: boolean;
  onPress: () => void;
}

function FavoriteButton(preset: SavedPreset) {
  const { favoriteButton } = usePresetSaveSettings(preset);
  return <NavBarButton {...favoriteButton} />;
}

/** The probe of one food, or that it has none yet. */
export function ProbeStatusCard({
  probe,
  probeNickname,
  hasSaveFavorite,
  isStarting,
  onPress,
  ...preset
}: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const { deviceId } = preset;
  const { address = '', name = '' } = probe ?? {};
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const status = useConnectivity(modelNumber, ({ getProbeStatus }) => getProbeStatus(deviceId, address));
  const { probeImage, batteryIcon } = useProbeAssets(address);
  const favoriteButton = useMemo(
    () =>
      hasSaveFavorite ? (
        <FavoriteButton
          deviceId={preset.deviceId}
          resultNode={preset.resultNode}
          selectedNodes={preset.selectedNodes}
        />
      ) : undefined,
    [hasSaveFavorite, preset.deviceId, preset.resultNode, preset.selectedNodes],
  );

  if (!probe) {
    return (
      <SelectionCard
        image={imageAssets.probes.genericProbeHandle}
        title={t('assignProbe')}
        titleColor="textDestructionPrimary"
        rightComponent={favoriteButton}
        onPress={onPress}
      />
    );
  }
  const isDisconnected = status === StatusEnum.Disconnected;
  const isTaken = status === StatusEnum.InUse && !isStarting;
  const battery = {
    ...batteryIcon,
    ...(status === StatusEnum.LowBattery && { color: 'surfaceDestructionPrimary' as const }),
  };
  const nicknamed = { overline: name, overlineIcon: { ...battery, size: 12 } } as const;
  const isLost = isDisconnected || isTaken;
  const lost = {
    overline: t(isTaken ? 'probeUnavailable' : 'disconnected'),
    overlineColor: 'textDestructionPrimary',
  } as const;
  const isPlain = !isLost && !probeNickname;
  return (
    <SelectionCard
      image={probeImage}
      isImageLowOpacity={isLost}
      {...(probeNickname && nicknamed)}
      {...(isLost && { ...lost, overlineIcon: undefined })}
      title={probeNickname || name}
      titleVariant={isPlain ? 'title2' : 'title3'}
      titleColor={isLost ? 'textSecondary' : 'textPrimary'}
      titleIcon={isPlain ? battery : undefined}
      subtitle={t('changeProbe')}
      subtitleColor="textAccent"
      rightComponent={favoriteButton}
      onPress={onPress}
    />
  );
}
