import { storage } from '@/platform/keyValue';

const KEY = 'presets.lastCategory';

/** The category of the appliance whose presets were opened last. */
export const lastApplianceCategory = {
  get: () => storage.getString(KEY),
  set: (deviceCategoryId: string) => storage.set(KEY, deviceCategoryId),
};
