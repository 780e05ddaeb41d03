/*
 * Drives the preparation card with four shared values: the row's sideways offset, the fold from 0
 * (open) to 1 (collapsed), the height of the current step and that of the folded row. Effects
 * animate them when the props change, while the pan gesture writes the offset directly as the
 * finger moves. When the finger is lifted, the gesture starts the final animation itself and
 * reports a new step to the parent. The component has to pass the measured heights back, since the
 * card's height is calculated from them.
 */
import { useEffect, useMemo, useRef, useState } from 'react';
import { type PanGestureActiveEvent, usePanGesture } from 'react-native-gesture-handler';
import {
  Extrapolation,
  interpolate,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { allowVerticalScroll } from '@/platform/gestures/browserScroll';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import {
  COLLAPSED_HEIGHT,
  FOOTER_AND_PADDING_HEIGHT,
  MIN_EXPANDED_HEIGHT,
  SWIPE_THRESHOLD,
  TIMING_CONFIG,
} from './constants';

/**
 * A movement of 10 points sideways starts the swipe, and 10 points up or down give it up in favour
 * of scrolling.
 */
const START_DISTANCE = 10;

interface Options {
  stepCount: number;
  currentStep: number;
  isCollapsed: boolean;
  /** Width of a step. */
  contentWidth: number;
  onStepChange: (step: number) => void;
}

/**
 * Animates the card with the preparation steps: it moves them sideways, collapses the card, and adapts its height to
 * the current step.
 */
export function usePrepMotion({ stepCount, currentStep, isCollapsed, contentWidth, onStepChange }: Options) {
  const growth = useTextScale();
  // Indexed by step. Steps can report in any order, so the array may have holes for a while. The
  // check below builds a full list first, because `every` skips holes and would count them as
  // measured.
  const [heights, setHeights] = useState<readonly number[]>([]);
  const measure = (index: number, height: number) => {
    if (height <= 0) return;
    // Returning the same array for an unchanged height avoids another render for each repeated
    // layout event.
    setHeights((known) => (known[index] === height ? known : Object.assign([...known], { [index]: height })));
  };
  // Whether all steps are measured. Until then, the height of the card depends on its content.
  const isMeasured = Array.from({ length: stepCount }, (_, index) => heights[index]).every(Boolean);
  const height = heights[currentStep] ?? 0;

  // With steps 300 wide, the offsets are 0, -300 and -600.
  const offset = useSharedValue(-currentStep * contentWidth);
  const fold = useSharedValue(Number(isCollapsed));
  const contentHeight = useSharedValue(0);
  const foldedHeight = useSharedValue(COLLAPSED_HEIGHT);

  useEffect(() => {
    fold.value = withTiming(Number(isCollapsed), TIMING_CONFIG);
  }, [fold, isCollapsed]);
  useEffect(() => {
    // The row rests while the card is collapsed. showFirst moves it back just before the card
    // opens.
    if (!isCollapsed) offset.value = withTiming(-currentStep * contentWidth, TIMING_CONFIG);
  }, [offset, currentStep, contentWidth, isCollapsed]);
  const wasMeasured = useRef(false);
  useEffect(() => {
    if (!isMeasured) return;
    // The first height is set at once, since an animation would let the card grow from 0. Later
    // changes of the step are animated.
    contentHeight.value = wasMeasured.current ? withTiming(height, TIMING_CONFIG) : height;
    wasMeasured.current = true;
  }, [contentHeight, height, isMeasured]);

  // Keeps its identity when the parent passes a new function, so the gesture's configuration isn't
  // rebuilt for that.
  const changeStep = useStableCallback((step: number) => onStepChange(step));
  const startX = useSharedValue(0);
  const lastStep = stepCount - 1;
  const config = useMemo(
    () => ({
      ...allowVerticalScroll,
      activeOffsetX: [-START_DISTANCE, START_DISTANCE] as [number, number],
      failOffsetY: [-START_DISTANCE, START_DISTANCE] as [number, number],
      onBegin: ({ absoluteX }: Pick<PanGestureActiveEvent, 'absoluteX'>) => {
        'worklet';
        startX.value = absoluteX;
      },
      onUpdate: ({ translationX }: PanGestureActiveEvent) => {
        'worklet';
        // From a fold of 0.5 on, the steps are fully transparent, and swipes must no longer move
        // them.
        if (fold.value <= 0.5) offset.value = -currentStep * contentWidth + translationX;
      },
      onDeactivate: ({ absoluteX }: PanGestureActiveEvent) => {
        'worklet';
        if (fold.value > 0.5) return;
        // Measure from where the finger touched the screen. `translationX` leaves out the distance before the swipe was
        // recognised.
        const travel = absoluteX - startX.value;
        let next = currentStep;
        // On step 1 of three steps, a travel of -60 leads to step 2, 60 to step 0, and -40 stays.
        // On the last step, -60 stays as well.
        if (travel < -SWIPE_THRESHOLD) next = Math.min(currentStep + 1, lastStep);
        if (travel > SWIPE_THRESHOLD) next = Math.max(currentStep - 1, 0);
        // Needed even if the step stays the same: the effect above wouldn't run then, and the row
        // would stop where the finger left it.
        offset.value = withTiming(-next * contentWidth, TIMING_CONFIG);
        // The gesture runs on the UI thread, while the parent's state has to be changed on the
        // React Native thread.
        if (next !== currentStep) scheduleOnRN(changeStep, next);
      },
    }),
    [currentStep, lastStep, contentWidth, fold, offset, startX, changeStep],
  );
  const gesture = usePanGesture(config);

  const rowStyle = useAnimatedStyle(() => ({ transform: [{ translateX: offset.value }] }));
  const windowStyle = useAnimatedStyle(() => ({ height: contentHeight.value }));
  const cardStyle = useAnimatedStyle(() => {
    // At normal text size, a step of 250 gives 250 + 80 = 330, and one of 150 gives 230, which is
    // raised to the minimum of 270. Halfway through folding from 330 to 64, the card is 197 high.
    const open = Math.max(contentHeight.value + FOOTER_AND_PADDING_HEIGHT * growth, MIN_EXPANDED_HEIGHT);
    return { height: interpolate(fold.value, [0, 1], [open, foldedHeight.value]) };
  });
  // The steps fade out in the first half of the fold and the row fades in during the second, so
  // they are never visible together.
  const openStyle = useAnimatedStyle(() => ({
    opacity: interpolate(fold.value, [0, 0.5], [1, 0], Extrapolation.CLAMP),
  }));
  const foldedStyle = useAnimatedStyle(() => ({
    opacity: interpolate(fold.value, [0.5, 1], [0, 1], Extrapolation.CLAMP),
  }));

  return {
    gesture,
    measure,
    /** Stores the height of the collapsed card, since large texts take more than one line. */
    measureFolded(rowHeight: number) {
      foldedHeight.value = rowHeight;
    },
    isMeasured,
    // Sets the offset without an animation. The effect that follows the unfolding then has no
    // distance left to cover.
    showFirst() {
      offset.value = 0;
    },
    cardStyle,
    windowStyle,
    rowStyle,
    openStyle,
    foldedStyle,
  };
}
