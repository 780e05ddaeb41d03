import { View } from 'react-native';
import { Loader } from '@/ui/design/skeleton/Loader';
import { makeStyles } from '@/ui/design/theme/makeStyles';

/** Placeholder for the rows of a list. Use it inside a `SkeletonLoader`. */
export function RowsLoader({ rows, lines = 2 }: { rows: number; lines?: number }) {
  const styles = useStyles();
  return (
    <View style={styles.list}>
      {Array.from({ length: rows }, (_, row) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the rows are never reordered
        <Loader key={row} variant="text" numberOfLines={lines} />
      ))}
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ list: { gap: spacing.m, paddingTop: spacing.s } }));
