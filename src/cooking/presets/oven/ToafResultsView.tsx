import { CookingMethod } from '@/base/catalogue/ovenCodes';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { getToafResults } from '../presetResults';
import { ToafResults } from './ToafResults';
import { ToastPresetView } from './ToastPresetView';

export interface ToafResultsProps {
  deviceId: string;
  /** The probe that the presets were opened for. */
  probeAddress?: string;
  /** The choices that led here, from the food's category on. */
  selectedNodes: readonly CalculatorAppTree[];
  /** The preset; its path is another one when another preset is chosen. */
  resultNode: CalculatorAppTree;
}

/** What an oven cooks a food by. The presets screen stands around it: its bar, and the swipe that leads back. */
export function ToafResultsView(props: ToafResultsProps) {
  const { deviceId, selectedNodes, resultNode } = props;
  const methods = getToafResults(resultNode).cook_settings.cooking_methods ?? [];
  if (!methods.some(({ cooking_method }) => cooking_method === CookingMethod.Toast)) {
    return <ToafResults {...props} />;
  }
  return (
    <ToastPresetView
      deviceId={deviceId}
      toastPreset={resultNode}
      selectedNodes={selectedNodes}
      alwaysShowFrozen={true}
    />
  );
}
