import { StackActions, useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import { SMART_TOAF_CATEGORY } from '@/base/catalogue/appliances';
import { getShortCode } from '@/base/catalogue/categoryShortCodes';
import { DeviceState } from '@/base/catalogue/ovenStates';
import { OtaStatus } from '@/base/catalogue/statusCodes';
import { capitalize } from '@/base/text';
import { useFirmwareUpdate } from '@/devices/management/useFirmwareUpdate';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isCloudReachableSelector } from '@/state/device/reachability';
import { getRegisteredProbes } from '@/state/device/registeredProbes';
import {
  deviceCategoryIdSelector,
  deviceDeviceStateSelector,
  deviceDockedListSelector,
  deviceManifestSelector,
  deviceManifestVersionSelector,
  deviceModelsCategoryIdSelector,
  hasNewUpdateSelector,
  modelNumberSelector,
} from '@/state/device/selectors';
import { useDevice } from '@/state/device/useDevice';
import { useFeatureCompatibility } from '@/state/device/useFeatureCompatibility';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import { isCookInProgressSelector } from '@/state/process/cookInProgress';
import type { RootState } from '@/state/slices';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useVersionCheck } from './useVersionCheck';

interface FirmwareParams {
  deviceId?: string;
  /** Whether the first page of the stack opens once an update is running. */
  popToTop?: boolean;
}

export interface FirmwarePageProps {
  route: { params?: FirmwareParams };
}

/** Time that the user can see the running update before the page closes. */
const CLOSE_DELAY_MS = 1000;

/** Navigates back to the first page as soon as `shouldReturn` is true, unless another page is open. */
function useAutoReturnToTop(shouldReturn: boolean): void {
  const navigation = useAppNavigation();
  const isFocused = useIsFocused();
  const leave = useEffectEvent(() => navigation.dispatch(StackActions.popToTop()));
  const isLeaving = shouldReturn && isFocused;
  useEffect(() => {
    if (!isLeaving) return;
    const timer = setTimeout(leave, CLOSE_DELAY_MS);
    return () => clearTimeout(timer);
  }, [isLeaving]);
}

function usePresetReload(deviceId: string) {
  const { clearCalculatorNodesByPath, getCalculatorData } = useSliceActions('Calculator');
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const deviceCategoryId = useAppSelector((state) => deviceModelsCategoryIdSelector(state, { modelNumber }));
  return (firmwareVersion: string | undefined) => {
    clearCalculatorNodesByPath({ deviceCategoryId });
    getCalculatorData({ deviceCategoryId, firmwareVersion, byPath: true });
  };
}

/**
 * Whether a hub has undocked probes with incompatible firmware. Docked probes don't count, because the hub updates them
 * itself.
 */
function hasOldProbesOutsideSelector(state: RootState, hub: { deviceId: string }): boolean {
  const docked = deviceDockedListSelector(state, hub);
  return getRegisteredProbes(state, hub).some(
    ({ is_incompatible, address = '' }) => is_incompatible && !docked.includes(address),
  );
}

/**
 * Returns the texts and actions of an appliance's firmware page. Used by both designs of the page: one for ovens, one
 * for cookers and hubs.
 */
