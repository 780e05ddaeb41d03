import { View } from 'react-native';
import { useSliceActions, useSliceState } from '@/state/access/hooks';
import { DeprecatedButton } from '@/ui/design/legacy/DeprecatedButton';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { getResultLabel } from './resultLabel';
import { SearchError } from './SearchError';

/** Lies over the filters, and leads to what was found by those that are chosen. */
export function ResultsBar() {
  const styles = useStyles();
  const { results, loadingSearch } = useSliceState('Search');
  const { setShowResult } = useSliceActions('Search');
  return (
    <View style={styles.bar}>
      <SearchError />
      <DeprecatedButton
        loading={loadingSearch}
        disabled={loadingSearch || !results.hits?.length}
        onPress={() => setShowResult(true)}
      >
        {loadingSearch ? 'Loading' : getResultLabel(results.total?.value ?? 0)}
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
    padding: spacing.s,
    backgroundColor: colors.bgMain,
  },
}));
