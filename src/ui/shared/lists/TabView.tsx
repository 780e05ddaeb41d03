import { type ComponentRef, type ComponentType, useEffect, useRef, useState } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, Platform, ScrollView, View } from 'react-native';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { deprecatedVars } from '@/ui/design/tokens/startupScreen';

export interface TabViewProps {
  /** In the order of the tabs. */
  pageKeys: readonly string[];
  pages: ReadonlyMap<string, ComponentType>;
  index: number;
  onIndexChange: (index: number) => void;
}

/** Which pages have been shown: the others aren't drawn yet. */
function useShownPages(index: number): ReadonlySet<number> {
  const [shown, setShown] = useState<ReadonlySet<number>>(() => new Set([index]));
  if (!shown.has(index)) setShown(new Set([...shown, index]));
  return shown;
}

function Page({ component: Content }: { component?: ComponentType }) {
  return Content ? <Content /> : null;
}

/** Keeps the keyboard and screen readers out of a page that is out of sight. */
const inertUnless = (isCurrent: boolean) =>
  Platform.OS === 'web'
    ? (page: ComponentRef<typeof View> | null) => {
        if (page) (page as unknown as HTMLElement).inert = !isCurrent;
      }
    : undefined;

/** Pages beside each other; a swipe turns them. */
export function TabView({ pageKeys, pages, index, onIndexChange }: TabViewProps) {
  const shown = useShownPages(index);
  const [width, setWidth] = useState(deprecatedVars.deviceWidth);
  const scroller = useRef<ComponentRef<typeof ScrollView>>(null);
  /** Where the pages stand or are going to. */
  const position = useRef({ index, width });
  const isTurning = useRef(false);

  useEffect(() => {
    const last = position.current;
    if (last.index === index && last.width === width) return;
    position.current = { index, width };
    isTurning.current = last.width === width;
    scroller.current?.scrollTo({ x: index * width, animated: isTurning.current });
  }, [index, width]);

  /** Nothing scrolls before it is laid out or, in a browser, while another screen covers this one. */
  const canScroll = useRef(false);
  function place(measured: number) {
    const isFirst = !canScroll.current;
    canScroll.current = measured > 0;
    if (!canScroll.current) return;
    if (measured !== width) setWidth(measured);
    else if (isFirst) scroller.current?.scrollTo({ x: index * width, animated: false });
  }

  function follow({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
    const { x } = nativeEvent.contentOffset;
    if (isTurning.current) {
      // The pages between the old and the new one only pass by.
      isTurning.current = Math.abs(x - index * width) > 1;
      return;
    }
    const reached = Math.min(pageKeys.length - 1, Math.max(0, Math.round(x / width)));
    if (reached === position.current.index) return;
    position.current = { index: reached, width };
    onIndexChange(reached);
  }

  return (
    <ScrollView
      ref={scroller}
      horizontal={true}
      pagingEnabled={true}
      showsHorizontalScrollIndicator={false}
      scrollEventThrottle={16}
      onScroll={follow}
      onTouchStart={() => {
        isTurning.current = false;
      }}
      onLayout={({ nativeEvent: { layout } }) => place(layout.width)}
      style={commonStyles.flex1}
    >
      {pageKeys.map((key, page) => (
        <View
          key={key}
          ref={inertUnless(page === index)}
          aria-hidden={page !== index}
          style={{ width, flexGrow: 1 }}
        >
          {shown.has(page) && <Page component={pages.get(key)} />}
        </View>
      ))}
    </ScrollView>
  );
}

/** The pages of a bar inside of a scrolling page: as high as the one that shows, and turned only by the tabs. */
export function InScrollTabView({ pageKeys, pages, index }: TabViewProps) {
  const shown = useShownPages(index);
  return pageKeys.map(
    (key, page) =>
      shown.has(page) && (
        <View key={key} style={page !== index && { display: 'none' }}>
          <Page component={pages.get(key)} />
        </View>
      ),
  );
}
