import { type Ref, useImperativeHandle, useRef } from 'react';
import { View } from 'react-native';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useHasLargeTexts } from '@/ui/design/controls/useTextGrowth';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { SpokenNews } from '../SpokenNews';
import { AnimatedTyper } from './AnimatedTyper';
import { DEFAULT_MAX_DIGITS } from './digits';
import { Shake, type ShakeHandle } from './Shake';

interface Props {
  ref?: Ref<ShakeHandle>;
  /** What the number is, for a screen reader. */
  label: string;
  digits: string;
  hasEdited: boolean;
  maxDigits?: number;
  /** Stand for a number that isn't there; as many as digits fit unless told otherwise. */
  numDashes?: number;
  unitSymbol?: string;
  suggestedValueColor?: ColorName;
  /** Of a number that nobody is typing. */
  onPress?: () => void;
}

/** The number itself is as large as the screen allows, so it leaves the growth of texts to its smaller variant. */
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
  const look = { variant: useNumberVariant(), mode: 'medium' } as const;
  const value = digits && digits + unitSymbol;
  const spoken = `${label}: ${value || '–'}`;
  const unit = (
    <Typography {...look} color={digits ? 'textSecondary' : 'textDisabled'}>
      {unitSymbol}
    </Typography>
  );

  return (
    <Shake ref={shake} style={{ width: '100%' }}>
      <SpokenNews text={value} />
      {hasEdited ? (
        <View role="group" accessible={true} aria-label={spoken}>
          <AnimatedTyper {...look} text={digits} postElement={unit} color="textPrimary" />
        </View>
      ) : (
        <PressableOpacity onPress={onPress} aria-label={spoken}>
          <Typography {...look} color={digits ? suggestedValueColor : 'textDisabled'} textAlign="center">
            {digits || '–'.repeat(numDashes)}
            {unit}
          </Typography>
        </PressableOpacity>
      )}
    </Shake>
  );
}
