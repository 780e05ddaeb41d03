import { type Ref, useImperativeHandle, useRef } from 'react';
import { View } from 'react-native';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { SpokenChange } from '../SpokenChange';
import { AnimatedTyper } from './AnimatedTyper';
import { DEFAULT_MAX_DIGITS } from './digits';
import { Shake, type ShakeHandle } from './Shake';

interface Props {
  ref?: Ref<ShakeHandle>;
  /** Accessibility name of the number. */
  label: string;
  digits: string;
  hasEdited: boolean;
  maxDigits?: number;
  /** Number of dashes that are shown without a value. Default: `maxDigits`. */
  numDashes?: number;
  unitSymbol?: string;
  suggestedValueColor?: ColorName;
  /** Called when the number is pressed before anything has been typed. */
  onPress?: () => void;
}

/**
 * Returns the text style of the number. The usual style is as large as the screen allows, so it can't grow with the
 * user's text size. With large texts, returns a smaller style that grows.
 */
export const useNumberVariant = () => (useHasLargeTexts() ? 'largeNumber' : 'massiveNumber');

/** The large number above a keypad. */
export function NumberDisplay({
  ref,
  label,
  digits,
  hasEdited,
  maxDigits = DEFAULT_MAX_DIGITS,
  numDashes = maxDigits,
  unitSymbol = '',
  suggestedValueColor = 'textSecondary',
  onPress,
}: Props) {
  const shake = useRef<ShakeHandle>(null);
  useImperativeHandle(ref, () => ({ shake: () => shake.current?.shake() }), []);
  const textProps = { variant: useNumberVariant(), mode: 'medium' } as const;
  const value = digits && digits + unitSymbol;
  const accessibilityName = `${label}: ${value || '–'}`;
  const unit = (
    <Typography {...textProps} color={digits ? 'textSecondary' : 'textDisabled'}>
      {unitSymbol}
    </Typography>
  );

  return (
    <Shake ref={shake} style={{ width: '100%' }}>
      <SpokenChange text={value} />
      {hasEdited ? (
        <View role="group" accessible={true} aria-label={accessibilityName}>
          <AnimatedTyper {...textProps} text={digits} postElement={unit} color="textPrimary" />
        </View>
      ) : (
        <PressableOpacity onPress={onPress} aria-label={accessibilityName}>
          <Typography {...textProps} color={digits ? suggestedValueColor : 'textDisabled'} textAlign="center">
            {digits || '–'.repeat(numDashes)}
            {unit}
          </Typography>
        </PressableOpacity>
      )}
    </Shake>
  );
}
