import type { CalculatorAppTree } from '@/state/calculator/types';
import { Typography } from '@/ui/design/theme/Typography';
import { getToafResults } from '../presetResults';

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
export function ToafResultsView({ resultNode }: ToafResultsProps) {
  return <Typography textAlign="center">{getToafResults(resultNode).name}</Typography>;
}
