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

/** Where the page's first views are, and which of them the bar hides. */
export function useScrolling() {
  const statusBarHeight = useTheme().safeAreaInsets.top;
  /** Sections that somebody is led to stop twice as far below the screen's top, where no bar hides them. */
  const barTop = 60 + statusBarHeight;
  const scrollView = useRef<ScrollViewInstance>(null);
  const offset = useRef(0);
  /** In the page; the bar's is its bottom edge on the screen. */
  const places = useRef({ bar: 0, opinions: 0, cookButton: 0 });
  const [barBottom, setBarBottom] = useState(0);
  const [areOpinionsAway, setOpinionsAway] = useState(false);
  const [isCookButtonAway, setCookButtonAway] = useState(false);

  const keepTop =
    (name: 'opinions' | 'cookButton') =>
    ({ nativeEvent }: LayoutChangeEvent) => {
      places.current[name] = nativeEvent.layout.y;
    };

  return {
    scrollView,
    barBottom,
    areOpinionsAway,
    isCookButtonAway,
    onBarLayout({ nativeEvent: { layout } }: LayoutChangeEvent) {
      places.current.bar = layout.y + layout.height;
      // Nothing hangs on it before somebody scrolls, and the page would be drawn twice.
      setBarBottom((known) => known && places.current.bar);
    },
    onOpinionsLayout: keepTop('opinions'),
    onCookButtonLayout: keepTop('cookButton'),
    onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
      offset.current = nativeEvent.contentOffset.y;
      const { bar, opinions, cookButton } = places.current;
      setBarBottom(bar);
      const pageTop = bar - offset.current;
      setOpinionsAway(pageTop + opinions <= 2 * statusBarHeight);
      setCookButtonAway(pageTop + cookButton <= statusBarHeight);
    },
    /** Brings a view to where no bar hides it, and the focus there. */
    scrollTo(view: ViewRef) {
      // It may only just come to be shown.
      requestAnimationFrame(() =>
        view.current?.measure((_x, _y, _width, _height, _pageX, pageY) => {
          scrollView.current?.scrollTo({ y: Math.max(0, offset.current + pageY - 2 * barTop) });
          headings.moveFocus(view.current);
        }),
      );
    },
  };
}
