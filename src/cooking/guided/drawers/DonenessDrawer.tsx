import { useEffect, useRef } from 'react';
import { View } from 'react-native';
import { hasAppliedSettings } from '@/devices/cooks/commands/ovenChecks';
import { useTrackedCommands } from '@/devices/cooks/commands/useTrackedCommands';
import { formatTemperature } from '@/i18n/formatTemperature';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { currentMethodIdSelector } from '@/state/process/selectors';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { DrawerBase } from '@/ui/design/controls/drawer/DrawerBase';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { DonenessImagePicker } from './DonenessImagePicker';
import { type DonenessOption, donenessDataFromSectionSelector } from './doneness';

const NO_LEVELS: readonly DonenessOption[] = [];
const MAX_HEIGHT = 634;

/** Asks for the doneness of a guided oven recipe. The chosen level determines the cooking time. */
export function DonenessDrawer({ recipeId, guidedId, deviceId }: DialogProps['DonenessDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'guidedCooking.donenessDrawer' });
  const { deviceInfo, dimensions } = useTheme();
  const styles = useStyles();
  const hide = useDialogHide();
  const { registerRecordedData, updateCook } = useSliceActions('Device');
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const methodId = useAppSelector((state) => currentMethodIdSelector(state, { processId: guidedId }));
  const recipeLevels =
    useAppSelector((state) => donenessDataFromSectionSelector(state, { recipeId, guidedId })) ?? NO_LEVELS;
  const levels = [...recipeLevels].sort(({ target_temp: a = 0 }, { target_temp: b = 0 }) => a - b);

  const chosenSec = useRef<number>(undefined);
  function finish() {
    registerRecordedData({ id: guidedId, data: { total_time: chosenSec.current } });
    hide();
  }
  // Store the level only when the oven has accepted the new time. If the oven refuses it, the recipe asks again.
  const { follow, isBusy } = useTrackedCommands(deviceId, { onDone: finish, onFailed: hide });
  const isOver = levels.length === 0;
  useEffect(() => {
    if (isOver) hide();
  }, [isOver, hide]);

  function select(index: number) {
    // 0 for a level without a time: the recipe's steps then define the time.
    const total_time = levels[index]?.total_time || 0;
    chosenSec.current = total_time;
    // Send nothing if the level has no time, or if the oven hasn't started yet: it gets the time with its start
    // command.
    if (!methodId || !total_time) return finish();
    const updates = { cooking_time: total_time };
    updateCook({
      deviceId,
      requestId: follow(hasAppliedSettings({ methodId, updates }, guidedId)),
      sessionId: guidedId,
      data: { method_id: methodId, settings: updates },
    });
  }
  return (
    <DrawerBase
      enablePanDownToClose={false}
      maxDynamicContentSize={
        deviceInfo.isTablet ? dimensions.scaledHeight(MAX_HEIGHT) : dimensions.scaledWidth(MAX_HEIGHT)
      }
    >
      <View style={styles.body}>
        <Typography role="heading" variant="title1" color="surfaceSecondary" textAlign="center">
          {t('title')}
        </Typography>
        {levels.length > 0 && (
          <DonenessImagePicker
            donenessOptions={levels.map(
              ({ target_temp: temp, is_chef_pick, is_usda_approved, ...level }) => ({
                ...level,
                // Some levels have no temperature, only a longer time.
                temp: temp === undefined ? undefined : formatTemperature({ temp, tempUnit }),
                isChefsPick: is_chef_pick,
                isUsdaApproved: is_usda_approved,
              }),
            )}
            initialSelectedIndex={Math.max(
              0,
              levels.findIndex(({ is_chef_pick }) => is_chef_pick),
            )}
            isLoading={isBusy}
            onSelect={select}
          />
        )}
      </View>
    </DrawerBase>
  );
}

const useStyles = makeStyles(({ safeAreaInsets, spacing }) => ({
  body: {
    gap: spacing.m,
    paddingTop: spacing.sm,
    paddingBottom: safeAreaInsets.bottom + spacing.sm,
    paddingHorizontal: spacing.sm,
  },
}));
