import type { DeviceSliceState } from './types';

export interface DeviceState {
  Device: DeviceSliceState;
}

export const deviceSliceSelector = (state: DeviceState) => state.Device;
/** The app's own profiles, "1" to "4". */
export const deviceProfileCategoriesSelector = (state: DeviceState) => state.Device.deviceCategories;
/** The devices service's categories. */
export const categoriesSelector = (state: DeviceState) => state.Device.categories;
export const deviceUniqueDeviceSelector = (state: DeviceState) => state.Device.uniqueDevices;
export const notificationCategoriesSelector = (state: DeviceState) => state.Device.notificationCategories;

const categoryOf = (shortCode: string) => (state: DeviceState) =>
  Object.values(categoriesSelector(state)).find(({ short_code }) => short_code === shortCode);

export const smartCookerCategorySelector = categoryOf('SC');
export const smartThermometerCategorySelector = categoryOf('ST');
export const smartToafCategorySelector = categoryOf('SO');
