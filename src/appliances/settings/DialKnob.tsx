/*
 * Draws a dial with labels around it and turns its pointer to the label that the user presses. A
 * press is first kept as a local `turn`, which drives the highlight and the animation, and
 * `onChange` is called only when the turn is over. The parent owns the real position: as soon as
 * `index` changes, or after a short wait without a change, the local turn is dropped and the dial
 * shows `index`.
 */
import { useEffect, useRef, useState } from 'react';
import { Animated, Easing, Platform, View } from 'react-native';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { StyledImage, type StyledImageProps } from '@/ui/design/controls/StyledImage';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { HIT_SLOP } from '@/ui/design/tokens/touch';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { DIAMETER, labelPlaces, rotationInterpolation } from './dialPlaces';

/**
 * Length of the animation and also the delay before `onChange`, so the two stay in step. With
 * reduced motion the pointer jumps, but the report still comes after this delay.
 */
const TURN_MS = 500;
/** Time in ms that the parent has to update `index` after a change. */
const FOLLOW_MS = 300;

interface DialKnobProps {
  /** Labels around the dial, at most six. */
  selections?: readonly string[];
  /**
   * The position that the parent holds, counted from 0 in the order of `selections`.
   */
  index?: number;
  /** Picture in the middle of the dial. It doesn't turn. */
  image?: StyledImageProps['source'];
  /** Called with the new position when the dial has stopped turning. */
  onChange?: (index: number) => void;
  'aria-label'?: string;
}

/** A dial whose pointer turns to the pressed label. */
export function DialKnob({
  selections = [],
  index = 0,
  image,
  onChange,
  'aria-label': label,
}: DialKnobProps) {
  const styles = useStyles();
  const isReduced = useReduceMotion();
  /**
   * The position that was just pressed. After a moment the dial shows `index` again, in case the parent has refused the
   * change.
   */
  const [turn, setTurn] = useState<{ to: number }>();
  // Remembers the last `index` to notice a change while rendering. React then renders again before
  // it shows anything, so no frame combines the new `index` with the old turn. A change of `index`
  // during a turn also cancels the report of that turn.
  const [shownIndex, setShownIndex] = useState(index);
  if (shownIndex !== index) {
    setShownIndex(index);
    setTurn(undefined);
  }
  // The pressed label is highlighted at once, before the pointer arrives. `??` keeps position 0 as
  // a valid choice.
  const highlighted = turn?.to ?? index;

  // Created once and kept for the life of the dial. It counts in positions, not degrees:
  // `rotationInterpolation` turns it into an angle.
  const [position] = useState(() => new Animated.Value(index));
  useEffect(() => {
    // Without a turn the pointer jumps to `index`, and `setValue` stops a running animation. After
    // an accepted change nothing moves, as the pointer is already there. After a refused one it
    // jumps back.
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

  // The last turn that was reported, compared by identity. Both the timer and the cleanup on
  // unmount call `reportTurn`, and this keeps the same turn from being reported twice. Each press
  // creates a new object, so a later press on the same label counts as a new turn.
  const reportedTurn = useRef<object>(undefined);
  const reportTurn = useStableCallback(() => {
    if (!turn || reportedTurn.current === turn) return;
    reportedTurn.current = turn;
    onChange?.(turn.to);
  });
  useEffect(() => {
    if (!turn) return;
    // For a press at 0 ms, `onChange` is called at 500 ms and the turn is cleared at 800 ms,
    // because the last argument makes the timer call `setTurn(undefined)`. Another press before
    // 500 ms clears both timers, so only the later choice is reported.
    const timers = [setTimeout(reportTurn, TURN_MS), setTimeout(setTurn, TURN_MS + FOLLOW_MS, undefined)];
    return () => timers.forEach(clearTimeout);
  }, [turn, reportTurn]);
  // The cleanup reports the choice if the user leaves while the dial is turning.
  useEffect(() => reportTurn, [reportTurn]);

  return (
    <View role="radiogroup" aria-label={label} style={styles.box}>
      <Animated.View
        style={[styles.dial, { transform: [{ rotate: position.interpolate(rotationInterpolation) }] }]}
      >
        <View style={styles.pointer} />
      </Animated.View>
      {image && <StyledImage source={image} resizeMode="contain" style={styles.image} />}
      {labelPlaces.map((place, at) => {
        // The loop runs over the places, not the texts: a place without a text stays empty and a
        // text without a place isn't drawn. The text is also the key, so the labels must differ.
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

/**
 * Places a label beside the vertical middle line of the dial. A label on the left is anchored by
 * its `right` edge, so its text grows away from the dial. The width is what remains up to the edge
 * of the device: with a device width of 400, a distance of 100 and a spacing of 8, it is 200 - 100
 * - 8 = 92.
 */
function TextButton({ text, place: { side, fromMiddle, top }, isHighlighted, onPress }: TextButtonProps) {
  const { dimensions, spacing } = useTheme();
  const { scaledWidth, deviceWidth } = dimensions;
  const distance = scaledWidth(fromMiddle);
  return (
    <PressableOpacity
      role="radio"
      aria-checked={isHighlighted}
      onPress={onPress}
      hitSlop={HIT_SLOP}
      style={{
        position: 'absolute',
        top: scaledWidth(top),
        [side === 'left' ? 'right' : 'left']: scaledWidth(DIAMETER / 2) + distance,
        width: deviceWidth / 2 - distance - spacing.xs,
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
  // Leaves the same margin on each side of the image. The image is a sibling of the turning dial,
  // so it stays upright, while the pointer is a child and turns with it.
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
