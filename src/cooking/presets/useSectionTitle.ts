import { useTranslation } from '@/i18n/useTranslation';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { type SectionData, type SectionKey, sectionData } from './sections';

/** What is chosen among these nodes, as "Thickness"; empty for a section that the app doesn't know. */
export function useSectionTitle([node]: readonly CalculatorAppTree[]): string {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const section: SectionData | undefined = sectionData[node?.section_key as SectionKey];
  return section ? t(section.translationKey) : '';
}
