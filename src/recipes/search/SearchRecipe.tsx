import { type ComponentRef, useEffect, useEffectEvent, useRef } from 'react';
import { Keyboard, ScrollView, View } from 'react-native';
import { SCREENS } from '@/navigation/screens';
import { logClick, setScreen } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { headings } from '@/platform/headings';
import { useAppSelector, useSliceActions, useSliceState } from '@/state/access/hooks';
import { DeprecatedIconButton } from '@/ui/design/legacy/DeprecatedIconButton';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { Filter } from '@/ui/shared/filters/Filter';
import { SelectedTags } from '@/ui/shared/filters/SelectedTags';
import { Header } from '@/ui/shared/screen/Header';
import { FilterLoader } from './FilterLoader';
import { ResultsBar } from './ResultsBar';
import { SearchResults, type SearchResultsProps } from './SearchResults';
import { useFilterGroups } from './useFilterGroups';
import { useSearchTagToggle } from './useSearchTagToggle';

/** Replaces the sections of the Recipes tab during a search. Shows filters and suggestions first, then the results. */
export function SearchRecipe(props: SearchResultsProps) {
  const styles = useStyles();
  const { searchText, showResult, selectedTags } = useSliceState('Search');
  const { groups, isLoading, failure } = useFilterGroups();
  const { setShowResult } = useSliceActions('Search');
  const scrollView = useRef<ComponentRef<typeof ScrollView>>(null);
  const { toggleTag } = useSearchTagToggle();

  const hideOldResults = useEffectEvent(() => {
    if (showResult && !searchText) setShowResult(false);
  });
  useEffect(() => {
    if (!searchText) hideOldResults();
  }, [searchText]);

  // Scroll to the top when the text changes, to show the first suggestions.
  useEffect(() => {
    if (searchText) scrollView.current?.scrollTo({ y: 0, animated: false });
  }, [searchText]);

  useEffect(() => {
    setScreen({ screen_name: showResult ? SCREENS.RECIPES_SEARCH_RESULT : SCREENS.RECIPES_SEARCH });
    // Move the focus to the heading, because the pressed suggestion had the focus and has disappeared.
    if (showResult) headings.resetFocus();
  }, [showResult]);

  if (showResult) {
    return (
      <View style={styles.view}>
        <SelectedTags selectedTags={selectedTags} onPressTag={toggleTag} />
        <SearchResults {...props} />
      </View>
    );
  }
  const hasBar = !searchText && selectedTags.length > 0;
  return (
    <View style={styles.view}>
      <ScrollView ref={scrollView} keyboardShouldPersistTaps="handled" keyboardDismissMode="on-drag">
        {searchText ? (
          <Suggestions />
        ) : (
          <>
            <RecentSearches />
            {failure ? (
              <LoadFailure {...failure} hasPicture={false} />
            ) : isLoading ? (
              <FilterLoader />
            ) : (
              <Filter data={groups} selectedTags={selectedTags} onPressTag={toggleTag} color="bgMain" />
            )}
            <View style={styles.footer} />
          </>
        )}
      </ScrollView>
      {hasBar && <ResultsBar />}
    </View>
  );
}

const origins = {
  history: { section_name: 'recent_searches', component_name: ComponentNames.recipes_search.item },
  suggestion: { section_name: 'suggestions', component_name: ComponentNames.recipes_search.suggestion },
} as const;

/** Returns a function that searches for a text from the suggestions or the recent searches. */
function usePickText(kind: keyof typeof origins) {
  const { setSearchText, addSearchHistory, getSearchRecipes } = useSliceActions('Search');
  return (picked: string, index: number) => {
    Keyboard.dismiss();
    const searchText = picked.trim();
    if (!searchText) return;
    setSearchText(searchText);
    addSearchHistory(searchText);
    getSearchRecipes({ searchText, showResult: true });
    logClick(SCREENS.RECIPES_SEARCH, {
      ...origins[kind],
      component_index: index,
      component_content: searchText,
      feature_code: 'recipes_search',
    });
  };
}

function Suggestions() {
  const { searchText, suggestionsState } = useSliceState('Search');
  const pick = usePickText('suggestion');
  if (!suggestionsState) return null;
  const { data } = suggestionsState;
  // If there are no suggestions, offer the typed text.
  const typed = searchText.trim() ? [{ _id: 'typed', text: searchText }] : [];
  const suggestions = data?.length ? data : typed;
  return suggestions.map(({ _id, text }, index) => (
    <DeprecatedListItem
      key={_id}
      role="button"
      description={text}
      hasPadding={true}
      hasArrow={true}
      onPress={() => pick(text, index)}
    />
  ));
}

function RecentSearches() {
  const histories = useAppSelector(({ Search }) => Search.histories);
  const { removeSearchHistory } = useSliceActions('Search');
  const pick = usePickText('history');
  if (histories.length === 0) return null;
  return (
    <>
      <Header type="secondary" title="RECENT SEARCHES" backColor="bgMain" />
      {histories.map((text, index) => (
        <DeprecatedListItem
          key={text}
          description={text}
          hasPadding={true}
          onPress={() => pick(text, index)}
          actionElement={
            <DeprecatedIconButton
              iconName="closeCircle"
              size={24}
              color="lowEmphasis"
              accessibilityLabel={`Remove ${text}`}
              onPress={() => removeSearchHistory(text)}
            />
          }
        />
      ))}
    </>
  );
}

/** Space below the filters for the bar that opens the results. */
const FOOTER_HEIGHT = 128;

const useStyles = makeStyles(({ safeAreaInsets }) => ({
  view: { flex: 1, marginBottom: safeAreaInsets.bottom },
  footer: { height: FOOTER_HEIGHT },
}));
