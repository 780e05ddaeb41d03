import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';

/** Returns the analytics name for the part of the Recipes tab that shows a model's recipes. */
export function getScreenContextForRecipesHomeBasedOnDeviceUsed(modelNumber = '') {
  if (thermometerTypes.includes(modelNumber)) return 'smart_thermometer';
  return smartCookerTypes.includes(modelNumber) ? 'smart_cooker' : 'all_recipes';
}
