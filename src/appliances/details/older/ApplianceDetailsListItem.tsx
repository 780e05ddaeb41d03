/*
 * Draws one row of the older details page from its definition and the current state of the
 * appliance. The title comes from a hook, the value from filling the definition's placeholders,
 * and the icon or control from useActionElement. isRowDisabled decides from the key and the
 * connections whether the row can be used. A long device ID on a phone gets a layout of its own,
 * without an action.
 */
import { View } from 'react-native';
import { getBatteryIcon } from '@/base/catalogue/probes';
import { replaceStringValues } from '@/base/text';
import {
  type ApplianceDetailsRow,
  ActionElementEnum as Element,
  ApplianceDetailsListEnum as Row,
} from '@/devices/sharing/applianceDetails';
import { useTranslation } from '@/i18n/useTranslation';
import { Icon } from '@/ui/design/controls/Icon';
import { Spinner } from '@/ui/design/controls/Spinner';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { SelectableText } from '@/ui/design/legacy/SelectableText';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { ApplianceDetailsState, DetailsRowProps } from '../useApplianceDetails';
import { useRowTitle } from '../useRowTitle';

/**
 * These rows stay usable while the appliance is offline or busy.
 */
const alwaysEnabled: readonly string[] = [Row.RemoveAppliance, Row.ShareAppliance, Row.SharedBy];

/**
 * The order of the checks matters, as the first match decides. For example, the share row is
 * enabled even while busy, whereas the volume row needs an appliance that is both idle and
 * connected.
 */
function isRowDisabled({ key }: ApplianceDetailsRow, { appliance, isBusy }: ApplianceDetailsState): boolean {
  if (alwaysEnabled.includes(key)) return false;
  // Covers each remaining row, including those that need no connection.
  if (isBusy) return true;
  // Never disable this row: removing the appliance from the account needs no connection.
  if (key === Row.RemoveFromMyAccount) return false;
  // The Wi-Fi and Bluetooth rows depend on their own kind of connection: with Bluetooth alone, the
  // Wi-Fi row stays disabled.
  if (key === Row.Wifi) return !appliance.isWifiConnected;
  if (key === Row.Bluetooth) return !appliance.isBtConnected;
  return !appliance.isConnected;
}

export function ApplianceDetailsListItem({
  item,
  stringParams,
  details,
  handleItemOnPress,
}: DetailsRowProps) {
  const { deviceInfo } = useTheme();
  const title = useRowTitle(item, details);
  // A row without a value gets an empty string. A definition such as '{model_number}' is replaced
  // by the matching entry of stringParams.
  const value = replaceStringValues(item.actionTitle ?? '', stringParams);
  const disabled = isRowDisabled(item, details);
  const actionElement = useActionElement(item, details);
  // This early return has to follow the hooks above, so that their order is the same for each row.
  // Tablets are wide enough for the normal row.
  if (item.key === Row.UUID && !deviceInfo.isTablet) return <LongFact {...{ title, value, disabled }} />;
  return (
    <DeprecatedListItem
      hasPadding={true}
      description={title}
      color={item.color}
      actionTitle={value}
      actionTitleColor="lowEmphasis"
      actionTitleSelectable={item.actionTitleSelectable}
      ellipsizeMode={item.ellipsizeMode}
      isRightPriority={item.actionTitleSelectable}
      actionElement={actionElement}
      hasArrow={details.hasArrow(item)}
      disabled={disabled}
      onPress={details.getPress(item, handleItemOnPress)}
    />
  );
}

/** Returns the icon or control at the end of a row, next to its value. */
function useActionElement({ actionElement }: ApplianceDetailsRow, details: ApplianceDetailsState) {
  const { t } = useTranslation('components', { keyPrefix: 'applianceDetailList' });
  const { colors } = useTheme();
  // An unknown battery level counts as 0.
  const { isConnected, batteryLevel = 0, isCharging: charging, hasNewUpdate, isMuted } = details.appliance;
  switch (actionElement) {
    // Offline this gives false, which React draws as nothing, so no outdated level is shown.
    case Element.Battery:
      return isConnected && <Icon {...getBatteryIcon({ batteryLevel, charging })} size={24} />;
    case Element.ShareAppliance:
      return <DeprecatedIcon name="addCircle" size={24} color="text" />;
    case Element.FirmwareUpdate:
      return (
        hasNewUpdate && (
          <View role="img" aria-label={t('updateAvailable')}>
            <DeprecatedIcon name="notificationOn" size={24} noTint={true} brightness={true} />
          </View>
        )
      );
    case Element.Volume:
      return <DeprecatedIcon name={isMuted ? 'soundOff' : 'soundOn'} size={24} color="text" />;
    // The spinner appears just while a reset is running.
    case Element.FactoryReset:
      return details.isResetting && <Spinner color={colors.danger} />;
    // These elements are known but have no icon here. Naming them keeps the check in the default
    // case complete.
    case Element.FirmwareVersion:
    case Element.OvenLight:
    case undefined:
      return undefined;
    default:
      // Fails the type check when a new element is added to the enum without a case above.
      actionElement satisfies never;
  }
}

interface LongFactProps {
  title: string;
  value: string;
  disabled: boolean;
}

/** A row whose value needs the full width of a phone. */
function LongFact({ title, value, disabled }: LongFactProps) {
  const styles = useStyles();
  const lines = useLineLimit();
  return (
    <View style={styles.longFact}>
      <Typography variant="subhead1" color={disabled ? 'textSecondary' : 'text'}>
        {title}
      </Typography>
      <SelectableText variant="subhead2" color="lowEmphasis" numberOfLines={lines(1)}>
        {value}
      </SelectableText>
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  longFact: { padding: spacing.sm, gap: spacing.xs },
}));
