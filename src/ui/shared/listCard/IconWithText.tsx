import { memo } from 'react';
import { PressableBox, type PressableBoxProps } from '@/ui/design/controls/PressableBox';
import type { ActionKeyProps } from '@/ui/design/controls/presses';
import { Spinner } from '@/ui/design/controls/Spinner';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { useDeprecatedTheme } from '@/ui/design/legacy/useDeprecatedTheme';
import { Typography, type TypographyProps } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { getHitSlop } from '@/ui/design/tokens/touch';

export interface IconWithTextProps extends ActionKeyProps {
  iconName?: AnyIconName;
  /** Colour of the icon and the spinner. */
  iconColor?: ColorName;
  text?: string;
  /** Name of the thing that the button acts on, for screen readers. Needed if a page has several of these buttons. */
  subject?: string;
  textColor?: ColorName;
  /** Shows a spinner instead of the icon. */
  loading?: boolean;
  disabled?: boolean;
  onPress?: () => void;
}

const ICON_SIZE = 16;

/** A small icon with a text. With `onPress` it is a button. */
export const IconWithText = memo(function IconWithText({
  iconName,
  iconColor = 'text',
  text,
  subject,
  textColor = 'lowEmphasis',
  loading = false,
  disabled = false,
  actionKey,
  onPress,
}: IconWithTextProps) {
  return (
    <MainWrapper
      actionKey={actionKey}
      onPress={onPress}
      disabled={disabled}
      aria-busy={loading}
      aria-label={subject ? `${text}: ${subject}` : undefined}
    >
      {loading ? (
        <StyledLoading color={iconColor} />
      ) : (
        <DeprecatedIcon name={iconName} color={iconColor} size={ICON_SIZE} testID="ActionIcon" />
      )}
      <StyledText color={textColor}>{text}</StyledText>
    </MainWrapper>
  );
});

export function MainWrapper(props: PressableBoxProps) {
  const { spacing } = useDeprecatedTheme();
  const slop = getHitSlop(ICON_SIZE);
  return (
    <PressableBox
      hitSlop={{ top: slop, bottom: slop }}
      {...props}
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        marginTop: spacing.xs,
        marginRight: spacing.sm,
      }}
    />
  );
}

export function StyledText(props: TypographyProps) {
  const marginLeft = useDeprecatedTheme().spacing.xs;
  return <Typography {...props} variant="caption" style={{ flexShrink: 1, marginLeft }} />;
}

export const StyledLoading = ({ color = 'text' }: { color?: ColorName }) => (
  <Spinner size="small" color={useDeprecatedTheme().colors[color]} />
);
