import { memo } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import type { PressableOpacityProps } from '@/ui/design/controls/PressableOpacity';
import type { AnyTypographyVariant } from '@/ui/design/theme/fontStyles';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { AnyIconName } from './DeprecatedIcon';
import { StyledButton, StyledIcon, StyledText, type SwitchVariant, Wrapper } from './switchParts';

export interface SwitchSegment {
  /** Identifies the segment in `onPressed`. By default, `text` is used. */
  name?: string;
  text?: string;
  /** Icon that is shown if there is no text. */
  icon?: AnyIconName;
  color?: ColorName;
  size?: number;
}

interface SwitchProps extends Omit<PressableOpacityProps, 'children' | 'onPress'> {
  icons?: readonly SwitchSegment[];
  /** Accessibility name of the whole switch. */
  label?: string;
  pressedIndex?: number;
  onPressed?: (index: number, identifier: string) => void;
  backgroundColor?: ColorName;
  variant?: SwitchVariant;
  textVariant?: AnyTypographyVariant;
}

export const getIconColor = (color: ColorName | undefined, isPressed: boolean): ColorName =>
  isPressed || color !== 'bgMain' ? (color ?? 'bgMain') : 'neutral';

/** The older switch with several segments. `pressedIndex` selects one, and the switch doesn't change it by itself. */
export const Switch = memo(function Switch({
  icons = [],
  label,
  pressedIndex = 0,
  onPressed,
  backgroundColor = 'dropShadow',
  variant = 'small',
  textVariant = 'caption',
  ...rest
}: SwitchProps) {
  const { t } = useTranslation('common', { keyPrefix: 'button' });
  const accessibilityNames: Record<string, string> = { on: t('on'), off: t('off') };

  return (
    <Wrapper label={label} backgroundColor={backgroundColor}>
      {icons.map(({ name, text, icon, color, size = 16 }, index) => {
        const identifier = name || text || '';
        const isPressed = index === pressedIndex;
        const ownColor = getIconColor(color, isPressed);
        return (
          <StyledButton
            // biome-ignore lint/suspicious/noArrayIndexKey: two segments may have the same name, and they are never reordered
            key={`${identifier}-${index}`}
            sentry-label="Switch"
            aria-label={text || accessibilityNames[icon ?? ''] || name || icon}
            {...rest}
            isPressed={isPressed}
            variant={variant}
            onPress={() => onPressed?.(index, identifier)}
          >
            {text ? (
              <StyledText variant={variant} textVariant={textVariant} color={ownColor}>
                {text}
              </StyledText>
            ) : icon ? (
              <StyledIcon name={icon} size={size} color={ownColor} />
            ) : null}
          </StyledButton>
        );
      })}
    </Wrapper>
  );
});
