import { useEffect, useEffectEvent, useState } from 'react';
import Animated, { SlideInDown, SlideOutDown } from 'react-native-reanimated';
import { SnackBar, SnackBarWrapper } from './layout';

const SHOWN_MS = 8500;
const coming = SlideInDown.delay(750);
const leaving = SlideOutDown.duration(1000);
const leavingQuickly = SlideOutDown.duration(250);

/** Whether the hint shows: once on a page that asks for it, for a while or until somebody scrolls. */
export function usePickUpHint(isWanted: boolean) {
  const [state, setState] = useState<'waiting' | 'shown' | 'over'>('waiting');
  if (isWanted && state === 'waiting') setState('shown');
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

/** Leads somebody who comes from a cook back to the step. */
export function PickUpHint({ onPress }: Props) {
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
