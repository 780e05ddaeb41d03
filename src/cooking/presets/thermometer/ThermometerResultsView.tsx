import { View } from 'react-native';
import type { CalculatorAppTree, CalculatorNodes } from '@/state/calculator/types';
import { Typography } from '@/ui/design/theme/Typography';
import type { MultiPresetResult } from '../multiPresets';
import { getThermometerResults } from '../presetResults';
import type { PresetsSelectionActions } from '../selection';

export interface ThermometerResultsProps {
  deviceId: string;
  /** The tree, by path. */
  nodes: CalculatorNodes;
  /** One for each food, in their order. */
  multiPresetResults: readonly MultiPresetResult[];
  presetsSelectionActions: PresetsSelectionActions;
  /** The choices that led here, from the food's category on. */
  selectedNodes: readonly CalculatorAppTree[];
}

/** What a thermometer's foods are cooked by. The presets screen stands around it: its bar, and the swipe that leads back. */
export function ThermometerResultsView({ multiPresetResults }: ThermometerResultsProps) {
  return (
    <View>
      {multiPresetResults.map(({ resultNode, probe }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a food is known by its place
        <Typography key={index} textAlign="center">
          {[getThermometerResults(resultNode).name, probe?.name].filter(Boolean).join(' · ')}
        </Typography>
      ))}
    </View>
  );
}
