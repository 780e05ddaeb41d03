/*
 * Shows one list for several topics, controlled by the route's parameters, which come from the
 * topic in `topics.ts`. `selectCategorySource` decides which rows `listCategoryRows` makes from
 * the stored categories and models, `key` selects the texts, and `forwardRoute` names the screen
 * that a press opens. The chosen row supplies the parameters of that screen, so the rows and the
 * target must fit together: a guide needs `userGuide`, the other topics need `deviceCategoryId`.
 */
import { memo } from 'react';
import { FlatList } from 'react-native';
import { SearchableScreen } from '@/help/search/SearchableScreen';
import { useSearchHelp } from '@/help/search/useSearchHelp';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector } from '@/state/access/hooks';
import { categoriesSelector } from '@/state/device/baseSelectors';
import { modelsSelector } from '@/state/device/selectors';
import { ScreenFooter } from '@/ui/design/controls/ScreenFooter';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { ThemeImage } from '@/ui/design/theme/ThemeImage';
import { type CategoryRow, listCategoryRows } from './categoryRows';
import type { CategorySelectionParams, TopicKey } from './topics';

interface Props {
  route: { params?: CategorySelectionParams & { key?: TopicKey } };
}

const ICON_SIZE = 32;

/** Lets the user choose an appliance for a topic, then opens the topic's page. */
export const HelpSelectCategory = memo(function HelpSelectCategory({ route }: Props) {
  // Without parameters, the page has the texts of the FAQ, but no rows, no search and no target.
  const { forwardRoute, key = 'faq', searchIndices = [], selectCategorySource } = route.params ?? {};
  const { t } = useTranslation('screens', { keyPrefix: 'helpSelectCategory' });
  const navigation = useAppNavigation();
  // Called even if there is nothing to search, as hooks must run at each render. `hasSearch` then
  // turns the search off, as for the user guides, whose topic has no `searchIndices`.
  const search = useSearchHelp(searchIndices);
  const categories = useAppSelector(categoriesSelector);
  const models = useAppSelector(modelsSelector);
  const general = t('generalCategoryTitle');

  // For example, the row "Quill" with the guide `one.pdf` passes `userGuide: 'one.pdf'` to the
  // guide screen. The row "Cooker" with the id `C` passes `deviceCategoryId: 'C'` and `title:
  // 'Cooker'` to the FAQ. Both send the row's text as analytics.
  function open({ text, deviceCategoryId = '', userGuide }: CategoryRow) {
    if (!forwardRoute) return;
    const analytics = { screen_content: text };
    navigation.navigate(
      forwardRoute,
      forwardRoute === SCREENS.USER_GUIDE
        ? { userGuide, analytics }
        : { deviceCategoryId, title: text, analytics },
    );
  }
  return (
    <SearchableScreen
      title={t(key)}
      searchTitle={t(`${key}Search`)}
      placeholder={t('searchBarPlaceholder')}
      search={search}
      hasSearch={searchIndices.length > 0}
    >
      <FlatList
        data={listCategoryRows(selectCategorySource, { categories, models, general })}
        ListFooterComponent={ScreenFooter}
        renderItem={({ item }) => (
          <DeprecatedListItem
            meta={<RowIcon icon={item.icon} picture={item.picture} />}
            description={[item.text, item.extraLabel && t(item.extraLabel)].filter(Boolean).join(' ')}
            hasArrow={true}
            hasPadding={true}
            onPress={() => open(item)}
          />
        )}
      />
    </SearchableScreen>
  );
});

/**
 * The order of the checks matters. A picture comes first and keeps its own colours; an icon, by
 * name or by address, is shown in the text colour. A row with neither reaches the last line with
 * an undefined source.
 */
function RowIcon({ icon, picture }: Pick<CategoryRow, 'icon' | 'picture'>) {
  const size = { width: ICON_SIZE, height: ICON_SIZE };
  if (picture) return <ThemeImage source={{ uri: picture }} resizeMode="contain" {...size} />;
  if (typeof icon === 'string') return <DeprecatedIcon name={icon} size={ICON_SIZE} color="text" />;
  return <StyledImage source={icon} color="text" resizeMode="contain" {...size} />;
}
