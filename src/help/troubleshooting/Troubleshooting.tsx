/*
 * Lists problems in sections, for one appliance category or for all, inside a screen that can also
 * search them. The category becomes a key, under which the Help slice keeps the state of the
 * request. `useLoadMissingEntry` and `FetchDataWrapper` share that state and one `load` function,
 * and the wrapper is also given the loader to show. A press on a row hands the whole problem to
 * the details screen, which then only has to load its solutions.
 */
import { Fragment, memo } from 'react';
import { SectionList } from 'react-native';
import { SearchableScreen } from '@/help/search/SearchableScreen';
import { useSearchHelp } from '@/help/search/useSearchHelp';
import { createSectionList } from '@/help/service/createSectionList';
import { HelpEntryRow } from '@/help/service/HelpEntryRow';
import { RowsLoader } from '@/help/service/RowsLoader';
import { useLoadMissingEntry } from '@/help/service/useLoadMissingEntry';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getCategoryKey } from '@/state/help/selectors';
import { Indices, NO_CATEGORY_ID } from '@/state/help/types';
import { ScreenFooter } from '@/ui/design/controls/ScreenFooter';
import { Loader } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { FetchDataWrapper } from '@/ui/shared/fetch/FetchDataWrapper';
import { Header } from '@/ui/shared/screen/Header';

interface Props {
  route: {
    params?: {
      /** Category of the appliance. If undefined, the problems of all appliances are listed. */
      deviceCategoryId?: string;
      /**
       * Replaces the translated title of the screen and is passed on when the user opens a
       * problem.
       */
      title?: string;
    };
  };
}

/**
 * Defined outside the component, so that `useSearchHelp` gets the same array at each render.
 */
const indices = [Indices.Troubleshooting];

/** Lists the problems that an appliance may have. */
export const Troubleshooting = memo(function Troubleshooting({ route }: Props) {
  const { deviceCategoryId, title } = route.params ?? {};
  const { t } = useTranslation('screens', { keyPrefix: 'troubleshooting' });
  const navigation = useAppNavigation();
  const { getTroubleshooting } = useSliceActions('Help');
  // Also serves as the React key of `FetchDataWrapper` below, so another category gets a new
  // wrapper and a new list instead of the old one's state.
  const key = getCategoryKey(deviceCategoryId);
  // Undefined until the state has an entry for this category. The wrapper then gets an empty
  // state, and the list no data.
  const request = useAppSelector((state) => state.Help.troubleshootingState[key]);
  const load = () => getTroubleshooting({ deviceCategoryId });
  useLoadMissingEntry(key, request, load);
  // A search within a category also covers the entries under `NO_CATEGORY_ID`, which would
  // otherwise be left out. Without a category, no filter is passed.
  const search = useSearchHelp(indices, deviceCategoryId ? [deviceCategoryId, NO_CATEGORY_ID] : undefined);

  return (
    <SearchableScreen
      title={title ?? t('title')}
      searchTitle={t('titleSearch')}
      placeholder={t('searchPlaceholder')}
      search={search}
      seeAllResultsByDefault={true}
    >
      <FetchDataWrapper
        key={key}
        fetchState={request ?? {}}
        load={load}
        LoaderComponent={<TroubleshootingLoader />}
      >
        <SectionList
          sections={createSectionList(request?.data, 'troubleshooting')}
          keyExtractor={({ troubleshooting_id }, index) => troubleshooting_id || String(index)}
          stickySectionHeadersEnabled={false}
          ListFooterComponent={ScreenFooter}
          renderSectionHeader={({ section }) => <Header title={section.title} backColor="bgMain" />}
          renderItem={({ item, section }) => (
            <HelpEntryRow
              text={item.title}
              onPress={() =>
                navigation.navigate(SCREENS.TROUBLESHOOTING_DETAILS, {
                  troubleshooting: item,
                  title,
                  analytics: {
                    screen_context: section.title,
                    screen_content: item.title,
                    screen_content_id: item.troubleshooting_id,
                  },
                })
              }
            />
          )}
        />
      </FetchDataWrapper>
    </SearchableScreen>
  );
});

/**
 * The names serve only as React keys. One more name adds one more group to the loader.
 */
const GROUPS = ['first', 'second'];

/**
 * Imitates the layout of the list while it loads: a heading with five rows for each group, so ten
 * rows in total.
 */
function TroubleshootingLoader() {
  return (
    <SkeletonLoader>
      {GROUPS.map((group) => (
        <Fragment key={group}>
          <Loader variant="header1" />
          <RowsLoader rows={5} />
        </Fragment>
      ))}
    </SkeletonLoader>
  );
}
