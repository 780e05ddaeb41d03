import type { CalculatorAppTreeSectionKeyEnum } from '@/cloud/rest/calculatorEnums';

export type SectionKey =
  (typeof CalculatorAppTreeSectionKeyEnum)[keyof typeof CalculatorAppTreeSectionKeyEnum];

export interface SectionData {
  /** It names the food itself; the other choices only say how it is cooked. */
  isFoodSection: boolean;
  /** How its choices are offered. */
  sectionType: 'regular' | 'picker' | 'donenessPicker';
  /** Of its title, among the presets' texts of the screens. */
  translationKey: `${string}Title`;
}

const food = (translationKey: SectionData['translationKey']): SectionData => ({
  isFoodSection: true,
  sectionType: 'regular',
  translationKey,
});

const choice = (
  translationKey: SectionData['translationKey'],
  sectionType: SectionData['sectionType'] = 'regular',
): SectionData => ({ isFoodSection: false, sectionType, translationKey });

/** What the app knows of the sections of a preset tree, in the order in which people choose. */
export const sectionData: Readonly<Record<SectionKey, SectionData>> = {
  category: food('categoryTitle'),
  sub_category: food('subCategoryTitle'),
  type: food('typeTitle'),
  cut: food('cutTitle'),
  prep: choice('prepTitle'),
  freshness: choice('freshnessTitle'),
  thickness: choice('thicknessTitle', 'picker'),
  cooking_method: choice('cookingMethodTitle'),
  doneness: choice('donenessTitle', 'donenessPicker'),
  amount: choice('amountTitle', 'picker'),
  weight: choice('weightTitle', 'picker'),
  cooking_appliance: choice('cookingApplianceTitle'),
};

export const isFoodSection = (key: string | undefined): boolean =>
  !!key && Object.hasOwn(sectionData, key) && sectionData[key as SectionKey].isFoodSection;

export const foodSectionKeys = Object.keys(sectionData).filter(isFoodSection);
