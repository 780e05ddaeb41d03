import { useTranslation } from '@/i18n/useTranslation';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { type SectionData, type SectionKey, sectionData } from './sections';

/** Returns the title for a group of choices, such as "Thickness". Empty if the app doesn't know their section. */
export function useSectionTitle([node]: readonly CalculatorAppTree[]): string {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const section: SectionData | undefined = sectionData[node?.section_key as SectionKey];
  return section ? t(section.translationKey) : '';
}
