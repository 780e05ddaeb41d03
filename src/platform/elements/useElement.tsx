import { createElement, type ReactElement, type Ref, type RefObject, useMemo, useRef } from 'react';
import type { LayoutChangeEvent } from 'react-native';
import UIManager from 'react-native-web/dist/exports/UIManager';
import AccessibilityUtil from 'react-native-web/dist/modules/AccessibilityUtil';
import createDOMProps from 'react-native-web/dist/modules/createDOMProps';
import * as forwardedProps from 'react-native-web/dist/modules/forwardedProps';
import useElementLayout from 'react-native-web/dist/modules/useElementLayout';
import {
  getLocaleDirection,
  LocaleProvider,
  useLocaleContext,
} from 'react-native-web/dist/modules/useLocale';
import useResponderEvents from 'react-native-web/dist/modules/useResponderEvents';
import { isShown } from './isShown';

export type Props = Record<string, unknown>;

/** Properties that are passed to the HTML element unchanged. */
const unchangedProps = new Set([
  ...Object.values(forwardedProps).flatMap(Object.keys),
  ...['href', 'lang', 'onScroll', 'onWheel', 'pointerEvents'],
]);
const RESPONDER = /^on(Responder|(Move|Scroll|SelectionChange|Start)ShouldSetResponder)/;

/** Returns a ref function that adds the phones' methods for measuring a view to the element. */
const createMeasurableRef =
  (element: RefObject<HTMLElement | null>, forwardedRef: Ref<unknown>) => (node: HTMLElement | null) => {
    element.current = node;
    if (node) {
      Object.assign(node, {
        measure: (callback: unknown) => UIManager.measure(node, callback),
        measureInWindow: (callback: unknown) => UIManager.measureInWindow(node, callback),
        measureLayout: (relativeTo: unknown, callback: unknown, fail: unknown) =>
          UIManager.measureLayout(node, relativeTo, fail, callback),
      });
    }
    if (typeof forwardedRef === 'function') forwardedRef(node);
    else if (forwardedRef) forwardedRef.current = node;
  };

/**
 * Returns a handler for size changes that ignores a size of 0 while the element is hidden. Browsers report this size
 * for the views of a covered page, which keep their size on phones.
 */
const createLayoutHandler =
  (element: RefObject<Element | null>, onLayout: (event: LayoutChangeEvent) => void) =>
  (event: LayoutChangeEvent) => {
    const { width, height } = event.nativeEvent.layout;
    if (width || height || (element.current && isShown(element.current))) onLayout(event);
  };

interface FollowerProps {
  element: RefObject<HTMLElement | null>;
  followed: Props & { onLayout?: (event: LayoutChangeEvent) => void };
}

/** Reports a view's size, and lets the view claim touches. */
function Follower({ element, followed }: FollowerProps) {
  const { onLayout } = followed;
  useElementLayout(element, onLayout && createLayoutHandler(element, onLayout));
  useResponderEvents(element, followed);
  return null;
}

function getLinkProps({ href, hrefAttrs }: Props): Props | undefined {
  if (href == null || !hrefAttrs) return;
  const { download, rel, target } = hrefAttrs as Record<string, string | undefined>;
  return { download, rel, target: target && `_${target.replace(/^_/, '')}` };
}

/**
 * Renders a view or a text as a single HTML element. `own` contains the properties that all elements of this kind have.
 * Only an element that needs it reports its size or claims touches. The web library prepares every element for this,
 * which makes pages open more slowly.
 */
export function useElement(props: Props, forwardedRef: Ref<unknown>, kind: string, own: Props): ReactElement {
  const element = useRef<HTMLElement>(null);
  const measurableRef = useMemo(() => createMeasurableRef(element, forwardedRef), [forwardedRef]);
  const context = useLocaleContext();
  const elementProps: Props = {};
  let followed: Props | undefined;
  for (const name in props) {
    if (unchangedProps.has(name)) elementProps[name] = props[name];
    else if (props[name] != null && (name === 'onLayout' || RESPONDER.test(name))) {
      followed ??= {};
      followed[name] = props[name];
    }
  }
  const direction = props.dir ?? (props.lang == null ? undefined : getLocaleDirection(props.lang));
  Object.assign(elementProps, { dir: direction }, own, getLinkProps(props));
  if (forwardedRef || followed) elementProps.ref = measurableRef;
  const type =
    AccessibilityUtil.propsToAccessibilityComponent(elementProps) ?? (props.href == null ? kind : 'a');
  const writingDirection = direction ?? context.direction;
  const shown = createElement(type, createDOMProps(type, elementProps, { writingDirection }));
  // Keep the element at the same position in the tree, so that React doesn't replace it when `followed` is set later.
  return (
    <>
      {direction ? (
        <LocaleProvider direction={direction} locale={props.lang}>
          {shown}
        </LocaleProvider>
      ) : (
        shown
      )}
      {followed && <Follower element={element} followed={followed} />}
    </>
  );
}
