/*
 * Shows what one appliance is doing, in up to four lines of text that follow the store while the
 * drawer is open. A selector turns the appliance's state into plain texts, choosing the source by
 * connection and then by category. The texts are spread into a presentational component that
 * leaves out the missing ones. The store is only read here; the button just hides the drawer.
 */
import { View } from 'react-native';
import { shallowEqual } from 'react-redux';
import { SMART_COOKER_CATEGORY } from '@/base/catalogue/appliances';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { deviceCategoryIdSelector, deviceNameSelector, deviceStateSelector } from '@/state/device/selectors';
import { isCookConnectedSelector } from '@/state/process/cookConnection';
import { applianceSessionSelector, processSessionIdSelector } from '@/state/process/selectors';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { Button } from '@/ui/design/controls/Button';
import { DrawerBase } from '@/ui/design/controls/drawer/DrawerBase';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { type ApplianceTexts, getCookerTexts, getOvenTexts } from './applianceTexts';

/**
 * Takes the place of a device state or session that the store doesn't have, so the text functions
 * always get an object to read from.
 */
const NOTHING = {};

export function ApplianceDrawer({ deviceId }: DialogProps['ApplianceDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'guidedCooking' });
  // Undefined until the setting has loaded; the text functions are then called without a unit.
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const hide = useDialogHide();
  const styles = useStyles();
  const deviceName = useAppSelector((state) => deviceNameSelector(state, { deviceId }));
  // Select only the texts, so that the drawer renders when they change. Appliances report every second, usually without
  // changes.
  const texts = useAppSelector((state) => {
    const textOptions = { t, tempUnit };
    // Checked first, so that values still in the store from before the connection was lost aren't
    // shown as current. Only `state` is set, which reduces the drawer to a single line.
    if (!isCookConnectedSelector(state, { deviceId }))
      return { state: t('common:cookerProgress.disconnected') };
    if (deviceCategoryIdSelector(state, { deviceId }) === SMART_COOKER_CATEGORY) {
      return getCookerTexts(deviceStateSelector(state, { deviceId }) ?? NOTHING, textOptions);
    }
    // Every category except the smart cooker ends here. Its texts come from the session, not from
    // the device state, so the session's id has to be looked up first.
    const processId = processSessionIdSelector(state, { deviceId });
    return getOvenTexts(applianceSessionSelector(state, { processId }) ?? NOTHING, textOptions);
  }, shallowEqual);

  // Swiping down doesn't close this drawer, so the button has to call `hide`.
  return (
    <DrawerBase enablePanDownToClose={false}>
      <View style={styles.body}>
        <Typography role="heading" variant="callout" mode="bold" color="textSecondary" textAlign="center">
          {t('applianceDrawer.title', { deviceName })}
        </Typography>
        <ApplianceLines {...texts} />
        <Button variant="transparent" size="large" onPress={hide}>
          {t('applianceDrawer.button')}
        </Button>
      </View>
    </DrawerBase>
  );
}

/**
 * Leaves out each line whose text is undefined or empty. The conditions end in `null` instead of
 * using `&&`, because an empty string would then be rendered outside a text element, which React
 * Native doesn't accept. `timeLabel` appears only together with `time`. With `isOnlyTime`, the
 * time takes over the large bold style of the setting, and its label grows from footnote to body
 * size.
 */
function ApplianceLines({ method, setting, state, time, timeLabel, isOnlyTime }: ApplianceTexts) {
  const styles = useStyles();
  return (
    <>
      {method ? (
        <Typography variant="body1" color="textSecondary" textAlign="center">
          {method}
        </Typography>
      ) : null}
      {setting ? (
        <Typography variant="title1" mode="bold" color="textDestructiveSecondary" textAlign="center">
          {setting}
        </Typography>
      ) : null}
      {state ? (
        <Typography variant="headline" textAlign="center">
          {state}
        </Typography>
      ) : null}
      {time ? (
        <View style={styles.time}>
          <Typography
            {...(isOnlyTime
              ? ({ variant: 'title1', mode: 'bold', color: 'textDestructiveSecondary' } as const)
              : ({ variant: 'headline', color: 'textAccent' } as const))}
            textAlign="center"
          >
            {time}
          </Typography>
          <Typography variant={isOnlyTime ? 'body1' : 'footnote'} color="textSecondary" textAlign="center">
            {timeLabel}
          </Typography>
        </View>
      ) : null}
    </>
  );
}

/**
 * The safe area inset is added to the bottom padding, so that the button stays clear of the
 * system's area at the screen edge.
 */
const useStyles = makeStyles(({ safeAreaInsets, spacing }) => ({
  body: {
    alignItems: 'center',
    gap: spacing.sm,
    paddingTop: spacing.sm,
    paddingBottom: safeAreaInsets.bottom + spacing.xs,
    paddingHorizontal: spacing.sm,
  },
  time: { alignItems: 'center' },
}));
