/*
 * Shows a wheel for the target and passes the choice to the parent. If the probe has a cook,
 * `readCook` takes a snapshot of it when the dialog opens, which determines the wheel's start, its
 * minimum and the note about the removal temperature. On confirmation the cook is read again, and
 * a changed target goes to the hub in one command, together with the wish to adjust the removal
 * temperature.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { getMinimumTarget, THERMOMETER_TEMPERATURE_RANGE as range } from '@/base/catalogue/thermometerRanges';
import { InsertProbeNote } from '@/cooking/setup/InsertProbeNote';
import { WheelModal } from '@/cooking/setup/WheelModal';
import { useHubCommandOutcome } from '@/devices/management/useHubCommandOutcome';
import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { recordedIsRemoveTempSetSelector } from '@/state/device/selectors';
import { getProbeSession } from '@/state/process/probeCooks';
import { parseCookingStateNotifications } from '@/state/process/readAlertRules';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useBoolean } from '@/ui/design/controls/useBoolean';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { toasts } from '@/ui/design/toast/toasts';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { TemperatureWheelPicker } from '@/ui/shared/pickers/TemperatureWheelPicker';

/** Returns the current cook of a probe. Undefined if there is none. */
function readCook(deviceId: string, probeAddress: string) {
  // Reads the store directly instead of subscribing, so that it can also be called when the button
  // is pressed. The result is a snapshot and doesn't follow later changes.
  const state = getStore().getState();
  const cook =
    deviceId && probeAddress ? getProbeSession(uniqueProcessesSelector(state), probeAddress) : undefined;
  // Commands need the session id, so a cook without one is treated as no cook.
  if (!cook?.sessionId) return undefined;
  const sessionId = String(cook.sessionId);
  const rules = cook.cooking_state_notifications;
  const { removeTemp } = parseCookingStateNotifications(rules);
  const isManual = cook.type === COOKING_CATEGORY.MANUAL;
  // A removal temperature equal to the target normally isn't a setting of its own. This mark tells
  // the two apart if the user of a manual cook chose the same value deliberately.
  const isSetByUser = !!recordedIsRemoveTempSetSelector(state, { recordedDataId: sessionId });
  return {
    sessionId,
    target: cook.target_temp,
    foodTemperature: cook.internal_temp,
    removal: removeTemp,
    isManual,
    /** Whether the removal temperature is a separate setting, and not just the target. */
    hasOwnRemoval: !!removeTemp && (removeTemp !== cook.target_temp || (isManual && isSetByUser)),
  };
}

/**
 * Lets the user set the food's target temperature. If the cook is running, it updates the hub and adjusts the removal
 * temperature.
 */
export function TargetTemperatureModal({
  deviceId = '',
  probeAddress = '',
  initialTemperature,
  getUpcomingCook,
  onPress,
}: DialogProps['TargetTemperatureModal']) {
  const { t } = useTranslation('portal', { keyPrefix: 'targetTemperatureModal' });
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const { changeHubCook } = useSliceActions('Device');
  const hide = useDialogHide();

  // Keep the cook as it was when the dialog opened. Otherwise the note and the lower limit could
  // change under the user's finger.
  const [cook] = useState(() => readCook(deviceId, probeAddress));
  // A value from the parent comes first, then the running cook's target, then the middle of the
  // range.
  const [temperature, setTemperature] = useState(
    () => initialTemperature ?? cook?.target ?? Math.floor((range.min + range.max) / 2),
  );
  // Stays true for cooks that aren't manual, because they get no check box.
  const { value: isAdjusted, toggle } = useBoolean(true);

  const answer = useHubCommandOutcome({
    deviceId,
    // `cook` still holds the values from before the change. With a target of 200 and a removal at
    // 190, the message appears. If both were equal, there was no separate removal temperature to
    // report.
    onDone() {
      if (!isAdjusted || !cook?.isManual || Number(cook.target) <= Number(cook.removal)) return;
      toasts.show({
        type: 'custom',
        text1: t('removeFromHeatTempUpdated'),
        text2: t('removeFromHeatTempUpdatedDescription'),
      });
    },
  });

  function set() {
    onPress?.(temperature);
    // Before a cook, the parent keeps the value and no command is needed.
    if (!cook) return hide();
    // Compare with the cook's current target, which another user may have changed since the dialog opened.
    const now = readCook(deviceId, probeAddress);
    // If the probe has a different cook by now, keep the old session. The command must not change
    // a cook that the user hasn't seen in this dialog.
    const { sessionId, target } = now?.sessionId === cook.sessionId ? now : cook;
    if (temperature === target) return hide();
    // The dialog stays open until the outcome is known, so that the user can try again after an
    // error.
    changeHubCook({
      deviceId,
      sessionId,
      requestId: answer.makeRequestId(),
      change: { targetTemp: temperature, isRemovalAdjusted: isAdjusted },
    });
  }

  // The wheel's minimum depends on the food's temperature at opening. The note on inserting the
  // probe is worked out again for each value of the wheel. For a cook that isn't manual, the
  // spread adds nothing, so `RemovalNote` gets no `onPress` and shows plain text.
  return (
    <WheelModal
      title={t('title')}
      error={answer.error}
      cancelText={t('button1')}
      setText={t('button2')}
      isBusy={answer.isBusy}
      onSet={set}
    >
      <TemperatureWheelPicker
        minTemperature={getMinimumTarget(cook?.foodTemperature)}
        maxTemperature={range.max}
        increment={range.granularity}
        tempUnit={tempUnit}
        selectedTemperature={temperature}
        onValueChange={setTemperature}
      />
      {getUpcomingCook && <InsertProbeNote cooks={[getUpcomingCook(temperature)]} />}
      {cook?.hasOwnRemoval && (
        <RemovalNote {...(cook.isManual && { isChecked: isAdjusted, onPress: toggle })} />
      )}
    </WheelModal>
  );
}

/**
 * Says that the removal temperature is adjusted, too. If `onPress` is set, the user can turn that off with a check box.
 */
function RemovalNote({ isChecked, onPress }: { isChecked?: boolean; onPress?: () => void }) {
  const { t } = useTranslation('portal', { keyPrefix: 'targetTemperatureModal' });
  const styles = useStyles();
  const text = (key: 'manualRemoveFromHeat' | 'removeFromHeat') => (
    <Typography variant="caption" color="text" style={styles.text}>
      {t(key)}
    </Typography>
  );
  // There is no choice to make here, so the row must not look or act like a check box.
  if (!onPress) {
    return (
      <View style={styles.row}>
        <Icon name="infoSquare" size={20} />
        {text('removeFromHeat')}
      </View>
    );
  }
  return (
    <PressableOpacity role="checkbox" aria-checked={isChecked} onPress={onPress} style={styles.row}>
      <Icon name={isChecked ? 'checkOnSquare' : 'checkOffSquare'} size={20} />
      {text('manualRemoveFromHeat')}
    </PressableOpacity>
  );
}

/**
 * `flexShrink` lets a long text wrap beside the icon instead of running out of the row.
 */
const useStyles = makeStyles(({ spacing }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.s },
  text: { flexShrink: 1 },
}));
