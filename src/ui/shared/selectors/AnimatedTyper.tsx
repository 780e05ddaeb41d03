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

/** A text whose characters appear and disappear one by one while the user types. */
export function AnimatedTyper({ text, preElement, postElement, ...look }: Props) {
  const styles = useStyles();
  return (
    <Animated.View style={styles.row}>
      <Animated.View layout={moving}>{preElement}</Animated.View>
      <LayoutAnimationConfig skipEntering={true}>
        {[...text].map((character, position) => (
          <Animated.View
            // The position identifies a character, because the same character can occur several times.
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
