import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';

/** Which part of the Recipes home belongs to a model. */
export function getScreenContextForRecipesHomeBasedOnDeviceUsed(modelNumber = '') {
  if (thermometerTypes.includes(modelNumber)) return 'smart_thermometer';
  return smartCookerTypes.includes(modelNumber) ? 'smart_cooker' : 'all_recipes';
}
