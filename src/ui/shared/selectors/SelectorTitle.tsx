import { View } from 'react-native';
import { Tag } from '@/ui/design/controls/Tag';
import { useSpokenMessage } from '@/ui/design/controls/useSpokenMessage';
import { useHasLargeTexts } from '@/ui/design/controls/useTextGrowth';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { Fade } from '@/ui/shared/Fade';

interface Props {
  title: string;
  titleColor?: ColorName;
  /** Takes the place of the title. */
  errorMessage?: string;
}

const FADE_MS = 150;

export function SelectorTitle({ title, titleColor = 'textDisabled', errorMessage }: Props) {
  const styles = useStyles();
  // The number below is what matters, and a small phone shows no more than one large thing above the keypad.
  const variant = useHasLargeTexts() ? 'title3' : 'title1';
  useSpokenMessage(errorMessage);
  return (
    <View collapsable={false} aria-live="polite" style={styles.line}>
      {errorMessage ? (
        <Fade key="error" duration={FADE_MS}>
          <Tag title={errorMessage} color="surfaceDestructionOpacity40" />
        </Fade>
      ) : (
        <Fade key="title" duration={FADE_MS}>
          <Typography role="heading" variant={variant} mode="medium" color={titleColor} textAlign="center">
            {title}
          </Typography>
        </Fade>
      )}
    </View>
  );
}

const useStyles = makeStyles(({ typography }) => ({
  // The title and the message are as high, so that nothing below moves.
  line: {
    minHeight: typography.title1.medium.lineHeight,
    alignItems: 'center',
    justifyContent: 'center',
  },
}));
