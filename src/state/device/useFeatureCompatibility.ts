import { useEffect, useMemo } from 'react';
import { shallowEqual, useStore } from 'react-redux';
import { useAppDispatch, useAppSelector } from '@/state/access/hooks';
import type { RootState } from '@/state/slices';
import { deviceActionCreators } from './actions';
import { createFeatureRules } from './featureRules';
import { featureCompatibilitiesSelector, uniqueDevicesSelector } from './selectors';

function getIdentities(state: RootState) {
  const devices = Object.entries(uniqueDevicesSelector(state));
  return Object.fromEntries(devices.map(([deviceId, { device }]) => [deviceId, device]));
}

/**
 * Returns functions that check whether the firmware of the user's appliances and the version of the app support a
 * feature.
 */
export function useFeatureCompatibility() {
  const dispatch = useAppDispatch();
  const { getState } = useStore<RootState>();
  const compatibilities = useAppSelector(featureCompatibilitiesSelector);
  // Compare the values one by one, so that reports about cooks don't render the view again.
  const identities = useAppSelector(getIdentities, shallowEqual);
  const appVersion = useAppSelector((state) => state.App.deviceInfo.APP_VERSION);

  useEffect(() => {
    const state = getState();
    // If several cards on a page use this hook, only the first one requests the list.
    const isLoading = state.Device.featureCompatibilitiesState?.loading;
    if (!featureCompatibilitiesSelector(state) && !isLoading) {
      dispatch(deviceActionCreators.retrieveFeatureCompatibilities());
    }
  }, [dispatch, getState]);

  return useMemo(
    () => createFeatureRules({ compatibilities, identities, appVersion }),
    [compatibilities, identities, appVersion],
  );
}
