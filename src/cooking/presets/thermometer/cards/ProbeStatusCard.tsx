/*
 * Turns the probe of a food into a single `SelectionCard`. Without a probe the card asks for one;
 * otherwise the connection status and the nickname decide what goes into the title and the line
 * above it, and whether the card looks unavailable. A press is left to the caller in every case,
 * so an unavailable probe can still be exchanged.
 */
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
  /** Whether to show a button that saves the preset as a favourite. */
  hasSaveFavorite: boolean;
  /** Whether this food's cook is starting. If so, the probe isn't in use by another cook. */
  isStarting: boolean;
  onPress: () => void;
}

/**
 * A component of its own because a hook can't be called conditionally. The save settings are
 * therefore read only for cards that show the button.
 */
function FavoriteButton(preset: SavedPreset) {
  const { favoriteButton } = usePresetSaveSettings(preset);
  return <NavBarButton {...favoriteButton} />;
}

/** Shows the probe of a food, or that it has none yet. */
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
  // The defaults let the hooks below run without a probe too, since they can't be skipped. Their
  // results are then ignored, as the branch for a missing probe returns first.
  const { address = '', name = '' } = probe ?? {};
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const status = useConnectivity(modelNumber, ({ getProbeStatus }) => getProbeStatus(deviceId, address));
  const { probeImage, batteryIcon } = useProbeAssets(address);
  // The dependencies are the single fields, because the rest pattern makes a new `preset` object
  // on every render and would defeat the memo.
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

  // Stays after the last hook, so that assigning or removing a probe doesn't change the order of
  // hooks.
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
  // While this food's own cook starts, its probe may already report `InUse`. With `isStarting`
  // true the card keeps its normal look; with the same status and `isStarting` false it shows the
  // probe as unavailable.
  const isInUse = status === StatusEnum.InUse && !isStarting;
  // A low battery changes only the colour of the icon. The probe still counts as available.
  const battery = {
    ...batteryIcon,
    ...(status === StatusEnum.LowBattery && { color: 'surfaceDestructionPrimary' as const }),
  };
  // A nickname takes the title, so the probe's name moves to the line above, together with a
  // smaller battery icon.
  const nicknamed = { overline: name, overlineIcon: { ...battery, size: 12 } } as const;
  const isUnavailable = isDisconnected || isInUse;
  const unavailableProps = {
    overline: t(isInUse ? 'probeUnavailable' : 'disconnected'),
    overlineColor: 'textDestructionPrimary',
  } as const;
  const isPlain = !isUnavailable && !probeNickname;
  // The order of the spreads matters, as later props win. For a disconnected probe with a
  // nickname, the status text replaces the probe's name above the title and the undefined icon
  // removes the battery, while the nickname stays as the title.
  return (
    <SelectionCard
      image={probeImage}
      isImageLowOpacity={isUnavailable}
      {...(probeNickname && nicknamed)}
      {...(isUnavailable && { ...unavailableProps, overlineIcon: undefined })}
      title={probeNickname || name}
      titleVariant={isPlain ? 'title2' : 'title3'}
      titleColor={isUnavailable ? 'textSecondary' : 'textPrimary'}
      titleIcon={isPlain ? battery : undefined}
      subtitle={t('changeProbe')}
      subtitleColor="textAccent"
      rightComponent={favoriteButton}
      onPress={onPress}
    />
  );
}
