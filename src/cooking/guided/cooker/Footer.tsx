import { View } from 'react-native';
import { isRecipeFinishedSelector } from '@/state/guidedCooking/selectors';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ClientStatusText } from '../shared/ClientStatusText';
import { ErrorMessage } from '../shared/ErrorMessage';
import { TimeDriftNotice } from '../shared/TimeDriftNotice';
import { useForegroundStep, useStepSelector } from '../shared/useForegroundStep';
import { CTAButton } from './CTAButton';
import { KeyRequest } from './KeyRequest';

/** Over the page's end: how the links stand, what went wrong, and the button that moves the recipe on. */
export function Footer({ onHeight }: { onHeight: (height: number) => void }) {
  const { recipeId } = useForegroundStep();
  const isFinished = useStepSelector(isRecipeFinishedSelector);
  return (
    <View style={useStyles().footer} onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)}>
      <TimeDriftNotice fallback={<ClientStatusText />} />
      <ErrorMessage />
      {!isFinished && <KeyRequest recipeId={recipeId} />}
      <CTAButton />
    </View>
  );
}

const useStyles = makeStyles(({ colors, safeAreaInsets, spacing }) => ({
  footer: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    left: 0,
    gap: spacing.xs,
    paddingBottom: Math.max(safeAreaInsets.bottom, spacing.sm),
    // The step's text passes below it.
    backgroundColor: colors.bgMain,
  },
}));
