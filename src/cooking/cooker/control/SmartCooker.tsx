import { memo, useRef } from 'react';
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
import { useJudgedCommands } from '@/devices/cooks/commands/useJudgedCommands';
import { useSharingCookSubscription } from '@/devices/sharing/useSharingCookSubscription';
import { formatPercent } from '@/i18n/formatPercent';
import { i18n } from '@/i18n/i18n';
import { useTranslation } from '@/i18n/useTranslation';
import { useAwake } from '@/navigation/useAwake';
import { createKeepAwake } from '@/platform/keepAwake';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { isReachableSelector } from '@/state/device/reachability';
import {
  deviceNameSelector,
  deviceStateSelector,
  deviceStatusSelector,
  isDeviceRunningSelector,
} from '@/state/device/selectors';
import type { CookState } from '@/state/device/types';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useStable } from '@/ui/shared/useStable';
import { getDisplayTimer } from './displayTimer';

type Cooker = ReturnType<typeof useSmartCooker>;

const NO_COOK: CookState = {};

/** The settings of a running cook, with its clock, and the ways to change them. */
export const SmartCooker = memo(function SmartCooker({ deviceId }: { deviceId: string }) {
  const cooker = useSmartCooker(deviceId);
  const now = useActiveClock(cooker.isRunning);
  // A phone on the counter shows the cook until it is over.
  useAwake(keepAwake, cooker.isRunning);
  const sessionId = useAppSelector((state) => deviceStateSelector(state, { deviceId })?.session_id);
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

/** Whether the cooker's clock counts for this row at the moment. */
function isTimed(name: SmartBarControlName, { isRunning, isDelay, isKeepWarm, hasError }: Cooker): boolean {
  if (name === Row.KEEP_WARM) return isKeepWarm;
  if (!isRunning || hasError) return false;
  return name === Row.DELAY ? isDelay : name === Row.PROGRESS && !isDelay && !isKeepWarm;
}

const keepAwake = createKeepAwake('cooker');

function getTimer(cook: CookState, now: number): string {
  const { operating_state, pres_release } = cook;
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
  /** Only where the cooker's clock is shown. */
  now: number | undefined;
}

function ControlRow({ deviceId, controller, cooker, now }: RowProps) {
  const { name, isEditable } = controller;
  // The texts are looked up where the settings are described.
  useTranslation();
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const cook = useAppSelector((state) => deviceStateSelector(state, { deviceId })) ?? NO_COOK;
  const status = useAppSelector((state) => deviceStatusSelector(state, { deviceId }));
  const { change, tell } = useChange(deviceId);

  const press = useStable(() => {
    // A value that stays is nothing to tell: by now it may be another phone's, and less of a time is left.
    const changeTo = (data: CookState, shown: CookState) => {
      if (!contains(shown, data)) change(data);
    };
    if (name === Row.PROGRESS) {
      // What is set counts from then on: with the whole time on the wheels the food would cook it once more.
      const left = cooker.isRunning ? getCookingSecondsLeft(cook, Date.now()) : undefined;
      const initialTime = left === undefined ? undefined : Math.max(60, left);
      const shown = { cooking_time: Math.round((initialTime ?? cook.cooking_time ?? 0) / 60) * 60 };
      const onSet = (minutes: number) => changeTo({ cooking_time: minutes * 60 }, shown);
      modalPortal.show('TimePickerModal', { deviceId, variant: 'cookingTime', initialTime, onSet });
    } else if (name === Row.DELAY) {
      const onSet = (minutes: number) => changeTo({ delay_time: minutes * 60 }, cook);
      modalPortal.show('TimePickerModal', { deviceId, variant: 'delayTime', onSet });
    } else if (name === Row.TEMPERATURE) {
      const onSet = (target_temp: number) => changeTo({ target_temp }, cook);
      modalPortal.show('TempPickerModal', { deviceId, onSet });
    }
  });

  const { state_elapsed_time: elapsed = 0, state_remaining_time: remaining = 0, gc_link } = cook;
  const ownText = now === undefined ? describeSetting(name, cook, tempUnit) : getTimer(cook, now);
  const actionText = getActionText(
    // A recipe's settings are not shown.
    gc_link ? Row.MODE : name,
    cook,
    cooker.showTotalTime ? elapsed + remaining : undefined,
  );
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
      onSwitch={(position) => isSwitch(name) && tell({ [switchFields[name]]: position })}
    />
  );
}

const contains = (cook: CookState, settings: CookState) =>
  Object.entries(settings).every(([field, value]) => cook[field] === value);

/** Changes the running cook. Who does it hears of it when the cooker doesn't follow. */
function useChange(deviceId: string) {
  const { updateCook, uniqueDeviceUpdateBulk } = useSliceActions('Device');
  const show = (settings: CookState) =>
    uniqueDeviceUpdateBulk({ deviceId, updates: ['state'], values: [settings] });
  const getCook = () => deviceStateSelector(getStore().getState(), { deviceId }) ?? NO_COOK;

  /** What was shown before the change, and what since. */
  const last = useRef<{ before: CookState; after: CookState }>(undefined);
  const { follow } = useJudgedCommands(deviceId, ({ isLatest }) => {
    // What was changed since is its own command's affair.
    if (!isLatest) return;
    const { before = NO_COOK, after = NO_COOK } = last.current ?? {};
    const cook = getCook();
    // The cooker may have reported meanwhile what it really does.
    if (contains(cook, after)) show(before);
  });

  function tell(data: CookState) {
    const requestId = follow(({ state = NO_COOK }) => contains(state, data));
    updateCook({ deviceId, requestId, data });
  }
  return {
    /** The switch moves when the cooker says so. */
    tell,
    /** Shows the new value at once. The dialog that gives it may have been open for long. */
    change(data: CookState) {
      const state = getStore().getState();
      const isRunning = isDeviceRunningSelector(state, { deviceId });
      // What is sent now would come to nothing, or to the cooker long after it was said to have failed.
      const isOffline = isInternetReachableSelector(state) === false;
      if (isRunning && (isOffline || !isReachableSelector(state, { deviceId }))) {
        showCommandFailure(deviceNameSelector(state, { deviceId }));
        return;
      }
      const cook = getCook();
      const before = Object.fromEntries(Object.keys(data).map((field) => [field, cook[field]]));
      last.current = { before, after: data };
      if (isRunning) tell(data);
      show(data);
    },
  };
}
