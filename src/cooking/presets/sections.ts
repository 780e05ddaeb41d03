import type { CalculatorAppTreeSectionKeyEnum } from '@/cloud/rest/calculatorEnums';

export type SectionKey =
  (typeof CalculatorAppTreeSectionKeyEnum)[keyof typeof CalculatorAppTreeSectionKeyEnum];

export interface SectionData {
  /** Whether the section's choices name the food itself. The choices of other sections only say how it is cooked. */
  isFoodSection: boolean;
  /** How the section's choices are shown. */
  sectionType: 'regular' | 'picker' | 'donenessPicker';
  /** Key of the section's title in the texts for the presets screen. */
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

/** The sections of a preset tree that the app knows, in the order in which the user gets to them. */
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
