import { useMemo } from 'react';
import { DEVICE_CATEGORY_NAME } from '@/base/catalogue/appliances';
import { getShortCode } from '@/base/catalogue/categoryShortCodes';
import { config } from '@/base/config';
import { useAppSelector } from '@/state/access/hooks';
import { categoriesSelector } from '@/state/device/baseSelectors';
import type { CategoryRecord, DeviceMap } from '@/state/device/types';
import { useFlag } from '@/state/featureFlags/useFlag';
import { ALL_RECIPES_DEVICE_CATEGORY_ID } from '@/state/recipesHome/deviceCategory';
import { currentDeviceCategoryIdSelector } from '@/state/recipesHome/selectors';

/** What the Recipes tab can show recipes for: a kind of appliance, or all of them. */
type ToggleCategory = Pick<CategoryRecord, 'category_id' | 'name' | 'icon' | 'short_code'>;

const allRecipes: ToggleCategory = {
  category_id: ALL_RECIPES_DEVICE_CATEGORY_ID,
  name: 'All Recipes',
  icon: `${config.ASSET_ENDPOINT}/icons/recipes/ico_all_recipes_01.png`,
};

const isOven = ({ short_code }: ToggleCategory) => short_code === 'SO';

const FAMILIES = Object.keys(DEVICE_CATEGORY_NAME);
const placeOf = ({ short_code = '' }: ToggleCategory) => FAMILIES.indexOf(short_code) + 1 || Infinity;

/** Returns the kinds of appliances in the order that the whole app uses, followed by "All Recipes". */
export const listToggleCategories = (
  categories: Readonly<Record<string, CategoryRecord>>,
  hasOven: boolean,
): ToggleCategory[] => [
  ...Object.values(categories)
    .filter((category) => hasOven || !isOven(category))
    .sort((one, other) => (placeOf(one) < placeOf(other) ? -1 : 1)),
  allRecipes,
];

/** Returns the categories that the user can choose. Ovens aren't among them. */
export const listSelectableCategories = (categories: readonly ToggleCategory[]): ToggleCategory[] =>
  categories.filter((category) => category.name && !isOven(category));

/** Returns the tab's default category: a kind of appliance that the user has, otherwise "All Recipes". */
export function getFirstCategoryId(categories: readonly ToggleCategory[], devices: DeviceMap): string {
  const own = Object.values(devices).map(({ category_id }) => getShortCode(category_id));
  const first = listSelectableCategories(categories).find(({ short_code }) =>
    own.some((code) => code === short_code),
  );
  return (first ?? allRecipes).category_id;
}

export function useDeviceToggleCategories() {
  const currentDeviceCategoryId = useAppSelector(currentDeviceCategoryIdSelector);
  const categories = useAppSelector(categoriesSelector);
  const hasOven = useFlag('toafRecipes');
  const deviceCategories = useMemo(() => listToggleCategories(categories, hasOven), [categories, hasOven]);
  return {
    currentDeviceCategoryId,
    deviceCategories,
    currentDeviceCategory: deviceCategories.find(
      ({ category_id }) => category_id === currentDeviceCategoryId,
    ),
  };
}
