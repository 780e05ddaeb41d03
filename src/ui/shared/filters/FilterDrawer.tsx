/*
 * Shows the tag groups in a drawer, with a header that can clear the selection. The drawer's own
 * properties go to the drawer, and the rest go unchanged to `Filter`, so presses reach the parent
 * directly. The selection stays with the parent, and it also decides here whether "Clear All" can
 * be pressed.
 */
import { memo, type ReactElement, type ReactNode } from 'react';
import { View } from 'react-native';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { DeprecatedDrawer, type DrawerProps } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { HIT_SLOP } from '@/ui/design/tokens/touch';
import { Filter, type FilterProps } from './Filter';
import type { FilterItem } from './types';

/**
 * Leaves out `color`, so the titles in the drawer use the header's default background.
 */
export interface FilterDrawerProps<Item extends FilterItem = FilterItem>
  extends Omit<FilterProps<Item>, 'color'>,
    Pick<DrawerProps, 'isOpen' | 'onClosed' | 'buttons' | 'error' | 'size' | 'overflowSize'> {
  onClearAll: () => void;
  /** Enables "Clear All" even if no tag can be removed, because `children` may contain other filters. */
  clearAllEnabled?: boolean;
  /** Content below the tags. */
  children?: ReactNode;
}

/**
 * The cast at the end restores the type parameter, so that `onPressTag` gets the caller's own item
 * type.
 */
export const FilterDrawer = memo(function FilterDrawer<Item extends FilterItem>({
  isOpen,
  onClosed,
  buttons,
  error,
  size,
  overflowSize,
  onClearAll,
  clearAllEnabled = false,
  children,
  ...filter
}: FilterDrawerProps<Item>) {
  // This default only serves the comparison below. `filter` is passed on without it, and `Filter`
  // has its own default.
  const { selectedTags, disabledTags = [] } = filter;
  const styles = useStyles();
  // Compares only the counts, so it relies on each disabled tag being selected, too. With "Vegan"
  // selected and disabled, 1 equals 1 and there is nothing to clear. With one more tag selected, 2
  // differs from 1 and the button is enabled.
  const canClear = clearAllEnabled || selectedTags.length !== disabledTags.length;
  return (
    <DeprecatedDrawer
      {...{ isOpen, onClosed, buttons, error, size, overflowSize }}
      customHeader={<FilterHeader onClearAll={canClear ? onClearAll : undefined} />}
    >
      <View style={styles.filters}>
        <Filter {...filter} />
      </View>
      {children}
    </DeprecatedDrawer>
  );
}) as <Item extends FilterItem>(props: FilterDrawerProps<Item>) => ReactElement;

/** Title of the drawer, with the button "Clear All". The button is disabled without `onClearAll`. */
function FilterHeader({ onClearAll }: { onClearAll?: () => void }) {
  const styles = useStyles();
  // Large texts would make the title and the button overlap on one line, so the button then moves
  // below the title.
  const hasLargeTexts = useHasLargeTexts();
  return (
    <View style={styles.header}>
      <Typography role="heading" variant="h2" color="text" textAlign="center" style={styles.title}>
        filters
      </Typography>
      <PressableOpacity
        role="button"
        disabled={!onClearAll}
        onPress={onClearAll}
        activeOpacity={0.8}
        hitSlop={HIT_SLOP}
        style={hasLargeTexts ? styles.below : styles.beside}
      >
        <Typography variant="caption" color={onClearAll ? 'primary' : 'lowEmphasis'}>
          Clear All
        </Typography>
      </PressableOpacity>
    </View>
  );
}

/**
 * `beside` takes the button out of the layout, so the title stays centred over the full width but
 * doesn't make room for it. `below` puts it back into the column.
 */
const useStyles = makeStyles(({ spacing }) => ({
  header: { paddingHorizontal: spacing.sm, paddingVertical: spacing.s },
  title: { textTransform: 'uppercase' },
  // Cancel the drawer's padding, because the groups have their own margins.
  filters: { marginHorizontal: -spacing.sm },
  beside: { position: 'absolute', right: spacing.sm, bottom: spacing.s + 5 },
  below: { alignSelf: 'center' },
}));
