/*
 * Shows the probe picked for a cook as a card whose texts, colours and battery icon follow the
 * probe's state. `isUsable` splits the statuses into selectable and not, and `getOverline` reduces
 * the remaining flags to one message. The card passes on taps in either case, so an unusable probe
 * can still be replaced.
 */
import { useTranslation } from '@/i18n/useTranslation';
import { StatusEnum } from '@/state/device/connectivity';
import { useProbeAssets } from '@/state/device/probeHooks';
import type { ColorName } from '@/ui/design/tokens/colors';
import { SelectionCard } from '@/ui/shared/cards/SelectionCard';

interface Props {
  address: string;
  /** Name that the probe has only during this cook. */
  nickname?: string;
  name?: string;
  probeStatus: StatusEnum;
  isAutoSelected?: boolean;
  hasFailed?: boolean;
  notEnoughBattery?: boolean;
  onPress: () => void;
}

/** Whether a probe can be chosen. A low battery only causes a warning. */
export const isUsable = (status: StatusEnum): boolean =>
  status === StatusEnum.Available || status === StatusEnum.LowBattery;

export function SelectedProbeCard({
  address,
  nickname,
  name = '',
  probeStatus,
  isAutoSelected = false,
  hasFailed = false,
  notEnoughBattery = false,
  onPress,
}: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const { probeImage, batteryIcon } = useProbeAssets(address);
  const isUnavailable = !isUsable(probeStatus);
  const isLow = probeStatus === StatusEnum.LowBattery;
  // A battery that is low now outranks one that may not last for the cook.
  const batteryColor = isLow
    ? 'surfaceDestructionPrimary'
    : notEnoughBattery
      ? 'surfaceDestructiveSecondary'
      : 'surfaceSecondary';
  // Without `as const` the colour would widen to `string` and no longer fit a colour name.
  const battery = { ...batteryIcon, color: batteryColor } as const;

  // The first match wins, so a probe that has failed and is also disconnected shows the failure.
  // `Disconnected` must come before `isUnavailable`, which is true for it as well and would hide
  // the more exact text. With nothing to report, the probe's own name moves up here if a nickname
  // takes the title.
  function getOverline(): [text: string, color: ColorName] | undefined {
    if (hasFailed) return [t('failed'), 'textDestructiveSecondary'];
    if (probeStatus === StatusEnum.Disconnected) return [t('disconnected'), 'textDestructiveSecondary'];
    if (isUnavailable) return [t('unavailable'), 'textDestructionPrimary'];
    if (isLow) return [t('lowBattery'), 'textDestructionPrimary'];
    if (notEnoughBattery) return [t('batteryMayNotLast'), 'textDestructiveSecondary'];
    if (isAutoSelected) return [t('autoAssigned'), 'textSecondary'];
    return nickname ? [name, 'textSecondary'] : undefined;
  }
  const [overline, overlineColor] = getOverline() ?? [];

  // The battery icon goes next to the probe's own name: in the title without a nickname, otherwise
  // in the overline, as long as no message replaces the name there.
  return (
    <SelectionCard
      variant={hasFailed ? 'warning' : 'regular'}
      isFullHeight={true}
      image={probeImage}
      isImageLowOpacity={isUnavailable}
      overline={overline}
      overlineColor={overlineColor}
      overlineIcon={nickname && overline === name ? battery : undefined}
      title={nickname || name}
      titleColor={isUnavailable ? 'textSecondary' : 'textPrimary'}
      titleIcon={nickname || isUnavailable ? undefined : battery}
      subtitle={isUnavailable ? t('tapToSelectAvailProbe') : t('tapToChangeProbe')}
      subtitleColor={isUnavailable ? 'textPrimary' : 'textAccent'}
      onPress={onPress}
    />
  );
}
