import { View } from 'react-native';
import { StepPager } from '@/cooking/documents/page/StepPager';
import { useAppSelector } from '@/state/access/hooks';
import { selectTotalSteps } from '@/state/guidedCookingV2/selectors';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useDimensions } from '@/ui/design/tokens/useScreen';
import { StepCard } from './StepCard';

const MARGIN = 32;
const HEIGHT = 400;

/** Cards with the recipe's steps, one at a time. */
export function StepCarousel() {
  const { deviceWidth } = useDimensions();
  const styles = useStyles({ width: deviceWidth - MARGIN });
  if (useAppSelector(selectTotalSteps) === 0) return null;
  return (
    <View style={styles.frame}>
      <StepPager
        renderStep={(step, { stepProgress, isCurrent }) => (
          <StepCard step={step} isCompleted={!!stepProgress?.completed} isCurrent={isCurrent} />
        )}
      />
    </View>
  );
}

const useStyles = makeStyles((_, { width }: { width: number }) => ({ frame: { width, height: HEIGHT } }));
