import { forwardRef, type ReactNode, type SyntheticEvent, useEffect, useState } from 'react';
import type { Insets } from 'react-native';
import StyleSheet from 'react-native-web/dist/exports/StyleSheet';
import PressResponder from 'react-native-web/dist/modules/usePressEvents/PressResponder';
import type { Props } from './useElement';
import { useView } from './View';

type Handler = ((event: SyntheticEvent) => void) | undefined;

/**
 * Replaces the web library's `Pressable` in browsers, because that one is slow: see `useElement`. Most controls of a
 * page are never pressed, so a control prepares for touches only when the first one starts. Hovering and focus have no
 * styles, because the app doesn't use any.
 */
const Pressable = forwardRef<unknown, Props>((props, ref) => {
  const { disabled, tabIndex = disabled ? -1 : 0 } = props;
  const [isTouched, setTouched] = useState(false);
  const [pressed, setPressed] = useState(false);
  const config = {
    disabled,
    delayLongPress: props.delayLongPress,
    delayPressStart: props.delayPressIn,
    delayPressEnd: props.delayPressOut,
    onLongPress: props.onLongPress,
    onPress: props.onPress,
    onPressChange: setPressed,
    onPressStart: props.onPressIn,
    onPressMove: props.onPressMove,
    onPressEnd: props.onPressOut,
  };
  const [responder] = useState(() => new PressResponder(config));
  useEffect(() => responder.configure(config));
  useEffect(() => () => responder.reset(), [responder]);

  const { onClick, onKeyDown, onContextMenu, ...touches } = responder.getEventHandlers();
  const show = (value: unknown) =>
    typeof value === 'function' ? value({ pressed, hovered: false, focused: false }) : value;
  return useView(isTouched ? { ...props, ...touches } : props, ref, {
    'aria-disabled': disabled,
    tabIndex,
    onClick,
    onKeyDown: combineHandlers(onKeyDown, props.onKeyDown as Handler),
    onContextMenu: combineHandlers(onContextMenu, props.onContextMenu as Handler),
    onFocus: ofItself(props.onFocus as Handler),
    onBlur: ofItself(props.onBlur as Handler),
    onPointerDownCapture: isTouched ? undefined : () => setTouched(true),
    style: [
      disabled ? styles.disabled : styles.usable,
      (props.onPress || props.onLongPress) && styles.pressable,
      show(props.style),
    ],
    children: (
      <>
        {props.hitSlop ? <TouchMargin hitSlop={props.hitSlop as number | Insets} /> : null}
        {show(props.children) as ReactNode}
      </>
    ),
  });
});
Pressable.displayName = 'Pressable';
export default Pressable;

function combineHandlers(first: Handler, second: Handler): Handler {
  if (!second) return first;
  return (event) => {
    first?.(event);
    second(event);
  };
}

/** Ignores the events of a view's children, which browsers also send to the view. */
const ofItself = (handle: Handler): Handler =>
  handle && ((event) => event.target === event.currentTarget && handle(event));

/** Browsers don't support `hitSlop`. An invisible area that extends beyond the control has the same effect. */
function TouchMargin({ hitSlop }: { hitSlop: number | Insets }) {
  const {
    top = 0,
    right = 0,
    bottom = 0,
    left = 0,
  } = typeof hitSlop === 'number'
    ? { top: hitSlop, right: hitSlop, bottom: hitSlop, left: hitSlop }
    : hitSlop;
  return <div style={{ position: 'absolute', inset: `${-top}px ${-right}px ${-bottom}px ${-left}px` }} />;
}

const styles = StyleSheet.create({
  usable: { cursor: 'pointer', touchAction: 'manipulation' },
  disabled: { pointerEvents: 'box-none' },
  /** Prevents a press from leaving a caret in the text. `dropCaret` explains why (`platform/headings/index.web.ts`). */
  pressable: { userSelect: 'none' },
});
