/*
 * Draws a drawer with a device's name, a battery icon, the charge as a large number and as a bar,
 * and a button that closes it. The name and the battery record are read from the store by
 * deviceId, so the drawer follows new reports while it is open. A single number, level, feeds the
 * icon, the text and the bar, so the three agree. Nothing here changes the device.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { getBatteryIcon } from '@/base/catalogue/probes';
import { BatteryStatus } from '@/base/catalogue/statusCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { deviceBatterySelector, deviceNameSelector } from '@/state/device/selectors';
import { Button } from '@/ui/design/controls/Button';
import { DrawerBase } from '@/ui/design/controls/drawer/DrawerBase';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { Icon } from '@/ui/design/controls/Icon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { ProgressBar } from '@/ui/shared/progress/ProgressBar';

/**
 * Stays outside the component so that the bar receives the same array on each render. With a
 * single segment of 100, the level can be passed on unchanged: 55 means 55 of 100.
 */
const FULL = [100];

export const HubBatteryDrawer = memo(function HubBatteryDrawer({
  deviceId,
}: DialogProps['HubBatteryDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'batteryDrawer' });
  const hide = useDialogHide();
  const styles = useStyles();
  const name = useAppSelector((state) => deviceNameSelector(state, { deviceId }));
  const battery = useAppSelector((state) => deviceBatterySelector(state, { deviceId }));
  // Without a battery record, or without a level in it, the drawer shows 0% instead of a bare
  // percent sign.
  const level = battery?.battery_level ?? 0;
  const icon = getBatteryIcon({
    batteryLevel: level,
    charging: battery?.battery_status === BatteryStatus.Charging,
  });
  return (
    <DrawerBase enablePanDownToClose={true} backgroundStyle={styles.background}>
      <View style={styles.body}>
        <Typography role="heading" variant="title3" color="textSecondary" textAlign="center">
          {name}
        </Typography>
        <View style={styles.level}>
          <Icon name={icon.name} size={40} />
          <Typography variant="largeNumber">
            {level}
            <Typography variant="largeNumber" color="textDisabled">
              %
            </Typography>
          </Typography>
        </View>
        <View aria-hidden={true} style={styles.bar}>
          <ProgressBar
            segments={FULL}
            currentIndex={0}
            currentProgress={level}
            segmentColor="surfaceLoading"
            hasPadding={false}
          />
        </View>
        <Button variant="transparent" onPress={hide}>
          {t('close')}
        </Button>
      </View>
    </DrawerBase>
  );
});

/**
 * The safe area is added to the bottom padding to keep the button clear of the system's own bar.
 * The body centres its children, so the progress bar has to stretch itself to get the full width.
 */
const useStyles = makeStyles(({ colors, safeAreaInsets, spacing }) => ({
  background: { backgroundColor: colors.surfacePrimaryCard },
  body: {
    alignItems: 'center',
    gap: spacing.ml,
    paddingTop: spacing.ml,
    paddingBottom: safeAreaInsets.bottom + spacing.xs,
    paddingHorizontal: spacing.sm,
  },
  level: { flexDirection: 'row', alignItems: 'center', gap: spacing.s },
  bar: { alignSelf: 'stretch' },
}));
