import { forwardRef, type ReactNode, type SyntheticEvent, useEffect, useState } from 'react';
import type { Insets } from 'react-native';
import StyleSheet from 'react-native-web/dist/exports/StyleSheet';
import PressResponder from 'react-native-web/dist/modules/usePressEvents/PressResponder';
import type { Props } from './useElement';
import { useView } from './View';

type Handler = ((event: SyntheticEvent) => void) | undefined;

/**
 * Stands for the web library's `Pressable` in the program for browsers: see `useElement`. Few of a page's many are ever pressed, so
 * that each gets ready for touches as the first one comes. Nothing in the app looks another way under a mouse or with the focus.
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
    onKeyDown: inTurn(onKeyDown, props.onKeyDown as Handler),
    onContextMenu: inTurn(onContextMenu, props.onContextMenu as Handler),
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

function inTurn(first: Handler, then: Handler): Handler {
  if (!then) return first;
  return (event) => {
    first?.(event);
    then(event);
  };
}

/** Browsers also tell a view what its children get. */
const ofItself = (handle: Handler): Handler =>
  handle && ((event) => event.target === event.currentTarget && handle(event));

/** Browsers know no touch margin: an invisible area that reaches out of the control does the same. */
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
  /** A press leaves no caret in the text that it meets: see `dropCaret`. */
  pressable: { userSelect: 'none' },
});
