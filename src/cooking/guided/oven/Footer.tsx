import { View } from 'react-native';
import { smartToafTypes } from '@/base/catalogue/appliances';
import { firstRecipeDeviceTypeSelector, isLastStepSelector } from '@/state/guidedCooking/selectors';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ClientStatusText } from '../shared/ClientStatusText';
import { ErrorMessage } from '../shared/ErrorMessage';
import { useGuidedCookingPage } from '../shared/GuidedCookingContext';
import { TimeDriftNotice } from '../shared/TimeDriftNotice';
import { useStepSelector } from '../shared/useForegroundStep';
import { CTAButton } from './CTAButton';
import { KeepWarmAndFinishButtons } from './KeepWarmAndFinishButtons';
import { WarningMessage } from './WarningMessage';

/** Over the page's end: what is in the way, how the links stand, and what comes next. */
export function Footer({ onHeight }: { onHeight: (height: number) => void }) {
  const styles = useStyles();
  const { isJumpStart } = useGuidedCookingPage();
  const isEnd = useStepSelector(
    (state, step) =>
      isLastStepSelector(state, step) &&
      smartToafTypes.includes(firstRecipeDeviceTypeSelector(state, step) ?? ''),
  );
  return (
    <View style={styles.footer} onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)}>
      <WarningMessage />
      <TimeDriftNotice fallback={<ClientStatusText />} />
      <ErrorMessage />
      {isEnd && !isJumpStart ? <KeepWarmAndFinishButtons /> : <CTAButton />}
    </View>
  );
}

const useStyles = makeStyles(({ safeAreaInsets, spacing }) => ({
  footer: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    left: 0,
    gap: spacing.xs,
    paddingHorizontal: spacing.sm,
    paddingBottom: Math.max(safeAreaInsets.bottom, spacing.sm),
  },
}));
