import { memo } from 'react';
import { FlatList } from 'react-native';
import { SearchableScreen } from '@/help/search/SearchableScreen';
import { useSearchHelp } from '@/help/search/useSearchHelp';
import { HelpEntryRow } from '@/help/service/HelpEntryRow';
import { RowsLoader } from '@/help/service/RowsLoader';
import { useLoadMissingEntry } from '@/help/service/useLoadMissingEntry';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getCategoryKey } from '@/state/help/selectors';
import { Indices } from '@/state/help/types';
import { ScreenFooter } from '@/ui/design/controls/ScreenFooter';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { FetchDataWrapper } from '@/ui/shared/fetch/FetchDataWrapper';

interface Props {
  route: { params?: { deviceCategoryId?: string; title?: string } };
}

const indices = [Indices.Faq];

/** Lists the common questions about a category of appliances. Without a category, lists the general questions. */
export const Faq = memo(function Faq({ route }: Props) {
  const { deviceCategoryId, title } = route.params ?? {};
  const { t } = useTranslation('screens', { keyPrefix: 'helpSelectCategory' });
  const navigation = useAppNavigation();
  const { getFaq } = useSliceActions('Help');
  const key = getCategoryKey(deviceCategoryId);
  const request = useAppSelector((state) => state.Help.faqState[key]);
  const load = () => getFaq({ deviceCategoryId });
  useLoadMissingEntry(key, request, load);
  const search = useSearchHelp(indices, deviceCategoryId ? [deviceCategoryId] : undefined);

  return (
    <SearchableScreen
      title={title ?? t('faq')}
      searchTitle={t('faqSearch')}
      placeholder={t('searchBarPlaceholder')}
      search={search}
      seeAllResultsByDefault={true}
    >
      <FetchDataWrapper key={key} fetchState={request ?? {}} load={load} LoaderComponent={<FaqLoader />}>
        <FlatList
          // Take the questions of the first section: the service returns only one section per category.
          data={request?.data?.[0]?.faq}
          keyExtractor={({ faq_id }, index) => faq_id || String(index)}
          ListFooterComponent={ScreenFooter}
          renderItem={({ item }) => (
            <HelpEntryRow
              text={item.question}
              onPress={() =>
                navigation.navigate(SCREENS.FAQ_DETAILS, {
                  faq: item,
                  title,
                  analytics: {
                    screen_context: title,
                    screen_content: item.question,
                    screen_content_id: item.faq_id,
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

function FaqLoader() {
  return (
    <SkeletonLoader>
      <RowsLoader rows={10} />
    </SkeletonLoader>
  );
}
