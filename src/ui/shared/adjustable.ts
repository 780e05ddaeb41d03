import type { ViewProps } from 'react-native';

interface Adjustable {
  /** Accessibility name of the control. */
  label: string | undefined;
  /** Current value, as a number of steps from 0. */
  now: number;
  /** Returns the value at which the control will stop, if it is still moving. The next step is counted from there. */
  getTargetStep?: () => number;
  max: number;
  /** Text for the current value. Screen readers read it. */
  text: string | undefined;
  onChange: (next: number) => void;
  /**
   * Number of steps for a swipe with a screen reader, or for a press on Page Up or Page Down. Use it for controls with
   * many steps.
   */
  largeStep?: number;
  /**
   * Whether the steps are a list of texts, the first on top. The Up key then selects the text above instead of raising
   * the value.
   */
  isList?: boolean;
  disabled?: boolean;
}

const verticalKeys: Record<string, number> = { ArrowUp: 1, ArrowDown: -1 };
const horizontalKeys: Record<string, number> = { ArrowRight: 1, ArrowLeft: -1 };
const pageKeys: Record<string, number> = { PageUp: 1, PageDown: -1 };

/**
 * Returns properties that make a view adjustable in steps, by screen readers (swipe up and down) and by keyboard
 * (arrows, Home, End).
 */
export function adjustable({
  label,
  now,
  getTargetStep = () => now,
  max,
  text,
  onChange,
  largeStep = 1,
  isList = false,
  disabled = false,
}: Adjustable): ViewProps {
  const move = (to: number) => {
    const next = Math.min(Math.max(to, 0), max);
    if (next !== getTargetStep()) onChange(next);
  };
  const onKeyDown = (event: KeyboardEvent) => {
    const up = (verticalKeys[event.key] ?? 0) + (pageKeys[event.key] ?? 0) * largeStep;
    const step = horizontalKeys[event.key] ?? (isList ? -up : up);
    if (step) move(getTargetStep() + step);
    else if (event.key === 'Home') move(0);
    else if (event.key === 'End') move(max);
    else return;
    event.preventDefault();
  };
  return {
    accessible: true,
    role: 'slider',
    'aria-label': label,
    'aria-valuemin': 0,
    'aria-valuemax': max,
    'aria-valuenow': now,
    'aria-valuetext': text,
    'aria-disabled': disabled,
    ...(!disabled && {
      accessibilityActions: [{ name: 'increment' }, { name: 'decrement' }],
      onAccessibilityAction: ({ nativeEvent }) =>
        move(getTargetStep() + (nativeEvent.actionName === 'increment' ? largeStep : -largeStep)),
      // The cast is needed because these two properties only exist in browsers.
      ...({ tabIndex: 0, onKeyDown } as object),
    }),
  };
}
