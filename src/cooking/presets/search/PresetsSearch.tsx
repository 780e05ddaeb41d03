/*
 * Lists the presets that match a text, or the recent searches of the appliance category while
 * `showHistory` is set. The response and its error come from the store, while the text and the
 * start of a search belong to the parent, which is reached through `handleSearch`. The store's
 * response doesn't say which text it is for, so the component remembers which one was there when
 * the text changed. Opened results, used suggestions and searches that found nothing are logged.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { View } from 'react-native';
import { systemLog } from '@/base/log';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick, logEvent } from '@/platform/analytics';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import { Animation } from '@/ui/design/controls/animation/Animation';
import { ListItem } from '@/ui/design/controls/ListItem';
import { DrawerKeyboardAwareScrollView } from '@/ui/design/legacy/drawer/drawerScrollViews';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { useRetryOnFailure } from '@/ui/shared/fetch/useRetryOnFailure';
import { TitleHeader } from '@/ui/shared/screen/TitleHeader';
import { formatSearchResultPath } from './formatSearchResultPath';
import { NoResults } from './NoResults';
import { ResultCard } from './ResultCard';

interface Props {
  /** Whether to show the recent searches instead of the results. */
  showHistory: boolean;
  searchText: string;
  /** Whether the user has finished typing. Only then does an empty list mean that nothing was found. */
  searchIsDone: boolean;
  deviceCategoryId: string;
  deviceModelNumber?: string;
  hasSafeAreaInsetsTop?: boolean;
  /**
   * Has to start the search and also change `searchText`. Recent searches, the suggestion and the
   * retry all rely on this.
   */
  handleSearch: (text: string) => void;
  handleResultPress: (node: CalculatorAppTree) => void;
}

/**
 * Shows the results of a search in an appliance category's presets, or the recent searches. The search bar belongs to
 * the parent.
 */
export function PresetsSearch({
  showHistory,
  searchText,
  searchIsDone,
  deviceCategoryId,
  deviceModelNumber = '',
  hasSafeAreaInsetsTop = true,
  handleSearch,
  handleResultPress,
}: Props) {
  const translateError = useErrorTranslation();
  const styles = useStyles({ hasSafeAreaInsetsTop });
  const { data: response, error } = useAppSelector((state) => state.Calculator.calculatorSearchState);
  // An error of an earlier search doesn't count while the recent searches are shown. A retry
  // searches for the current text again.
  const failure = useRetryOnFailure({
    isLoading: false,
    hasFailed: !!error && !showHistory,
    load: () => handleSearch(searchText),
  });
  // No response and a response without hits both give an empty list. `hasFoundNothing` below tells
  // them apart.
  const hits = response?.hits?.hits ?? [];
  // Only the first suggestion is used. Without one, the text is empty and `NoResults` leaves its
  // suggestion out.
  const suggestedText = response?.suggest_options?.[0]?.text ?? '';

  useEffect(() => systemLog.info('Presets search', response), [response]);

  // `details` come last, so a caller can add fields to the common ones.
  const logSearch = (details: object) =>
    logEvent('times_temps.search', {
      term: searchText,
      model_number: deviceModelNumber,
      number_of_results: hits.length,
      ...details,
    });
  // Ignore the results for the previous text until the response for the current text has arrived.
  const [lastSearch, setLastSearch] = useState({ searchText, response });
  // Setting state during rendering makes React render again at once, and the condition ends this
  // after one round. For example, "sal" has response A. When the text becomes "salm", A is stored
  // as the old response. Once B arrives, it differs from A and counts as the answer.
  if (lastSearch.searchText !== searchText) setLastSearch({ searchText, response });
  // Compares the objects themselves, so a new response counts even if its content equals the last
  // one.
  const hasNewResponse = !!response && response !== lastSearch.response;
  // All three are needed: the user has finished typing, the answer belongs to this text, and it is
  // empty. Otherwise the message could flash up between two responses.
  const hasFoundNothing = searchIsDone && hasNewResponse && hits.length === 0;
  // An effect event reads the latest text and suggestion without being a dependency. The effect
  // below therefore logs when the search turns out empty, and not again when only the suggestion
  // changes.
  const logEmptySearch = useEffectEvent(() => logSearch({ suggestion: suggestedText }));
  useEffect(() => {
    if (hasFoundNothing) logEmptySearch();
  }, [hasFoundNothing]);

  const logSearchClick = (component: object) =>
    logClick(SCREENS.PRESETS, { feature_code: 'times_temps', model_number: deviceModelNumber, ...component });
  // `index` counts from 0 in the order shown. The search itself is logged here and not on each
  // change of the text, so typing "salmon" doesn't log six searches.
  function openHit(node: CalculatorAppTree, index: number) {
    handleResultPress(node);
    logSearchClick({
      component_name: 'tt_search_result_item',
      component_content: node.name,
      component_index: index,
    });
    logSearch({});
  }
  // Searches for the suggestion as if the user had typed it.
  function searchSuggestion() {
    handleSearch(suggestedText);
    logSearchClick({ component_name: 'tt_search_suggestion', component_content: suggestedText });
  }

  // A failure goes first, because hits of an earlier search may still be in the store. If there
  // are no hits but the search isn't finished, the list just stays empty.
  function renderResults() {
    if (failure) return <LoadFailure {...failure} text={error ? translateError(error) : undefined} />;
    if (hasFoundNothing) {
      return <NoResults suggestedText={suggestedText} onSuggestionClick={searchSuggestion} />;
    }
    // The highlight lies beside the node in a hit, so it is merged in for formatting the path.
    return hits.map(({ _id: id, _source: node, highlight }, index) => (
      <ResultCard
        key={id}
        resultPath={formatSearchResultPath({ ...node, highlight })}
        image={node.icon ?? ''}
        onPress={() => openHit(node, index)}
      />
    ));
  }

  return (
    <DrawerKeyboardAwareScrollView contentContainerStyle={styles.content}>
      {showHistory ? (
        <SearchHistory deviceCategoryId={deviceCategoryId} handleSearch={handleSearch} />
      ) : (
        renderResults()
      )}
    </DrawerKeyboardAwareScrollView>
  );
}

