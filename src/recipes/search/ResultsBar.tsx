import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions, useSliceState } from '@/state/access/hooks';
import { DeprecatedButton } from '@/ui/design/legacy/DeprecatedButton';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { getResultsButtonLabel } from './resultsButtonLabel';
import { SearchError } from './SearchError';
import { useSearchFailure } from './useSearchFailure';

/** Bar at the bottom of the filters. Its button opens the results for the selected filters. */
export function ResultsBar() {
  const styles = useStyles();
  const { results, loadingSearch } = useSliceState('Search');
  const { setShowResult } = useSliceActions('Search');
  const failure = useSearchFailure();
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  return (
    <View style={styles.bar}>
      <SearchError />
      <DeprecatedButton
        loading={loadingSearch}
        disabled={loadingSearch || (!failure && !results.hits?.length)}
        onPress={failure?.onRetry ?? (() => setShowResult(true))}
      >
        {loadingSearch
          ? 'Loading'
          : failure
            ? t('tryAgain')
            : getResultsButtonLabel(results.total?.value ?? 0)}
      </DeprecatedButton>
    </View>
  );
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  bar: {
    position: 'absolute',
    bottom: 0,
    width: '100%',
    alignItems: 'center',
    gap: spacing.s,
    padding: spacing.sm,
    backgroundColor: colors.bgMain,
  },
}));
