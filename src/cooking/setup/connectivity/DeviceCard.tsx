/*
 * Draws one list entry for an appliance or a probe from the status it is given, without state of
 * its own. The table `appearances` supplies the text and colours, while the card derives the mark,
 * the role and the picture from the status, `isRadio` and `probeAddress`. Restyling a status
 * usually means editing its table row, but the card also has special cases for `Selected`,
 * `UpdateFirmware` and `Disconnected`.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { StatusEnum } from '@/state/device/connectivity';
import { useProbeAssets } from '@/state/device/probeHooks';
import { Icon } from '@/ui/design/controls/Icon';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';

interface StatusAppearance {
  /**
   * Translation key, looked up in `portal` under `connectivityDrawer`. The key that starts with
   * `components:` names a different namespace.
   */
  text:
    | 'available'
    | 'inUse'
    | 'disconnected'
    | 'inUseDisconnected'
    | 'lowBattery'
    | 'selected'
    | 'updateFirmware'
    | 'components:applianceCard.firmwareUpdating'
    | 'error';
  /**
   * Colour of the title. The value `textSecondary` also makes an appliance's picture faint.
   */
  color: ColorName;
  statusColor: ColorName;
}

/**
 * `as const` keeps the literal types. Without it, both values would widen to `string` and no
 * longer fit a union of colour names.
 */
const secondaryColors = { color: 'textSecondary', statusColor: 'textSecondary' } as const;

/**
 * The `Record` type requires a row for each status, so a new member of `StatusEnum` fails the type
 * check until it has an appearance here.
 */
const appearances: Readonly<Record<StatusEnum, StatusAppearance>> = {
  [StatusEnum.Available]: { text: 'available', color: 'textPrimary', statusColor: 'textPrimary' },
  [StatusEnum.InUse]: { text: 'inUse', ...secondaryColors },
  [StatusEnum.Disconnected]: { text: 'disconnected', ...secondaryColors },
  [StatusEnum.InUseDisconnected]: { text: 'inUseDisconnected', ...secondaryColors },
  [StatusEnum.LowBattery]: { text: 'lowBattery', ...secondaryColors },
  [StatusEnum.Selected]: { text: 'selected', color: 'textPrimary', statusColor: 'textAccent' },
  [StatusEnum.UpdateFirmware]: { text: 'updateFirmware', color: 'textPrimary', statusColor: 'textAccent' },
  [StatusEnum.Updating]: { text: 'components:applianceCard.firmwareUpdating', ...secondaryColors },
  [StatusEnum.Error]: { text: 'error', ...secondaryColors },
};

/**
 * Shared by the pictures of appliances and the icons of probes, so that titles line up in a mixed
 * list.
 */
const ICON_SIZE = 32;

interface Props {
  name?: string;
  /**
   * Image source of an appliance. It is ignored if `probeAddress` is set, because the probe's own
   * icon is shown then.
   */
  icon?: number;
  /** Whether the user can choose only one entry of the list. */
  isRadio: boolean;
  status: StatusEnum;
  /** Whether a recipe has reserved the appliance, but doesn't cook in it now. */
  isReserved?: boolean;
  /** Address of the probe. Empty for an appliance. */
  probeAddress?: string;
  onPress?: () => void;
  disabled?: boolean;
}

export function DeviceCard({
  name,
  icon,
  isRadio,
  status,
  isReserved,
  probeAddress,
  onPress,
  disabled,
}: Props) {
  const { t } = useTranslation('portal', { keyPrefix: 'connectivityDrawer' });
  // Hooks can't be called conditionally, so this runs for appliances, too. Its icons are used only
  // if there is a `probeAddress`.
  const { probeIcon, batteryIcon } = useProbeAssets(probeAddress);
  const { text, color, statusColor } = appearances[status];
  const isSelected = status === StatusEnum.Selected;
  // Such an entry can't be ticked: it becomes a button with a forward arrow and has no
  // `aria-checked`.
  const needsUpdate = status === StatusEnum.UpdateFirmware;
  // For example, a selected entry gets `radioOn` in a single-choice list and `checkSquare` in a
  // multiple-choice one. An available entry gets `radioOff` or `square`.
  const mark = isRadio ? (isSelected ? 'radioOn' : 'radioOff') : isSelected ? 'checkSquare' : 'square';
  return (
    <DeprecatedListItem
      role={needsUpdate ? 'button' : isRadio ? 'radio' : 'checkbox'}
      aria-checked={needsUpdate ? undefined : isSelected}
      title={name}
      titleVariant="subhead1"
      titleTextTransform="none"
      color={color}
      meta={
        probeAddress ? (
          <Icon {...probeIcon} size={ICON_SIZE} />
        ) : (
          <DeviceIcon source={icon} isFaint={color === 'textSecondary'} />
        )
      }
      actionElement={
        <DeprecatedIcon
          name={needsUpdate ? 'forward' : mark}
          size={24}
          color={isSelected ? 'primary' : 'textPrimary'}
        />
      }
      disabled={disabled}
      onPress={onPress}
    >
      <DeviceStatusWrapper>
        <DeviceStatusText color={statusColor}>
          {isReserved ? t('components:applianceCard.inUse') : t(text)}
        </DeviceStatusText>
        {probeAddress && status !== StatusEnum.Disconnected ? <Icon {...batteryIcon} size={16} /> : null}
      </DeviceStatusWrapper>
    </DeprecatedListItem>
  );
}

const DeviceIcon = ({ source, isFaint }: { source?: number; isFaint: boolean }) => {
  const styles = useStyles();
  return (
    <StyledImage
      source={source}
      width={ICON_SIZE}
      height={ICON_SIZE}
      resizeMode="contain"
      style={isFaint && styles.faint}
    />
  );
};

const DeviceStatusWrapper = ({ children }: { children: ReactNode }) => (
  <View style={useStyles().status}>{children}</View>
);

const DeviceStatusText = ({ color, children }: { color: ColorName; children: string }) => (
  <Typography variant="overline" color={color} style={useStyles().statusText}>
    {children}
  </Typography>
);

const useStyles = makeStyles(({ spacing }) => ({
  status: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  statusText: { flexShrink: 1, textTransform: 'uppercase' },
  faint: { opacity: 0.5 },
}));
