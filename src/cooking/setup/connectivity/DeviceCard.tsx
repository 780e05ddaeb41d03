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

interface Look {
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
  color: ColorName;
  statusColor: ColorName;
}

const busy = { color: 'textSecondary', statusColor: 'textSecondary' } as const;

const looks: Readonly<Record<StatusEnum, Look>> = {
  [StatusEnum.Available]: { text: 'available', color: 'textPrimary', statusColor: 'textPrimary' },
  [StatusEnum.InUse]: { text: 'inUse', ...busy },
  [StatusEnum.Disconnected]: { text: 'disconnected', ...busy },
  [StatusEnum.InUseDisconnected]: { text: 'inUseDisconnected', ...busy },
  [StatusEnum.LowBattery]: { text: 'lowBattery', ...busy },
  [StatusEnum.Selected]: { text: 'selected', color: 'textPrimary', statusColor: 'textAccent' },
  [StatusEnum.UpdateFirmware]: { text: 'updateFirmware', color: 'textPrimary', statusColor: 'textAccent' },
  [StatusEnum.Updating]: { text: 'components:applianceCard.firmwareUpdating', ...busy },
  [StatusEnum.Error]: { text: 'error', ...busy },
};

const ICON_SIZE = 32;

interface Props {
  name?: string;
  /** The appliance's picture. */
  icon?: number;
  /** One of them can be chosen; without it, several. */
  isRadio: boolean;
  status: StatusEnum;
  /** A recipe keeps it, and nothing cooks there now. */
  isHeldIdle?: boolean;
  /** Of a probe; empty for an appliance. */
  probeAddress?: string;
  onPress?: () => void;
  disabled?: boolean;
}

/** An appliance or a probe that can be chosen, and how it stands. */
export function DeviceCard({
  name,
  icon,
  isRadio,
  status,
  isHeldIdle,
  probeAddress,
  onPress,
  disabled,
}: Props) {
  const { t } = useTranslation('portal', { keyPrefix: 'connectivityDrawer' });
  const { probeIcon, batteryIcon } = useProbeAssets(probeAddress);
  const { text, color, statusColor } = looks[status];
  const isSelected = status === StatusEnum.Selected;
  const needsUpdate = status === StatusEnum.UpdateFirmware;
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
          {isHeldIdle ? t('components:applianceCard.inUse') : t(text)}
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
