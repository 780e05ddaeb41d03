import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { createRegionConfig } from '@/state/settings/region';

/** Models that are sold in the app's region. */
const supportedModels = createRegionConfig([...smartCookerTypes, ...thermometerTypes, ...smartToafTypes], {
  GB: (models) => void models.splice(0, models.length, ...thermometerTypes),
});

export const useDeviceModelSupport = (modelNumber = ''): boolean => supportedModels.includes(modelNumber);
