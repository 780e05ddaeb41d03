import { type ComponentRef, type RefObject, useRef, useState } from 'react';
import type {
  LayoutChangeEvent,
  NativeScrollEvent,
  NativeSyntheticEvent,
  ScrollViewInstance,
  View,
} from 'react-native';
import { headings } from '@/platform/headings';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

export type ViewRef = RefObject<ComponentRef<typeof View> | null>;

/** Tracks the scrolling of the page, and which of its first views are hidden behind the navigation bar. */
export function useScrolling() {
  const statusBarHeight = useTheme().safeAreaInsets.top;
  /**
   * Approximate height of the status bar and the navigation bar. `scrollTo` leaves twice this space above a view,
   * because a second bar with buttons may appear below them.
   */
  const barTop = 60 + statusBarHeight;
  const scrollView = useRef<ScrollViewInstance>(null);
  const offset = useRef(0);
  /**
   * Positions of the top edges of the views in the page. `bar` is the bottom edge of the navigation bar on the screen.
   */
  const places = useRef({ bar: 0, opinions: 0, cookButton: 0 });
  const [barBottom, setBarBottom] = useState(0);
  const [areOpinionsOutOfView, setOpinionsOutOfView] = useState(false);
  const [isCookButtonOutOfView, setCookButtonOutOfView] = useState(false);

  const storeTop =
    (name: 'opinions' | 'cookButton') =>
    ({ nativeEvent }: LayoutChangeEvent) => {
      places.current[name] = nativeEvent.layout.y;
    };

  return {
    scrollView,
    barBottom,
    areOpinionsOutOfView,
    isCookButtonOutOfView,
    onBarLayout({ nativeEvent: { layout } }: LayoutChangeEvent) {
      places.current.bar = layout.y + layout.height;
      // Don't set the value before the first scroll. It isn't needed yet, and setting it would render the page again.
      setBarBottom((known) => known && places.current.bar);
    },
    onOpinionsLayout: storeTop('opinions'),
    onCookButtonLayout: storeTop('cookButton'),
    onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
      offset.current = nativeEvent.contentOffset.y;
      const { bar, opinions, cookButton } = places.current;
      setBarBottom(bar);
      const pageTop = bar - offset.current;
      setOpinionsOutOfView(pageTop + opinions <= 2 * statusBarHeight);
      setCookButtonOutOfView(pageTop + cookButton <= statusBarHeight);
    },
    /** Scrolls to a view and moves the focus there. No bar hides the view afterwards. */
    scrollTo(view: ViewRef) {
      // Wait a frame, because the view may only just have been added.
      requestAnimationFrame(() =>
        view.current?.measure((_x, _y, _width, _height, _pageX, pageY) => {
          scrollView.current?.scrollTo({ y: Math.max(0, offset.current + pageY - 2 * barTop) });
          headings.moveFocus(view.current);
        }),
      );
    },
  };
}
