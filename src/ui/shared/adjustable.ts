import type { ViewProps } from 'react-native';

interface Adjustable {
  /** The control's name. */
  label: string | undefined;
  /** Counted in steps. */
  now: number;
  /** Where a control that still moves will come to rest. */
  getGoal?: () => number;
  max: number;
  /** What the user reads where the control stands. */
  text: string | undefined;
  onChange: (next: number) => void;
  /** What screen readers and the page keys move by, where there are many steps. */
  stride?: number;
  /** Its steps are texts below each other, the first on top: the Up key goes to the one above, and doesn't raise a number. */
  isList?: boolean;
  disabled?: boolean;
}

const upwards: Record<string, number> = { ArrowUp: 1, ArrowDown: -1 };
const sideways: Record<string, number> = { ArrowRight: 1, ArrowLeft: -1 };
const strides: Record<string, number> = { PageUp: 1, PageDown: -1 };

/** Makes a view a control with steps, for screen readers (swipe up and down) and keyboards (arrows, Home, End). */
export function adjustable({
  label,
  now,
  getGoal = () => now,
  max,
  text,
  onChange,
  stride = 1,
  isList = false,
  disabled = false,
}: Adjustable): ViewProps {
  const move = (to: number) => {
    const next = Math.min(Math.max(to, 0), max);
    if (next !== getGoal()) onChange(next);
  };
  const onKeyDown = (event: KeyboardEvent) => {
    const up = (upwards[event.key] ?? 0) + (strides[event.key] ?? 0) * stride;
    const step = sideways[event.key] ?? (isList ? -up : up);
    if (step) move(getGoal() + step);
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
        move(getGoal() + (nativeEvent.actionName === 'increment' ? stride : -stride)),
      // Only browsers know these two.
      ...({ tabIndex: 0, onKeyDown } as object),
    }),
  };
}