/**
 * One shared list for categories without a history, so `texts` stays the same object between
 * renders.
 */
const NO_TEXTS: readonly string[] = [];

/**
 * Shows the recent searches of one appliance category. Pressing one hands its text to the parent,
 * whose field is then no longer empty, so the results take the place of this list.
 */
function SearchHistory({ deviceCategoryId, handleSearch }: Pick<Props, 'deviceCategoryId' | 'handleSearch'>) {
  const { t } = useTranslation('screens', { keyPrefix: 'calculatorSearch' });
  // The option affects only `content`, which isn't used in this component, but the styles require
  // it.
  const styles = useStyles({ hasSafeAreaInsetsTop: false });
  const { clearAllCalculatorSearchHistory, removeCalculatorSearchHistory } = useSliceActions('Calculator');
  const texts = useAppSelector((state) => state.Calculator.searchHistories[deviceCategoryId]) ?? NO_TEXTS;
  if (texts.length === 0) {
    return (
      <View style={styles.empty}>
        <Animation name="searchEmpty" style={styles.animation} />
        <Typography textAlign="center">{t('noHistoryMessage')}</Typography>
      </View>
    );
  }
  // A text serves as the key and also names the entry to remove, so it may occur only once in a
  // category.
  return (
    <View>
      <TitleHeader
        title={t('historyTitle')}
        actionText={t('clearAllButton')}
        actionOnPress={() => clearAllCalculatorSearchHistory({ deviceCategoryId })}
      />
      {texts.map((text) => (
        <ListItem
          key={text}
          title={text}
          hasBorder={false}
          hasPadding={false}
          onPress={() => handleSearch(text)}
          rightIcon={{ name: 'close' }}
          rightIconLabel={t('removeFromHistory', { text })}
          onRightIconPress={() => removeCalculatorSearchHistory({ deviceCategoryId, text })}
        />
      ))}
    </View>
  );
}

/**
 * Without the inset, as below the bar of `PresetSearchView`, a small gap at the top is enough.
 */
const useStyles = makeStyles(
  ({ safeAreaInsets, spacing }, { hasSafeAreaInsetsTop }: { hasSafeAreaInsetsTop: boolean }) => ({
    content: {
      gap: spacing.s,
      paddingTop: hasSafeAreaInsetsTop ? safeAreaInsets.top : spacing.s,
      paddingHorizontal: spacing.sm,
      paddingBottom: 20,
    },
    empty: { alignItems: 'center', gap: spacing.sm, paddingTop: spacing.m },
    animation: { width: 240, height: 120 },
  }),
);
