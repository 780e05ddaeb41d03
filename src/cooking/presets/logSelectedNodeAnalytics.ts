/*
 * Logs the selected preset node as a click on the presets screen. An undefined node is still
 * logged, with an empty name as its content.
 */
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import type { CalculatorAppTree } from '@/state/calculator/types';

/** Logs a choice that the user has made on the way to a preset. */
export function logSelectedNodeAnalytics(node: CalculatorAppTree | undefined, modelNumber: string): void {
  const { is_chef_pick, is_usda_approved } = node?.data ?? {};
  // Copies a mark only if the node defines it, so false is logged as a real value while undefined
  // is left out. If neither mark is defined, extra_attributes is omitted altogether.
  const marks = {
    ...(is_chef_pick !== undefined && { is_chef_pick }),
    ...(is_usda_approved !== undefined && { is_usda_approved }),
  };
  logClick(SCREENS.PRESETS, {
    feature_code: 'times_temps',
    section_name: node?.section_name || node?.section_key,
    component_name: ComponentNames.times_temps_card,
    component_content: node?.name ?? '',
    model_number: modelNumber,
    ...(Object.keys(marks).length > 0 && { extra_attributes: marks }),
  });
}
