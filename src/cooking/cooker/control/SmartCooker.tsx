/*
 * Renders a row for each controller of a smart cooker and turns presses and switches into changes
 * of the cook. `SmartCooker` owns the clock and hands the time only to rows for which `isTimed`
 * holds; those show the timer's text, while the others describe their setting. `ControlRow` reads
 * the cook from the store itself. A press may open a picker whose result goes through `change`,
 * which shows the value at once, whereas a switch goes through `send` and waits for the cooker's
 * report.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { OPERATING_STATE, PRESSURE_RELEASE } from '@/base/catalogue/cookerCodes';
import { getCookingSecondsLeft } from '@/base/catalogue/cookerStatus';
import {
  SMARTBAR_CONTROLLER as Row,
  type SmartBarControl,
  type SmartBarControlName,
} from '@/base/catalogue/smartBar';
import { CookerSettingRow } from '@/cooking/cooker/settings/CookerSettingRow';
import {
  controllerIsDisabled,
  describeSetting,
  getActionText,
  isSwitch,
  switchFields,
} from '@/cooking/cooker/settings/cookerSettings';
import { useSmartCooker } from '@/cooking/cooker/settings/useSmartCooker';
import { useSharingCookSubscription } from '@/devices/sharing/useSharingCookSubscription';
import { formatPercent } from '@/i18n/formatPercent';
import { i18n } from '@/i18n/i18n';
import { useTranslation } from '@/i18n/useTranslation';
import { useKeepAwake } from '@/navigation/useKeepAwake';
import { createKeepAwake } from '@/platform/keepAwake';
import { useAppSelector } from '@/state/access/hooks';
import { deviceStateSelector, deviceStatusSelector } from '@/state/device/selectors';
import type { CookerState } from '@/state/device/types';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { getDisplayTimer } from './displayTimer';
import { useChangeCookSettings } from './useChangeCookSettings';

type Cooker = ReturnType<typeof useSmartCooker>;

/**
 * A single object for the whole module, so that a device without a state yields the same reference
 * on each render instead of a fresh `{}`. It is shared, so it must not be mutated.
 */
const NO_COOK: CookerState = {};

/** Settings and timer of a running cook, with controls to change them. */
export const SmartCooker = memo(function SmartCooker({ deviceId }: { deviceId: string }) {
  const cooker = useSmartCooker(deviceId);
  const now = useActiveClock(cooker.isRunning);
  useKeepAwake(keepAwake, cooker.isRunning);
  const sessionId = useAppSelector((state) => deviceStateSelector(state, { deviceId })?.session_id);
  // A missing id, or an id of 0, becomes an empty string here. `String(undefined)` alone would
  // subscribe with the text "undefined".
  useSharingCookSubscription(String(sessionId || ''));
  return (
    <View>
      {cooker.controllers.map((controller) => (
        <ControlRow
          key={controller.name}
          deviceId={deviceId}
          controller={controller}
          cooker={cooker}
          now={isTimed(controller.name, cooker) ? now : undefined}
        />
      ))}
    </View>
  );
});

/** Whether the row currently shows the cooker's timer. */
function isTimed(name: SmartBarControlName, { isRunning, isDelay, isKeepWarm, hasError }: Cooker): boolean {
  // Comes before the check below, so the keep-warm row is timed even if the cooker isn't running
  // or has an error.
  if (name === Row.KEEP_WARM) return isKeepWarm;
  if (!isRunning || hasError) return false;
  // Delay and progress exclude each other. With `isRunning` and `isDelay` set, the delay row is
  // timed and the progress row isn't; once both `isDelay` and `isKeepWarm` are false, the timer
  // moves to the progress row.
  return name === Row.DELAY ? isDelay : name === Row.PROGRESS && !isDelay && !isKeepWarm;
}

/**
 * Created once at module level, so each render and each mounted `SmartCooker` passes the same
 * object to the hook.
 */
const keepAwake = createKeepAwake('cooker');

