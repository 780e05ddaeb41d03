import { memo } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import type { PressableOpacityProps } from '@/ui/design/controls/PressableOpacity';
import type { AnyTypographyVariant } from '@/ui/design/theme/fontStyles';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { AnyIconName } from './DeprecatedIcon';
import { StyledButton, StyledIcon, StyledText, type SwitchVariant, Wrapper } from './switchParts';

export interface SwitchSegment {
  /** Tells the owner which segment was pressed; the text does so where there is no name. */
  name?: string;
  text?: string;
  /** Drawn where there is no text. */
  icon?: AnyIconName;
  color?: ColorName;
  size?: number;
}

interface SwitchProps extends Omit<PressableOpacityProps, 'children' | 'onPress'> {
  icons?: readonly SwitchSegment[];
  /** What it sets, for those who can't see the text beside it. */
  label?: string;
  pressedIndex?: number;
  onPressed?: (index: number, identifier: string) => void;
  backgroundColor?: ColorName;
  variant?: SwitchVariant;
  textVariant?: AnyTypographyVariant;
}

export const getIconColor = (color: ColorName | undefined, isPressed: boolean): ColorName =>
  isPressed || color !== 'bgMain' ? (color ?? 'bgMain') : 'neutral';

/** The older segmented switch. Its owner says which segment is pressed. */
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
  const spoken: Record<string, string> = { on: t('on'), off: t('off') };

  return (
    <Wrapper label={label} backgroundColor={backgroundColor}>
      {icons.map(({ name, text, icon, color, size = 16 }, index) => {
        const identifier = name || text || '';
        const isPressed = index === pressedIndex;
        const ownColor = getIconColor(color, isPressed);
        return (
          <StyledButton
            // biome-ignore lint/suspicious/noArrayIndexKey: two segments may have the same name, and none ever moves
            key={`${identifier}-${index}`}
            sentry-label="Switch"
            aria-label={text || spoken[icon ?? ''] || name || icon}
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
