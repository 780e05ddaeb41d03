import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { deviceHasError } from '@/base/catalogue/cookerStatus';
import { FeatureCompatibilityNameEnum } from '@/base/catalogue/features';
import { legacySBDeviceData, SBDeviceData, type SmartBarControl } from '@/base/catalogue/smartBar';
import { useDeviceSharing } from '@/devices/sharing/useDeviceSharing';
import { useAppSelector } from '@/state/access/hooks';
import {
  cookingMethodSelector,
  gcLinkSelector,
  isDeviceRunningSelector,
  modelNumberSelector,
  operatingErrorSelector,
  operatingStateSelector,
  operatingWarningSelector,
} from '@/state/device/selectors';
import { useDevice } from '@/state/device/useDevice';
import { useFeatureCompatibility } from '@/state/device/useFeatureCompatibility';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { sessionIdSelector } from '@/state/process/selectors';

const { COOKING, DELAY_START, KEEP_WARM, RELEASE_PRESSURE } = OPERATING_STATE;

const NO_ROWS: readonly SmartBarControl[] = [];

/** Returns the settings that the cooker's method has, and the phase of its cook. */
export function useSmartCooker(deviceId: string) {
  const props = { deviceId };
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, props));
  const cookingMethod = Number(useAppSelector((state) => cookingMethodSelector(state, props)) ?? 0);
  const operatingState = useAppSelector((state) => operatingStateSelector(state, props)) ?? 0;
  const operatingError = useAppSelector((state) => operatingErrorSelector(state, props)) ?? 0;
  const operatingWarning = useAppSelector((state) => operatingWarningSelector(state, props)) ?? 0;
  const isRunning = useAppSelector((state) => isDeviceRunningSelector(state, props));
  const isLinked = useAppSelector((state) => !!gcLinkSelector(state, props));
  const sessionId = useAppSelector((state) => sessionIdSelector(state, props));
  const { isConnected } = useDevice(props);
  // Also check the phone's own network: after it goes offline, the cloud connection may seem to work for some more
  // seconds.
  const isOffline = useAppSelector(isInternetReachableSelector) === false;
  const { isJoinedCook } = useDeviceSharing(props);
  const { isFeatureSupported } = useFeatureCompatibility();
  const hasFermentTemp = isFeatureSupported({
    feature: FeatureCompatibilityNameEnum.FermentTargetTemp,
    deviceId,
  });
  const layout = (hasFermentTemp ? SBDeviceData : legacySBDeviceData)[modelNumber];
  return {
    controllers: layout?.[cookingMethod] ?? NO_ROWS,
    isConnected,
    isRunning,
    hasError: deviceHasError({ operatingError, operatingWarning }),
    isDelay: operatingState === DELAY_START,
    isKeepWarm: operatingState === KEEP_WARM,
    /**
     * Whether the cooker's timer currently counts the cooking time. In other phases it counts something else, such as
     * the start delay.
     */
    showTotalTime: isRunning && operatingState === COOKING,
    /** Whether all settings of the running cook are locked. */
    controllerDisabled:
      !isJoinedCook({ sessionId }) ||
      !isConnected ||
      isOffline ||
      isLinked ||
      operatingState === RELEASE_PRESSURE,
  };
}
