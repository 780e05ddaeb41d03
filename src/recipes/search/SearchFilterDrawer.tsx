import { useEffect, useRef, useState } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions, useSliceState } from '@/state/access/hooks';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import type { SearchFilterTag } from '@/state/search/types';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { FilterDrawer } from '@/ui/shared/filters/FilterDrawer';
import { getResultsButtonLabel } from './resultsButtonLabel';
import { useFilterGroups } from './useFilterGroups';
import { useSearchFailure } from './useSearchFailure';
import { useSearchTagToggle } from './useSearchTagToggle';

/**
 * After a press on the button, the results appear behind the drawer after the first delay. The drawer closes after the
 * second one.
 */
const RESULTS_DELAY_MS = 100;
const CLOSE_DELAY_MS = 200;

interface Props {
  isOpen: boolean;
  onClosed: () => void;
  /** Called before the results are shown. */
  onPressShowResults?: () => void;
  /** Tags that always apply. The user can't remove them. */
  defaultTags?: readonly SearchFilterTag[];
  /** Whether to list recipes even without a search text or a tag. */
  allowNoFilterSearch?: boolean;
}

const NO_TAGS: readonly SearchFilterTag[] = [];

/** Renders nothing while the drawer is closed, so that it doesn't update with every search. */
export const SearchFilterDrawer = ({ isOpen, ...rest }: Props) => isOpen && <OpenDrawer {...rest} />;

function OpenDrawer({
  onClosed,
  onPressShowResults,
  defaultTags = NO_TAGS,
  allowNoFilterSearch = false,
}: Omit<Props, 'isOpen'>) {
  const { selectedTags, results, loadingSearch, searchText, error } = useSliceState('Search');
  const { groups, failure: groupsFailure } = useFilterGroups();
  const { setSelectedTags, getSearchRecipes, setShowResult } = useSliceActions('Search');
  const { toggleTag, hideResults } = useSearchTagToggle({ allowNoFilterSearch });
  const translateError = useErrorTranslation();
  const { t } = useTranslation('common', { keyPrefix: 'error' });

  // Whether the drawer is closing. `onClosed` is called when it has closed.
  const [isLeaving, setLeaving] = useState(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  function showResults() {
    onPressShowResults?.();
    timer.current = setTimeout(() => {
      setShowResult(true);
      timer.current = setTimeout(() => setLeaving(true), CLOSE_DELAY_MS);
    }, RESULTS_DELAY_MS);
  }

  function clearAll() {
    setSelectedTags([...defaultTags]);
    if (searchText || defaultTags.length > 0 || allowNoFilterSearch) getSearchRecipes({});
    else hideResults();
  }

  const hasNewTags = selectedTags.length > defaultTags.length;
  const isSearching = hasNewTags && loadingSearch;
  const failure = useSearchFailure({ isSeen: hasNewTags });
  function getLabel() {
    if (!hasNewTags) return 'Select Tags';
    if (failure && !isSearching) return t('tryAgain');
    return isSearching ? 'Loading' : getResultsButtonLabel(results.total?.value ?? 0);
  }
  return (
    <FilterDrawer
      isOpen={!isLeaving}
      onClosed={() => {
        clearTimeout(timer.current);
        onClosed();
      }}
      data={groups}
      selectedTags={selectedTags}
      disabledTags={defaultTags}
      onPressTag={toggleTag}
      onClearAll={clearAll}
      error={error ? translateError(error) : undefined}
      buttons={[
        {
          text: getLabel(),
          loading: isSearching,
          disabled: !hasNewTags || isSearching || (!failure && !results.hits?.length),
          onPress: failure?.onRetry ?? showResults,
        },
      ]}
    >
      {groupsFailure && <LoadFailure {...groupsFailure} hasPicture={false} />}
    </FilterDrawer>
  );
}
