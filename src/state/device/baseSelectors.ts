import type { DeviceSliceState } from './types';

export interface DeviceRootState {
  Device: DeviceSliceState;
}

export const deviceSliceSelector = (state: DeviceRootState) => state.Device;
/** The app's own profiles, "1" to "4". */
export const deviceProfileCategoriesSelector = (state: DeviceRootState) => state.Device.deviceCategories;
/** The devices service's categories. */
export const categoriesSelector = (state: DeviceRootState) => state.Device.categories;
export const deviceUniqueDeviceSelector = (state: DeviceRootState) => state.Device.uniqueDevices;
export const notificationCategoriesSelector = (state: DeviceRootState) => state.Device.notificationCategories;

const categoryOf = (shortCode: string) => (state: DeviceRootState) =>
  Object.values(categoriesSelector(state)).find(({ short_code }) => short_code === shortCode);

export const smartCookerCategorySelector = categoryOf('SC');
export const smartThermometerCategorySelector = categoryOf('ST');
export const smartToafCategorySelector = categoryOf('SO');