export function useFirmwarePage({ deviceId = '', popToTop = false }: FirmwareParams) {
  const { t } = useTranslation('screens', { keyPrefix: 'preferenceFirmwareUpdate' });
  const translateError = useErrorTranslation();
  const props = { deviceId };
  const category = useAppSelector((state) => deviceCategoryIdSelector(state, props));
  const currentVersion = useAppSelector((state) => deviceManifestVersionSelector(state, props)) ?? '';
  const manifest = useAppSelector((state) => deviceManifestSelector(state, props));
  const hasNewUpdate = useAppSelector((state) => Boolean(hasNewUpdateSelector(state, props)));
  const deviceState = useAppSelector((state) => deviceDeviceStateSelector(state, props));
  const isCooking = useAppSelector((state) => isCookInProgressSelector(state, props));
  const isReachable = useAppSelector((state) => isCloudReachableSelector(state, props));
  const hasOldProbesOutside = useAppSelector((state) => hasOldProbesOutsideSelector(state, props));
  const { connect } = useSliceActions('Device');
  const { isAppUpdateNeeded } = useFeatureCompatibility();
  const reloadPresets = usePresetReload(deviceId);

  const { otaStatus } = useDevice(props);
  const { start, end, hasStarted, isRequested, ...update } = useFirmwareUpdate(deviceId);
  const isOven = category === SMART_TOAF_CATEGORY;
  // Whether an oven is installing firmware. Only ovens report this themselves.
  const isOvenInstalling = isOven && deviceState === DeviceState.OTA_IN_PROGRESS;
  const isInstalling = isOven ? isOvenInstalling : otaStatus === OtaStatus.LOADING;
  const isUpdating = isRequested || isInstalling;
  const check = useVersionCheck(deviceId, { isInstalling, isRequested, reportsOwnUpdate: isOvenInstalling });
  const { isChecking } = check;

  const isFinished = end === 'success';
  // Whether to offer a connection. During an update there is no need: the appliance restarts and reconnects
  // automatically.
  const isOffline = !isReachable && !hasStarted && !isInstalling;
  const isOffered = hasNewUpdate && !isFinished && !isChecking;
  useAutoReturnToTop(popToTop && hasStarted && end !== 'failure');

  function getStatus(): string {
    const version = capitalize(manifest?.version ?? '');
    if (isFinished) return t('finishedUpdate');
    if (isChecking) return t('checkingForUpdate');
    // If another phone started the update, the new version may be unknown. Show a text without it.
    if (isUpdating) return version ? t('updating', { version }) : t('updatingButton');
    if (hasNewUpdate) return t('newUpdate', { version });
    return t(check.error ? 'unknownUpdate' : 'upToDate');
  }

  function getMessage() {
    if (isCooking && hasNewUpdate && !isUpdating) {
      return { error: t('cookingInProgress'), errorColor: 'textDestructiveSecondary' } as const;
    }
    // Report an oven that was disconnected during its update. The restart at the end of the update doesn't count,
    // because the oven announces it.
    if (isOvenInstalling && !isReachable && !update.isRebooting) {
      return { error: t('ovenLost'), errorColor: 'textDestructionPrimary' } as const;
    }
    // Hide errors during an oven's update: the app may have stopped waiting although the update continues.
    const error = isFinished || isOvenInstalling ? undefined : (update.error ?? check.error);
    return { error: translateError(error) || undefined, errorColor: 'textDestructionPrimary' } as const;
  }

  function press() {
    if (isAppUpdateNeeded(deviceId)) {
      modalPortal.show('AppUpdateModal', { deviceId });
      return;
    }
    // Install the newest available version, even if its manifest is unknown.
    start();
    if (isOven) reloadPresets(manifest?.version);
  }

  function getButton() {
    if (isOffline) {
      return {
        label: t('connectWifi'),
        isBusy: false,
        disabled: isCooking && !isOven,
        onPress: () => connect({ deviceId, deviceCategory: category }),
      };
    }
    if (!isOffered) {
      if (!check.onRetry || isFinished) return undefined;
      return {
        label: t('common:error.tryAgain'),
        isBusy: isChecking,
        disabled: isChecking,
        onPress: check.onRetry,
      };
    }
    return {
      label: t(isUpdating ? 'updatingButton' : 'updateButton'),
      isBusy: isUpdating,
      disabled: isCooking || isUpdating,
      onPress: press,
    };
  }

  function getCaution() {
    if (isShownUpdating) return t('updatingCaution', { context: getShortCode(category) });
    const isNewest = !hasNewUpdate && !isChecking && !check.error && !isOffline;
    return isNewest && hasOldProbesOutside
      ? t('portal:selectProbesDrawer.updateRequiredDescription')
      : undefined;
  }

  const isShownUpdating = isUpdating && !isChecking;
  return {
    title: t('navTitle'),
    currentVersionTitle: t('currentVersion'),
    currentVersion,
    status: getStatus(),
    message: getMessage(),
    button: getButton(),
    notes: isOffered && !isUpdating ? manifest?.description : undefined,
    caution: getCaution(),
    isChecking: isChecking && !isFinished,
    isOffline,
    isUpdating: isShownUpdating,
    isFinished,
    isRebooting: update.isRebooting,
    progress: update.progress,
  };
}

export type FirmwarePage = ReturnType<typeof useFirmwarePage>;