/**
 * Returns the text of the cooker's timer. Undefined if the cook was stopped before its cooking time began, because the
 * remaining time then belongs to another phase.
 */
function getTimer(cook: CookerState, now: number): string | undefined {
  const { operating_state, pres_release } = cook;
  if (operating_state === OPERATING_STATE.STOP && getCookingSecondsLeft(cook, now) === undefined)
    return undefined;
  // Natural release is handled here because `getDisplayTimer` answers it with a fixed English
  // word, while this row needs the translated one.
  const isNaturalRelease =
    operating_state === OPERATING_STATE.RELEASE_PRESSURE && pres_release === PRESSURE_RELEASE.NATURAL;
  return isNaturalRelease
    ? i18n.t('cookerProgress.naturalRelease')
    : getDisplayTimer(cook, now, formatPercent);
}

interface RowProps {
  deviceId: string;
  controller: SmartBarControl;
  cooker: Cooker;
  /** Current time in ms, for rows that show the timer. Undefined for other rows. */
  now: number | undefined;
}

function ControlRow({ deviceId, controller, cooker, now }: RowProps) {
  const { name, isEditable } = controller;
  // Re-renders the row when the language changes, because `describeSetting` reads the translations without a hook.
  useTranslation();
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const cook = useAppSelector((state) => deviceStateSelector(state, { deviceId })) ?? NO_COOK;
  const status = useAppSelector((state) => deviceStatusSelector(state, { deviceId }));
  const { readTime, change, send } = useChangeCookSettings(deviceId);

  // Rows other than these three have no picker, so pressing them does nothing here.
  const press = useStableCallback(() => {
    if (name === Row.PROGRESS) {
      // Read at the moment of the press, so the picker starts from the time left right then.
      // `shown` stays fixed while the dialog is open, which lets `change` tell a picked value from
      // an untouched one.
      const { initialTime, shown } = readTime();
      // The picker yields minutes, while the cook holds seconds: 25 becomes a `cooking_time` of
      // 1500.
      const onSet = (minutes: number) => change({ cooking_time: minutes * 60 }, shown);
      modalPortal.show('TimePickerModal', { deviceId, variant: 'cookingTime', initialTime, onSet });
    } else if (name === Row.DELAY) {
      // `cook` is the state at the time of the press. If its `delay_time` is 1800 and the user
      // confirms 30 minutes, the values match and `change` sends nothing.
      const onSet = (minutes: number) => change({ delay_time: minutes * 60 }, cook);
      modalPortal.show('TimePickerModal', { deviceId, variant: 'delayTime', onSet });
    } else if (name === Row.TEMPERATURE) {
      const onSet = (target_temp: number) => change({ target_temp }, cook);
      modalPortal.show('TempPickerModal', { deviceId, onSet });
    }
  });

  const { state_elapsed_time: elapsed = 0, state_remaining_time: remaining = 0, gc_link } = cook;
  const timer = now === undefined ? undefined : getTimer(cook, now);
  // Falls back to the setting both for rows without a timer and for a timed row whose `getTimer`
  // gives undefined.
  const ownText = timer ?? describeSetting(name, cook, tempUnit);
  const actionText = getActionText(
    // For a recipe's cook, pass `MODE`, so that the row doesn't end with the time that is set.
    gc_link ? Row.MODE : name,
    cook,
    cooker.showTotalTime ? elapsed + remaining : undefined,
  );
  // A cook with a `gc_link` shows "--" in place of its own text. `isSwitch` guards the lookup in
  // `switchFields`, so a row that isn't a switch never sends anything.
  return (
    <CookerSettingRow
      controller={controller}
      description={gc_link ? '--' : ownText}
      actionText={actionText}
      disabled={
        cooker.controllerDisabled ||
        controllerIsDisabled({ controllerName: name, isEditable, status: cooker })
      }
      cook={cook}
      status={status}
      isConnected={cooker.isConnected}
      onPress={press}
      onSwitch={(position) => isSwitch(name) && send({ [switchFields[name]]: position })}
    />
  );
}
