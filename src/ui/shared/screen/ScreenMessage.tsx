import { memo } from 'react';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useSpokenMessage } from '@/ui/design/controls/useSpokenMessage';
import type { AnyTypographyVariant } from '@/ui/design/theme/fontStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { getHitSlop } from '@/ui/design/tokens/touch';

interface ScreenMessageProps {
  text?: string;
  color: ColorName;
  variant?: AnyTypographyVariant;
}

/** What went wrong, or right. Screen readers say it when it comes. */
export const ScreenMessage = memo(function ScreenMessage({
  text,
  color,
  variant = 'caption',
  textAlign,
}: ScreenMessageProps & { textAlign?: 'center' }) {
  useSpokenMessage(text);
  return (
    <Typography aria-live="polite" variant={variant} color={color} textAlign={textAlign}>
      {text}
    </Typography>
  );
});

const ONE_LINE_HEIGHT = 32;
/** It is as wide as the window, which would else be scrolled sideways. */
const slop = getHitSlop(ONE_LINE_HEIGHT);
const HIT_SLOP = { top: slop, bottom: slop };

/** The message above the buttons. */
export function BottomMessage({ onPress, ...message }: ScreenMessageProps & { onPress?: () => void }) {
  const styles = useStyles();
  return (
    <PressableOpacity
      onPress={onPress}
      disabled={!onPress}
      activeOpacity={0.8}
      hitSlop={HIT_SLOP}
      style={styles.area}
    >
      <ScreenMessage {...message} textAlign="center" />
    </PressableOpacity>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  area: { alignItems: 'center', paddingTop: spacing.sm, paddingHorizontal: spacing.sm },
}));
