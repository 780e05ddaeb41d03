import type { DeviceSliceState } from './types';

export interface DeviceRootState {
  Device: DeviceSliceState;
}

/** The app's own appliance categories, with the keys "1" to "4". */
export const deviceProfileCategoriesSelector = (state: DeviceRootState) => state.Device.deviceCategories;
/** Categories from the devices service, keyed by the service's ids. */
export const categoriesSelector = (state: DeviceRootState) => state.Device.categories;
export const notificationCategoriesSelector = (state: DeviceRootState) => state.Device.notificationCategories;
