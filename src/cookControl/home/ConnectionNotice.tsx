/*
 * Shows at most one notice about the phone's connection and offers a next step for it. A wrong
 * clock leads to the settings, a lost cloud connection to the drawer that explains the status.
 * Both conditions come from the store, so a notice disappears by itself once its problem is gone.
 */
import { View } from 'react-native';
import { ConnectionConfig } from '@/base/catalogue/statusCodes';
import { capitalize } from '@/base/text';
import { useConnectionStatusDrawer } from '@/cooking/thermometer/page/useConnectionStatusDrawer';
import { useTranslation } from '@/i18n/useTranslation';
import { openSettings } from '@/platform/permissions';
import { useAppSelector } from '@/state/access/hooks';
import { hasTimeDriftSelector } from '@/state/app/selectors';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';
import { Alert } from '@/ui/design/controls/Alert';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { getHitSlop } from '@/ui/design/tokens/touch';

/** Explains why appliances may seem offline: the phone's clock is wrong, or the connection to the cloud is lost. */
export function ConnectionNotice() {
  const hasTimeDrift = useAppSelector(hasTimeDriftSelector);
  // Selects a boolean instead of the status, so a change from connecting to connected doesn't
  // render the notice again.
  const isCloudDisconnected = useAppSelector(
    (state) => clientStatusSelector(state) === ClientStatus.DISCONNECTED,
  );
  // The clock comes first, in the same order as in `getConnectionConfig`. Both selectors have to
  // run before this return, because React needs the same hooks in each render.
  if (hasTimeDrift) return <TimeDriftNotice />;
  return isCloudDisconnected ? <CloudNotice /> : null;
}

function TimeDriftNotice() {
  const { t } = useTranslation('screens', { keyPrefix: 'cookControl' });
  // Filled into the title, which is capitalized only afterwards. A title that begins with this
  // word thus still starts with a capital, as in "Phone time is out of sync".
  const { screenType } = useTheme().deviceInfo;
  return (
    <View style={useStyles().notice}>
      <Alert
        variant="warning"
        icon="time"
        title={capitalize(t('timeDriftTitle', { screenType }))}
        body={t('timeDriftBody')}
        rightIcon={{ name: 'forward', size: 24, color: 'surfaceDestructiveSecondary' }}
        onPress={openSettings}
      />
    </View>
  );
}

/**
 * Shared by the text and icon of the pill and by the drawer that it opens.
 */
const color = 'textDestructionPrimary';
/**
 * The least height of the pill, from which its additional touch area is also calculated. Change
 * both together by changing this value.
 */
const PILL_HEIGHT = 28;

function CloudNotice() {
  const { t } = useTranslation('screens', { keyPrefix: 'cookControl' });
  const styles = useStyles();
  // Fixed rather than derived from an appliance: the notice is about the phone's own link to the
  // cloud, so no `deviceId` is passed either.
  const connectionConfig = ConnectionConfig.NO_CLOUD_CONNECTION_BUT_BLE;
  const { explain } = useConnectionStatusDrawer({ connectionConfig });
  return (
    <View style={styles.notice}>
      <PressableOpacity
        onPress={() => explain({ heroIconColor: color, titleColor: color })}
        hitSlop={getHitSlop(PILL_HEIGHT)}
        style={styles.pill}
      >
        <Typography variant="subheadline" color={color} style={commonStyles.shrinks}>
          {t('cloudDisconnected')}
        </Typography>
        <Icon name="infoSquare" size={16} color={color} />
      </PressableOpacity>
    </View>
  );
}

/**
 * The space below belongs to the notice itself, so no gap remains on the page when there is none.
 */
const useStyles = makeStyles(({ colors, spacing }) => ({
  notice: { paddingBottom: spacing.s },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'center',
    gap: spacing.xs,
    minHeight: PILL_HEIGHT,
    paddingHorizontal: spacing.sm,
    borderRadius: spacing.m,
    backgroundColor: colors.surfaceDestructionOpacity10,
  },
}));
