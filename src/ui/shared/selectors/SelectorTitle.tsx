import { View } from 'react-native';
import { Tag } from '@/ui/design/controls/Tag';
import { useAnnounceMessage } from '@/ui/design/controls/useAnnounceMessage';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { Fade } from '@/ui/shared/Fade';

interface Props {
  title: string;
  titleColor?: ColorName;
  /** Message that replaces the title. */
  errorMessage?: string;
}

const FADE_MS = 150;

export function SelectorTitle({ title, titleColor = 'textDisabled', errorMessage }: Props) {
  const styles = useStyles();
  // Use a smaller title with large texts. A small phone only has room for one large text above the keypad, and that is
  // the number.
  const variant = useHasLargeTexts() ? 'title3' : 'title1';
  useAnnounceMessage(errorMessage);
  return (
    <View collapsable={false} aria-live="polite" style={styles.line}>
      {errorMessage ? (
        <Fade key="error" duration={FADE_MS}>
          {/* Not in the colour of errors, which is hard to read on this background. */}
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
  // Reserve the height of the title for the error message, too, so that nothing below moves.
  line: {
    minHeight: typography.title1.medium.lineHeight,
    alignItems: 'center',
    justifyContent: 'center',
  },
}));
