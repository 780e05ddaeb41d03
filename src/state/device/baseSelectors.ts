import type { DeviceSliceState } from './types';

export interface DeviceRootState {
  Device: DeviceSliceState;
}

/** The app's own profiles, "1" to "4". */
export const deviceProfileCategoriesSelector = (state: DeviceRootState) => state.Device.deviceCategories;
/** The devices service's categories. */
export const categoriesSelector = (state: DeviceRootState) => state.Device.categories;
export const notificationCategoriesSelector = (state: DeviceRootState) => state.Device.notificationCategories;
