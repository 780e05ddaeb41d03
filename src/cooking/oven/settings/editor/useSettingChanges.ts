/*
 * Connects the controls of the cook settings editor to changes of the cook. A press either steps a
 * setting to its next option or opens a drawer, whose result goes through the callbacks of
 * `useCookChanges` so that the probe's temperatures stay in order. Fan speed and temperature level
 * skip these callbacks and go straight to `onSettingsChange`. Drawers are tied to the editor or to
 * one cooking function, which decides when they close.
 */
import { useRef, useState } from 'react';
import type { FanSpeed } from '@/base/catalogue/ovenCodes';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { toasts } from '@/ui/design/toast/toasts';
import type { ShownDialog } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { getCookingFunctionSettings } from '../cookingFunctionSettings';
import type { OnSettingsChange, OvenCookSettings } from '../types';
import {
  getTempLimits,
  getTempPickerProps,
  getTimePickerProps,
  readTempPicker,
  type TemperatureKind,
} from './pickerLimits';
import { useCookChanges } from './useCookChanges';

/** Setting that the user has pressed. */
export type SettingKind =
  TemperatureKind | 'time' | 'thermometer_rest_time' | 'temp_level' | 'fan_speed_dual';

interface Options {
  cookSettings: OvenCookSettings;
  hasProbe: boolean;
  isRunning: boolean;
  /** Remaining seconds of the running cooking function. */
  activeCookingTime: number | undefined;
  activeCookIndex: number;
  onSettingsChange: OnSettingsChange;
}

const LOCK_TOAST_MS = 3000;

/**
 * Returns functions that close a drawer together with the editor. A drawer for one cooking function also closes when
 * that cooking function is over or was removed, because the user's choice would no longer affect the food.
 */
function useClosingDrawers({ cookSettings, isRunning, activeCookIndex }: Options) {
  // Id of the cooking function whose drawer was opened last. An id still finds the function after
  // the list is reordered, which an index would not.
  const [methodId, setMethodId] = useState<string>();
  const index = cookSettings.cooking_methods.findIndex(({ method_id }) => method_id === methodId);
  // During a cook, functions before the active one are over: with active index 1, index 0 gives
  // false. A removed function has index -1 and gives false in both cases.
  const isAhead = isRunning ? index >= activeCookIndex : index >= 0;
  const closeWithMethod = useCloseDialogWithView(isAhead);
  return {
    closeWithEditor: useCloseDialogWithView(),
    closeWithMethod(drawer: ShownDialog, id: string) {
      setMethodId(id);
      closeWithMethod(drawer);
    },
  };
}

/**
 * Returns callbacks for the controls of the editor. They change a setting directly or open its drawer, and pass the
 * change to `onSettingsChange`.
 */
