import { type ReactNode, useMemo } from 'react';
import { View } from 'react-native';
import { GestureDetector, type PanGestureActiveEvent, usePanGesture } from 'react-native-gesture-handler';
import { useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { allowVerticalScroll } from '@/platform/gestures/browserScroll';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { useStableCallback } from '@/ui/shared/useStableCallback';

/** How far a finger has to move to the right to go back, in points. */
const BACK_DISTANCE = 100;
const START_DISTANCE = 10;

interface Props {
  children: ReactNode;
  onSwipe: () => void;
}

/** Goes back one step when the user swipes to the right, once for each swipe. */
export function SwipeToGoBack({ children, onSwipe }: Props) {
  const hasFired = useSharedValue(false);
  const goBack = useStableCallback(onSwipe);
  const config = useMemo(
    () => ({
      ...allowVerticalScroll,
      activeOffsetX: START_DISTANCE,
      failOffsetY: [-START_DISTANCE, START_DISTANCE] as [number, number],
      onBegin: () => {
        'worklet';
        hasFired.value = false;
      },
      onUpdate: ({ translationX }: PanGestureActiveEvent) => {
        'worklet';
        if (hasFired.value || translationX <= BACK_DISTANCE) return;
        hasFired.value = true;
        scheduleOnRN(goBack);
      },
    }),
    [hasFired, goBack],
  );
  const gesture = usePanGesture(config);
  return (
    <GestureDetector gesture={gesture}>
      <View style={commonStyles.flex1}>{children}</View>
    </GestureDetector>
  );
}
