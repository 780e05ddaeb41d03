import { useEffect, useRef, useState } from 'react';
import { Animated, Easing, Platform, View } from 'react-native';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { StyledImage, type StyledImageProps } from '@/ui/design/controls/StyledImage';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { HIT_SLOP } from '@/ui/design/tokens/touch';
import { useStable } from '@/ui/shared/useStable';
import { DIAMETER, labelPlaces, rotations } from './dialPlaces';

const TURN_MS = 500;
/** So long the owner may take to follow. */
const FOLLOW_MS = 300;

interface DialKnobProps {
  /** The labels around the dial, six at most. */
  selections?: readonly string[];
  index?: number;
  /** Stands still in the middle of the dial. */
  image?: StyledImageProps['source'];
  /** Called once the dial has come to rest, with the position that it rests at. */
  onChange?: (index: number) => void;
  'aria-label'?: string;
}

/** A knob whose pointer turns to the label that is pressed. */
export function DialKnob({
  selections = [],
  index = 0,
  image,
  onChange,
  'aria-label': label,
}: DialKnobProps) {
  const styles = useStyles();
  const isReduced = useReduceMotion();
  /** Pressed a moment ago. Afterwards the dial shows what its parent says, which may have refused it. */
  const [turn, setTurn] = useState<{ to: number }>();
  const [shownIndex, setShownIndex] = useState(index);
  if (shownIndex !== index) {
    setShownIndex(index);
    setTurn(undefined);
  }
  const highlighted = turn?.to ?? index;

  const [position] = useState(() => new Animated.Value(index));
  useEffect(() => {
    if (!turn) {
      position.setValue(index);
      return;
    }
    Animated.timing(position, {
      toValue: turn.to,
      duration: isReduced ? 0 : TURN_MS,
      easing: Easing.inOut(Easing.quad),
      useNativeDriver: Platform.OS !== 'web',
    }).start();
  }, [position, index, turn, isReduced]);

  const told = useRef<object>(undefined);
  const tell = useStable(() => {
    if (!turn || told.current === turn) return;
    told.current = turn;
    onChange?.(turn.to);
  });
  useEffect(() => {
    if (!turn) return;
    const timers = [setTimeout(tell, TURN_MS), setTimeout(setTurn, TURN_MS + FOLLOW_MS, undefined)];
    return () => timers.forEach(clearTimeout);
  }, [turn, tell]);
  // A person who leaves while it turns has chosen, too.
  useEffect(() => tell, [tell]);

  return (
    <View role="radiogroup" aria-label={label} style={styles.box}>
      <Animated.View style={[styles.dial, { transform: [{ rotate: position.interpolate(rotations) }] }]}>
        <View style={styles.pointer} />
      </Animated.View>
      {image && <StyledImage source={image} resizeMode="contain" style={styles.image} />}
      {labelPlaces.map((place, at) => {
        const text = selections[at];
        return (
          text !== undefined && (
            <TextButton
              key={text}
              text={text}
              place={place}
              isHighlighted={at === highlighted}
              onPress={() => setTurn({ to: at })}
            />
          )
        );
      })}
    </View>
  );
}

interface TextButtonProps {
  text: string;
  place: (typeof labelPlaces)[number];
  isHighlighted: boolean;
  onPress: () => void;
}

function TextButton({ text, place: { side, fromMiddle, top }, isHighlighted, onPress }: TextButtonProps) {
  const { dimensions, spacing } = useTheme();
  const { scaledWidth, deviceWidth } = dimensions;
  const away = scaledWidth(fromMiddle);
  return (
    <PressableOpacity
      role="radio"
      aria-checked={isHighlighted}
      onPress={onPress}
      hitSlop={HIT_SLOP}
      style={{
        position: 'absolute',
        top: scaledWidth(top),
        [side === 'left' ? 'right' : 'left']: scaledWidth(DIAMETER / 2) + away,
        width: deviceWidth / 2 - away - spacing.xs,
      }}
    >
      <Typography
        variant="subhead1"
        color={isHighlighted ? 'primary' : 'text'}
        textAlign={side === 'left' ? 'right' : 'left'}
      >
        {text}
      </Typography>
    </PressableOpacity>
  );
}

const POINTER_SIZE = 32;
const IMAGE_SIZE = 120;

const useStyles = makeStyles(({ colors, dimensions: { scaledWidth } }) => {
  const circle = (diameter: number) => ({
    width: scaledWidth(diameter),
    height: scaledWidth(diameter),
    borderRadius: scaledWidth(diameter) / 2,
  });
  const middle = scaledWidth((DIAMETER - IMAGE_SIZE) / 2);
  return {
    box: { alignSelf: 'center', width: scaledWidth(DIAMETER), height: scaledWidth(DIAMETER) },
    dial: {
      ...circle(DIAMETER),
      backgroundColor: colors.bgContent,
      borderWidth: 0.5,
      borderColor: colors.borderPrimary,
    },
    pointer: {
      ...circle(POINTER_SIZE),
      position: 'absolute',
      top: scaledWidth(32),
      left: scaledWidth(32),
      backgroundColor: colors.primary,
    },
    image: {
      position: 'absolute',
      top: middle,
      left: middle,
      width: scaledWidth(IMAGE_SIZE),
      height: scaledWidth(IMAGE_SIZE),
    },
  };
});