export function useSettingChanges(options: Options) {
  const { cookSettings, hasProbe, isRunning, activeCookingTime, activeCookIndex, onSettingsChange } = options;
  const { cooking_methods: methods, probe } = cookSettings;
  const { t } = useTranslation('components', { keyPrefix: 'toafCookSettings' });
  const { setDontShowKeepWarmWarning } = useSliceActions('CookControl');
  const dontShowWarning = useAppSelector((state) => state.CookControl.dontShowKeepWarmWarning);
  // Fahrenheit applies until the setting has a value.
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit ?? TEMP_UNIT.FAHRENHEIT;
  const { closeWithEditor, closeWithMethod } = useClosingDrawers(options);
  const { changeCook, changeMethod, changeProbe } = useCookChanges(options);

  function openTemperaturePicker(kind: TemperatureKind, methodIndex: number) {
    const method = methods[methodIndex];
    const settings = getCookingFunctionSettings(method);
    // An unknown index or a cooking function without settings opens no drawer.
    if (!method || !settings) return;
    const { probe_settings } = settings;
    // With two cooking functions, the first one's target is the temperature at which the second
    // takes over. It is stored on the method, while the final target is stored on the probe.
    const isTransition = kind === 'thermometer_target_temp' && methods.length > 1 && methodIndex === 0;
    // The setter keeps the method's id and not its index, so the change reaches the right function
    // even if the list changes while the drawer is open.
    const setMethod = (name: 'target_cavity_temp' | 'transition_temp') => (temp: number) =>
      changeMethod(method.method_id, { [name]: temp });
    const setProbe = (name: 'target_temp' | 'remove_temp') => (temp: number) => changeProbe({ [name]: temp });

    const pickers = {
      temp: {
        title: t(hasProbe ? 'ovenTemp' : 'temp'),
        selected: method.target_cavity_temp,
        range: settings.target_cavity_temp,
        set: setMethod('target_cavity_temp'),
      },
      thermometer_target_temp: {
        title: t(isTransition ? 'transitionTemp' : 'targetTemp'),
        selected: isTransition ? method.transition_temp : probe?.target_temp,
        range: probe_settings?.target_temp,
        set: isTransition ? setMethod('transition_temp') : setProbe('target_temp'),
      },
      thermometer_remove_temp: {
        title: t('removeTemp'),
        selected: probe?.remove_temp,
        range: probe_settings?.remove_temp,
        set: setProbe('remove_temp'),
      },
    };
    // 0 stands for a temperature that isn't set. The wheel then starts at its lowest value.
    const { title, selected = 0, range, set } = pickers[kind];
    // Without probe settings for this function there is no range to pick from.
    if (!range) return;
    // Undefined means before a cook. Passing the index regardless would apply the limits of a
    // running cook too early.
    const runningIndex = isRunning ? activeCookIndex : undefined;
    const limits = getTempLimits({ cookSettings, methodIndex, kind, hasProbe, runningIndex });
    // The same object builds the wheel and reads its result, so the chosen value is converted with
    // the unit and limits that the user saw.
    const picker = { selectedTemp: selected, settings: range, tempUnit, limits };
    const drawer = modalPortal.show('TempPickerDrawer', {
      title,
      ...getTempPickerProps(picker),
      onSet: (temp) => set(readTempPicker(picker, temp)),
    });
    // The cavity and transition temperatures belong to one function and lose their effect when it
    // ends. The probe's temperatures apply to the whole cook, so their drawer stays open when the
    // first function ends.
    if (kind === 'temp' || isTransition) closeWithMethod(drawer, method.method_id);
    else closeWithEditor(drawer);
  }

  function openTimePicker(kind: 'time' | 'thermometer_rest_time', methodIndex: number) {
    const method = methods[methodIndex];
    const settings = getCookingFunctionSettings(method);
    const isRest = kind === 'thermometer_rest_time';
    const range = isRest ? settings?.probe_settings?.rest_time : settings?.cooking_time;
    if (!method || !range) return;
    const { rest_time: restTime = 0 } = cookSettings;
    // The remaining time applies only to the active function. Other functions show their set time.
    const remaining = methodIndex === activeCookIndex ? activeCookingTime : undefined;
    // A remaining time of 0 or undefined falls back to the set cooking time.
    const selectedTime = isRest ? restTime : remaining || (method.cooking_time ?? 0);
    // Clearing sets the rest time to 0, so the button appears only if there is one to clear.
    const canClear = isRest && restTime > 0;
    const wheels = getTimePickerProps({
      selectedTime,
      settings: range,
      adjustInSeconds: !!method.adjust_in_seconds,
    });
    const drawer = modalPortal.show('TimePickerDrawer', {
      title: t(isRest ? 'restTime' : 'time'),
      ...wheels,
      hasClearButton: canClear,
      onLeftButtonPress: canClear ? () => changeCook({ rest_time: 0 }) : undefined,
      // With 830 seconds left and no seconds wheel, the wheels start at 840, and confirming 840
      // changes nothing. If no time was set, `selectedTime` is 0 and even the initial value counts
      // as a choice.
      onSet: (seconds) => {
        // Ignore an unchanged time. Compare it with the initial value of the wheels, because the cook's remaining time
        // has decreased since.
        if (selectedTime && seconds === wheels.selectedTime) return;
        if (isRest) changeCook({ rest_time: seconds });
        else changeMethod(method.method_id, { cooking_time: seconds });
      },
    });
    // The rest time belongs to the whole cook, a cooking time to one function.
    if (isRest) closeWithEditor(drawer);
    else closeWithMethod(drawer, method.method_id);
  }

  const setFanSpeed = useStableCallback((fan_speed: FanSpeed, methodIndex: number) =>
    onSettingsChange({ updates: { fan_speed }, actionIndex: methodIndex }),
  );

  /** Switches a setting to its next option, and from the last option to the first. */
  function step(name: 'temp_level' | 'fan_speed', methodIndex: number) {
    const method = methods[methodIndex];
    const options: readonly number[] = getCookingFunctionSettings(method)?.[name]?.options ?? [];
    const current = method?.[name];
    // Nothing happens if the method has no current value or its function offers no options.
    if (current === undefined || options.length === 0) return;
    // With three options, the last index 2 gives (2 + 1) % 3 = 0, the first option. A value that
    // isn't among the options has index -1 and also leads to the first.
    const next = options[(options.indexOf(current) + 1) % options.length];
    onSettingsChange({ updates: { [name]: next }, actionIndex: methodIndex });
  }

  const changeSettings = useStableCallback((kind: SettingKind, methodIndex: number) => {
    if (kind === 'temp_level') step('temp_level', methodIndex);
    else if (kind === 'fan_speed_dual') step('fan_speed', methodIndex);
    else if (kind === 'time' || kind === 'thermometer_rest_time') openTimePicker(kind, methodIndex);
    else openTemperaturePicker(kind, methodIndex);
  });

  // Limits the warning to once while the component stays mounted. It is a ref because changing it
  // needs no rerender.
  const hasWarned = useRef(false);
  const toggleKeepWarm = useStableCallback(() => {
    const keep_warm = !cookSettings.keep_warm;
    // Only switching on with a probe can warn. Switching off applies at once.
    if (!hasProbe || !keep_warm || hasWarned.current || dontShowWarning) return changeCook({ keep_warm });
    // Set when the drawer opens, not when it is confirmed: after a cancel, the next press switches
    // keep warm on directly.
    hasWarned.current = true;
    closeWithEditor(
      modalPortal.show('InfoDrawer', {
        title: t('keepWarm'),
        bodyText: t('keepWarmWarningDescription'),
        hasCheck: true,
        // Stored in the app's state, so it also silences the warning for editors opened later.
        onChecked: () => setDontShowKeepWarmWarning(true),
        buttons: [
          {
            children: t('keepWarmConfirm'),
            variant: 'primary',
            closeOnPress: true,
            // Passes the value from the time of the press, which is true here, so confirming can't
            // switch keep warm off if it changed meanwhile.
            onPress: () => changeCook({ keep_warm }),
          },
          { children: t('keepWarmCancel'), variant: 'transparent', closeOnPress: true },
        ],
      }),
    );
  });

  const toggleAutoStart = useStableCallback(() => {
    // Auto start is read from and written to the last cooking function, whichever card is shown.
    // An empty list changes nothing.
    const last = methods.at(-1);
    if (last) changeMethod(last.method_id, { auto_start: !last.auto_start });
  });

  const onLockedFanSpeedPress = useStableCallback(() =>
    toasts.show({
      type: 'custom',
      text1: t('noFanSpeedOptions'),
      visibilityTime: LOCK_TOAST_MS,
      props: { icon: 'lock' },
    }),
  );

  return {
    tempUnit,
    changeSettings,
    setFanSpeed,
    toggleKeepWarm,
    toggleAutoStart,
    onLockedFanSpeedPress,
  };
}
