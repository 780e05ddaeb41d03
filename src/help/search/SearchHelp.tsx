/*
 * Renders what a help page shows in place of its content during a search. `SearchHelp` chooses
 * between tips, nothing and results, and hands the fetch state to `FetchDataWrapper` together with
 * a loader and a function for another try. `Results` turns the groups of hits into list sections
 * with `listResults`, and `HitRow` reads its texts with `readHit` and opens the entry's details
 * screen. Pressing a section's "see all" goes out through `onPressHeaderAction`; the list changes
 * once the parent passes new `selectedCategories` back in.
 */
import { memo, useMemo } from 'react';
import { SectionList, View } from 'react-native';
import { RowsLoader } from '@/help/service/RowsLoader';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import type { HelpSearchHit } from '@/state/help/types';
import { ScreenFooter } from '@/ui/design/controls/ScreenFooter';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { FetchDataWrapper } from '@/ui/shared/fetch/FetchDataWrapper';
import { Header } from '@/ui/shared/screen/Header';
import { listResults, type ResultSection, readHit } from './resultSections';
import { SearchTips } from './SearchTips';
import type { HelpSearchControls } from './useSearchHelp';

interface Props extends Pick<HelpSearchControls, 'searchState' | 'searchAgain'> {
  hasTips?: boolean;
  showResults: boolean;
  seeAllResultsByDefault?: boolean;
  selectedCategories?: readonly string[];
  onPressHeaderAction?: (section: ResultSection) => void;
}

/** Replaces a screen's content during a search: first with tips, then with the results. */
export const SearchHelp = memo(function SearchHelp({
  searchState,
  searchAgain,
  hasTips = false,
  showResults,
  ...props
}: Props) {
  // This comes before the fetch wrapper, so a result or an error that is still in the state can't
  // appear while the user has not yet submitted a search.
  if (!showResults) return hasTips ? <SearchTips /> : null;
  return (
    <FetchDataWrapper fetchState={searchState} load={searchAgain} LoaderComponent={<HelpSearchLoader />}>
      <Results results={searchState.data ?? []} {...props} />
    </FetchDataWrapper>
  );
});

interface ResultsProps extends Omit<Props, 'searchState' | 'searchAgain' | 'hasTips' | 'showResults'> {
  results: NonNullable<Props['searchState']['data']>;
}

function Results({ results, seeAllResultsByDefault, selectedCategories, onPressHeaderAction }: ResultsProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'searchHelp' });
  // `listResults` builds new arrays on each call, so the sections are kept until an input changes.
  // A group with 5 hits gives 3 rows and `hasMore: true`. Once its category is selected, it gives
  // all 5 rows and `hasMore: false`, which removes the "see all" text from the header.
  const sections = useMemo(
    () => listResults(results, { seeAllResultsByDefault, selectedCategories }),
    [results, seeAllResultsByDefault, selectedCategories],
  );
  return (
    <SectionList
      // Create a new list when the user selects an appliance, so that the list starts at the top.
      key={selectedCategories?.join()}
      sections={sections}
      keyExtractor={({ _id }, index) => _id || String(index)}
      stickySectionHeadersEnabled={false}
      keyboardShouldPersistTaps="handled"
      renderSectionHeader={({ section }) => (
        <Header
          title={section.name?.toUpperCase()}
          type="secondary"
          backColor="bgMain"
          actionText={section.hasMore ? t('seeAll') : undefined}
          onPressAction={() => onPressHeaderAction?.(section)}
        />
      )}
      renderItem={({ item }) => <HitRow hit={item} />}
      ListEmptyComponent={NoResults}
      ListFooterComponent={ScreenFooter}
    />
  );
}

const HitRow = memo(function HitRow({ hit }: { hit: HelpSearchHit }) {
  const navigation = useAppNavigation();
  // Without `title` and `text`, `entry` holds a single property, `faq` or `troubleshooting`. It
  // can therefore be spread into the route's parameters unchanged.
  const { title, text, ...entry } = readHit(hit);
  function open() {
    // The property that exists in `entry` decides the route, the id and the section together, so
    // that they can't be mixed between the two kinds.
    const [route, id, section] =
      'faq' in entry
        ? [SCREENS.FAQ_DETAILS, entry.faq.faq_id, entry.faq.section]
        : [
            SCREENS.TROUBLESHOOTING_DETAILS,
            entry.troubleshooting.troubleshooting_id,
            entry.troubleshooting.section,
          ];
    const analytics = { screen_context: section?.title, screen_content: title, screen_content_id: id };
    navigation.navigate(route, { ...entry, analytics });
  }
  return (
    <DeprecatedListItem
      description={title}
      subDescription={text}
      numberOfLines={2}
      hasArrow={true}
      hasPadding={true}
      onPress={open}
    />
  );
});

/**
 * Also appears if the service returns groups without hits, because `listResults` removes empty
 * sections and the list then has none left.
 */
function NoResults() {
  const { t } = useTranslation('screens', { keyPrefix: 'searchHelp' });
  const styles = useStyles();
  return (
    <View>
      <Header title={t('noResultsTitle')} type="secondary" backColor="bgMain" />
      <Header title={t('suggestions')} type="tertiary" backColor="bgMain" />
      <Typography variant="body2" color="text" style={styles.suggestions}>
        {t('noResultsMessage')}
      </Typography>
      <DeprecatedIllustration name="missing4" size="large" />
    </View>
  );
}

function HelpSearchLoader() {
  return (
    <SkeletonLoader>
      <RowsLoader rows={6} lines={3} />
    </SkeletonLoader>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  suggestions: { paddingHorizontal: spacing.sm, paddingBottom: spacing.m },
}));
