import { View } from 'react-native';
import { IconCardButton } from '@/cooking/guided/toolbar/ToolbarCard';
import { TOOLBAR_HEIGHT as HEIGHTS, useToolbarStyles } from '@/cooking/guided/toolbar/ToolbarFrame';
import { useToolNames } from '@/cooking/guided/toolbar/useTool';

export const TOOLBAR_HEIGHT = HEIGHTS.phone;

interface Props {
  onLinkDevice: () => void;
  onIngredientsPress: () => void;
  /** The step on screen wants a probe in the food. */
  hasProbeInstruction: boolean;
  isViewingPastStepOrCooking: boolean;
  onProbePress: () => void;
}

/** The quick tools of the recipe, across the middle of its page. */
export function Toolbar({ onIngredientsPress }: Props) {
  const styles = useToolbarStyles();
  return (
    <View style={styles.place}>
      <View role="toolbar" style={styles.bar}>
        <IconCardButton label={useToolNames().ingredients} icon="cookList" onPress={onIngredientsPress} />
      </View>
    </View>
  );
}
