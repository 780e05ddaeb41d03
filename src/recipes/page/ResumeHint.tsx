import { useEffect, useEffectEvent, useState } from 'react';
import Animated, { SlideInDown, SlideOutDown } from 'react-native-reanimated';
import { SnackBar, SnackBarWrapper } from './layout';

const SHOWN_MS = 8500;
const coming = SlideInDown.delay(750);
const leaving = SlideOutDown.duration(1000);
const leavingQuickly = SlideOutDown.duration(250);

/**
 * Returns whether the hint is shown. It appears once if `shouldShow` is true, and disappears after a while or when the
 * user scrolls.
 */
export function useResumeHint(shouldShow: boolean) {
  const [state, setState] = useState<'waiting' | 'shown' | 'over'>('waiting');
  if (shouldShow && state === 'waiting') setState('shown');
  const hide = () => setState((current) => (current === 'shown' ? 'over' : current));
  const hideLater = useEffectEvent(hide);
  useEffect(() => {
    if (state !== 'shown') return;
    const timer = setTimeout(() => hideLater(), SHOWN_MS);
    return () => clearTimeout(timer);
  }, [state]);
  return { isShown: state === 'shown', hide };
}

interface Props {
  onPress: () => void;
}

/** Hint for a user who has left a cook. Leads back to the recipe's steps. */
export function ResumeHint({ onPress }: Props) {
  const [isPressed, setPressed] = useState(false);
  function press() {
    setPressed(true);
    onPress();
  }
  return (
    <SnackBarWrapper>
      <Animated.View entering={coming} exiting={isPressed ? leavingQuickly : leaving}>
        <SnackBar onPress={press} />
      </Animated.View>
    </SnackBarWrapper>
  );
}
