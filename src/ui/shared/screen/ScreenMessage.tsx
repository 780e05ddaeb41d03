import { memo } from 'react';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useAnnounceMessage } from '@/ui/design/controls/useAnnounceMessage';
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

/** An error or a success message. Screen readers announce it when it appears. */
export const ScreenMessage = memo(function ScreenMessage({
  text,
  color,
  variant = 'caption',
  textAlign,
}: ScreenMessageProps & { textAlign?: 'center' }) {
  useAnnounceMessage(text);
  return (
    <Typography aria-live="polite" variant={variant} color={color} textAlign={textAlign}>
      {text}
    </Typography>
  );
});

const ONE_LINE_HEIGHT = 32;
/**
 * Enlarge the press area only vertically. The message is as wide as the window, and a wider area would let the user
 * scroll the page sideways.
 */
const slop = getHitSlop(ONE_LINE_HEIGHT);
const HIT_SLOP = { top: slop, bottom: slop };

/** Message above a screen's buttons. */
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
