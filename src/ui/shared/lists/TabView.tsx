import { type ComponentType, useState } from 'react';
import { View } from 'react-native';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { SwipePages } from './SwipePages';

interface TabViewProps {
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

/** Pages beside each other; a swipe turns them. */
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

/** The pages of a bar inside of a scrolling page: as high as the one that shows, and turned only by the tabs. */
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
