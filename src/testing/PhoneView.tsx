import { createContext, forwardRef, useContext, useLayoutEffect, useRef } from 'react';
import StyleSheet from 'react-native-web/dist/exports/StyleSheet';
import type { Props } from '../platform/elements/useElement';
import View from '../platform/elements/View';

const TOUCH = /^on(Click|Touch|Pointer|Responder|(Move|Start)ShouldSetResponder)/;
const UNSEEN = /^(transparent|#\w{6}00|rgba\(.*, ?0\))$/i;
const isSeen = (color: unknown) => !!color && !UNSEEN.test(String(color));

const takesNoTouch = (props: Props, { pointerEvents = props.pointerEvents }: Props) =>
  pointerEvents === 'none' || pointerEvents === 'box-only';

/** Whether the view exists on a phone and contains its children. Phones omit views that only have a position. */
const containsChildren = (props: Props, style: Props) =>
  props.collapsable === false ||
  props.accessible === true ||
  !!(props.id ?? props.nativeID) ||
  (style.opacity ?? 1) !== 1 ||
  !!(style.transform || style.filter || style.elevation) ||
  style.zIndex !== undefined ||
  style.display === 'none' ||
  (style.overflow ?? 'visible') !== 'visible' ||
  isSeen(style.shadowColor) ||
  Object.keys(props).some((name) => TOUCH.test(name) && props[name]);

const hasVisibleStyle = (props: Props, style: Props) =>
  !!(props.testID || style.boxShadow || style.backgroundImage || style.outlineWidth) ||
  isSeen(style.backgroundColor) ||
  Object.keys(style).some((name) => /^border.*Width$/.test(name));

/**
 * Whether the element is disturbed if a phone removes and adds it again: a field loses the focus, a video flickers, and
 * a list stops scrolling.
 */
function losesStateOnRebuild(element: Element): boolean {
  if (element.matches('input, textarea, video')) return true;
  const { overflowX, overflowY } = getComputedStyle(element);
  return /auto|scroll/.test(overflowX + overflowY);
}

/** Whether a view around this one blocks all touches. */
const UntouchableContext = createContext(false);

/**
 * Replaces `View` in tests, with the rules of phones (`ViewShadowNode.cpp`). Phones omit a view that only has a
 * position: it takes no touches and screen readers don't announce it. If it becomes a real view later, its children are
 * removed and added again.
 */
const PhoneView = forwardRef<unknown, Props>((props, ref) => {
  const style = StyleSheet.flatten(props.style) ?? {};
  // Whether Reanimated renders this view. On phones, Reanimated then sets `collapsable={false}`, which keeps the view.
  const isAnimated = typeof ref === 'function' && ref.name === '_setComponentRef';
  const isSteady = isAnimated || containsChildren(props, style);
  const isUntouchable = takesNoTouch(props, style);
  const isHidden = isUntouchable || props['aria-hidden'] === true || props.accessibilityViewIsModal === true;
  const isKept = isSteady || isHidden;
  if (props['aria-live'] && !isKept)
    throw new Error('A phone doesn’t announce changes in this view: set `collapsable={false}`');

  const own = useRef<Element>(null);
  const element = ref ?? own;
  const last = useRef({ isKept, isHidden });
  useLayoutEffect(() => {
    const before = last.current;
    last.current = { isKept, isHidden };
    if (before.isKept === isKept || !props.children) return;
    const content = typeof element === 'function' ? [] : (element.current as Element).querySelectorAll('*');
    if (before.isHidden !== isHidden || [...content].some(losesStateOnRebuild))
      throw new Error('A phone would rebuild the content of this view: set `collapsable={false}`');
  });

  const isUntouched = useContext(UntouchableContext) || isUntouchable;
  const isRendered = isKept || isUntouched || hasVisibleStyle(props, style);
  const dataSet = isRendered ? props.dataSet : { ...(props.dataSet as object), collapsed: true };
  return (
    <UntouchableContext value={isUntouched}>
      <View {...props} dataSet={dataSet} ref={element} />
    </UntouchableContext>
  );
});
PhoneView.displayName = 'View';
export default PhoneView;

const rules = document.head.appendChild(document.createElement('style'));
rules.textContent =
  '[data-collapsed] { pointer-events: none !important } [data-collapsed] > * { pointer-events: auto }';
