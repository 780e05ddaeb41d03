import { createContext, forwardRef, useContext, useLayoutEffect, useRef } from 'react';
import StyleSheet from 'react-native-web/dist/exports/StyleSheet';
import type { Props } from '../platform/elements/useElement';
import View from '../platform/elements/View';

const TOUCH = /^on(Click|Touch|Pointer|Responder|(Move|Start)ShouldSetResponder)/;
const UNSEEN = /^(transparent|#\w{6}00|rgba\(.*, ?0\))$/i;
const isSeen = (color: unknown) => !!color && !UNSEEN.test(String(color));

const takesNoTouch = (props: Props, { pointerEvents = props.pointerEvents }: Props) =>
  pointerEvents === 'none' || pointerEvents === 'box-only';

/** Whether a phone keeps the children of a view in it. */
const holdsChildren = (props: Props, style: Props) =>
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

const drawsSomething = (props: Props, style: Props) =>
  !!(props.testID || style.boxShadow || style.backgroundImage || style.outlineWidth) ||
  isSeen(style.backgroundColor) ||
  Object.keys(style).some((name) => /^border.*Width$/.test(name));

/** A field loses the focus when it is taken out and put back, a film blinks, and a list stops. */
function minds(element: Element): boolean {
  if (element.matches('input, textarea, video')) return true;
  const { overflowX, overflowY } = getComputedStyle(element);
  return /auto|scroll/.test(overflowX + overflowY);
}

/** Of a view in which nothing takes a touch. */
const StillContext = createContext(false);

/**
 * Stands for `View` in the tests of views, with the rules of phones (`ViewShadowNode.cpp`): what has nothing but a place is no view
 * there, takes no touch and says nothing, and what becomes a view only later has its children taken out and put back.
 */
const PhoneView = forwardRef<unknown, Props>((props, ref) => {
  const style = StyleSheet.flatten(props.style) ?? {};
  // On phones the animation library says `collapsable={false}`.
  const isAnimated = typeof ref === 'function' && ref.name === '_setComponentRef';
  const isSteady = isAnimated || holdsChildren(props, style);
  const isStill = takesNoTouch(props, style);
  const isHidden = isStill || props['aria-hidden'] === true || props.accessibilityViewIsModal === true;
  const holds = isSteady || isHidden;
  if (props['aria-live'] && !holds)
    throw new Error('A phone says nothing of what comes into this view: give it `collapsable={false}`');

  const own = useRef<Element>(null);
  const element = ref ?? own;
  const last = useRef({ holds, isHidden });
  useLayoutEffect(() => {
    const before = last.current;
    last.current = { holds, isHidden };
    if (before.holds === holds || !props.children) return;
    const content = typeof element === 'function' ? [] : (element.current as Element).querySelectorAll('*');
    if (before.isHidden !== isHidden || [...content].some(minds))
      throw new Error('A phone would rebuild what stands in this view: give it `collapsable={false}`');
  });

  const isUntouched = useContext(StillContext) || isStill;
  const isThere = holds || isUntouched || drawsSomething(props, style);
  const dataSet = isThere ? props.dataSet : { ...(props.dataSet as object), collapsed: true };
  return (
    <StillContext value={isUntouched}>
      <View {...props} dataSet={dataSet} ref={element} />
    </StillContext>
  );
});
PhoneView.displayName = 'View';
export default PhoneView;

const rules = document.head.appendChild(document.createElement('style'));
rules.textContent =
  '[data-collapsed] { pointer-events: none !important } [data-collapsed] > * { pointer-events: auto }';
