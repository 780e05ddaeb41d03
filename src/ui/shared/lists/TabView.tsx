import { type ComponentType, useState } from 'react';
import { View } from 'react-native';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { SwipePages } from './SwipePages';

interface TabViewProps {
  /** Keys of the pages, in the order of the tabs. */
  pageKeys: readonly string[];
  pages: ReadonlyMap<string, ComponentType>;
  index: number;
  onIndexChange: (index: number) => void;
}

/** Returns the indexes of the pages that have been shown. Other pages aren't rendered yet. */
function useShownPages(index: number): ReadonlySet<number> {
  const [shown, setShown] = useState<ReadonlySet<number>>(() => new Set([index]));
  if (!shown.has(index)) setShown(new Set([...shown, index]));
  return shown;
}

function Page({ component: Content }: { component?: ComponentType }) {
  return Content ? <Content /> : null;
}

/** Pages of a tab bar. The user can also turn them with a swipe. */
export function TabView({ pageKeys, pages, index, onIndexChange }: TabViewProps) {
  const shown = useShownPages(index);
  return (
    <SwipePages
      pageKeys={pageKeys}
      index={index}
      onIndexChange={onIndexChange}
      renderPage={(page) => shown.has(page) && <Page component={pages.get(pageKeys[page] ?? '')} />}
      style={commonStyles.flex1}
    />
  );
}

/** Pages of a tab bar inside a scrolling page. They are as high as the current page, and only the tabs turn them. */
export function InScrollTabView({ pageKeys, pages, index }: TabViewProps) {
  const shown = useShownPages(index);
  return pageKeys.map(
    (key, page) =>
      shown.has(page) && (
        <View key={key} collapsable={false} style={page !== index && { display: 'none' }}>
          <Page component={pages.get(key)} />
        </View>
      ),
  );
}
