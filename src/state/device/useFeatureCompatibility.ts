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

/** Checks features against the firmware of the user's appliances and the version of the app. */
export function useFeatureCompatibility() {
  const dispatch = useAppDispatch();
  const { getState } = useStore<RootState>();
  const compatibilities = useAppSelector(featureCompatibilitiesSelector);
  // Equal by items, so that what appliances report of their work draws nothing.
  const identities = useAppSelector(getIdentities, shallowEqual);
  const appVersion = useAppSelector((state) => state.App.deviceInfo.APP_VERSION);

  useEffect(() => {
    const state = getState();
    // A list of cards asks once.
    const isAsking = state.Device.featureCompatibilitiesState?.loading;
    if (!featureCompatibilitiesSelector(state) && !isAsking) {
      dispatch(deviceActionCreators.retrieveFeatureCompatibilities());
    }
  }, [dispatch, getState]);

  return useMemo(
    () => createFeatureRules({ compatibilities, identities, appVersion }),
    [compatibilities, identities, appVersion],
  );
}
