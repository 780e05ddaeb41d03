import type { ReactNode } from 'react';
import Animated, {
  FadeInDown,
  FadeOutDown,
  LayoutAnimationConfig,
  LinearTransition,
} from 'react-native-reanimated';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography, type TypographyProps } from '@/ui/design/theme/Typography';

interface Props extends Pick<TypographyProps, 'variant' | 'mode' | 'color'> {
  text: string;
  preElement?: ReactNode;
  postElement?: ReactNode;
}

const STEP_MS = 150;
const moving = LinearTransition.duration(STEP_MS);
const coming = FadeInDown.duration(STEP_MS);
const going = FadeOutDown.duration(STEP_MS);

/** A text whose characters come and go one by one as they are typed. */
export function AnimatedTyper({ text, preElement, postElement, ...look }: Props) {
  const styles = useStyles();
  return (
    <Animated.View style={styles.row}>
      <Animated.View layout={moving}>{preElement}</Animated.View>
      <LayoutAnimationConfig skipEntering={true}>
        {[...text].map((character, position) => (
          <Animated.View
            // A character is known by its place.
            // biome-ignore lint/suspicious/noArrayIndexKey: see above
            key={position}
            layout={moving}
            entering={coming}
            exiting={going}
          >
            <Typography {...look}>{character}</Typography>
          </Animated.View>
        ))}
      </LayoutAnimationConfig>
      <Animated.View layout={moving}>{postElement}</Animated.View>
    </Animated.View>
  );
}

const useStyles = makeStyles(() => ({
  row: { flexDirection: 'row', justifyContent: 'center', alignSelf: 'center' },
}));
