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

/** What the element in the page gets as it is. */
const passedOn = new Set([
  ...Object.values(forwardedProps).flatMap(Object.keys),
  ...['href', 'lang', 'onScroll', 'onWheel', 'pointerEvents'],
]);
const RESPONDER = /^on(Responder|(Move|Scroll|SelectionChange|Start)ShouldSetResponder)/;

/** Holds the element for the view that asks for it, which can then measure it as on phones. */
const hold =
  (element: RefObject<HTMLElement | null>, forwardedRef: Ref<unknown>) => (node: HTMLElement | null) => {
    element.current = node;
    if (node) {
      Object.assign(node, {
        measure: (tell: unknown) => UIManager.measure(node, tell),
        measureInWindow: (tell: unknown) => UIManager.measureInWindow(node, tell),
        measureLayout: (other: unknown, tell: unknown, fail: unknown) =>
          UIManager.measureLayout(node, other, fail, tell),
      });
    }
    if (typeof forwardedRef === 'function') forwardedRef(node);
    else if (forwardedRef) forwardedRef.current = node;
  };

/** A browser finds nothing as large as nothing on a page that another one covers. On phones all there keeps its size. */
const tellSize =
  (element: RefObject<Element | null>, onLayout: (event: LayoutChangeEvent) => void) =>
  (event: LayoutChangeEvent) => {
    const { width, height } = event.nativeEvent.layout;
    if (width || height || (element.current && isShown(element.current))) onLayout(event);
  };

interface FollowerProps {
  element: RefObject<HTMLElement | null>;
  followed: Props & { onLayout?: (event: LayoutChangeEvent) => void };
}

/** Tells a view its size, and lets it claim touches. */
function Follower({ element, followed }: FollowerProps) {
  const { onLayout } = followed;
  useElementLayout(element, onLayout && tellSize(element, onLayout));
  useResponderEvents(element, followed);
  return null;
}

function getLinkProps({ href, hrefAttrs }: Props): Props | undefined {
  if (href == null || !hrefAttrs) return;
  const { download, rel, target } = hrefAttrs as Record<string, string | undefined>;
  return { download, rel, target: target && `_${target.replace(/^_/, '')}` };
}

/**
 * Draws a view or a text as one element of the page; `own` is what its kind adds. The web library would prepare each of them to be
 * told its size and to claim touches, which few do, and pages would open later for it.
 */
export function useElement(props: Props, forwardedRef: Ref<unknown>, kind: string, own: Props): ReactElement {
  const element = useRef<HTMLElement>(null);
  const holder = useMemo(() => hold(element, forwardedRef), [forwardedRef]);
  const context = useLocaleContext();
  const drawn: Props = {};
  let followed: Props | undefined;
  for (const name in props) {
    if (passedOn.has(name)) drawn[name] = props[name];
    else if (props[name] != null && (name === 'onLayout' || RESPONDER.test(name))) {
      followed ??= {};
      followed[name] = props[name];
    }
  }
  const direction = props.dir ?? (props.lang == null ? undefined : getLocaleDirection(props.lang));
  Object.assign(drawn, { dir: direction }, own, getLinkProps(props));
  if (forwardedRef || followed) drawn.ref = holder;
  const type = AccessibilityUtil.propsToAccessibilityComponent(drawn) ?? (props.href == null ? kind : 'a');
  const writingDirection = direction ?? context.direction;
  const shown = createElement(type, createDOMProps(type, drawn, { writingDirection }));
  // The element keeps its place, so that it stays when it is followed from now on.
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
