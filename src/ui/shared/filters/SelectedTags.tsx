/*
 * Lists the selected tags in a row that scrolls sideways, and animates tags that come, go or move
 * up. The parent owns the selection: a press only hands the tag back, and the row changes when the
 * parent passes a new list. Without tags, nothing is rendered, so the row takes no space.
 */
import { ScrollView } from 'react-native';
import Animated, { FadeIn, FadeOut, LinearTransition } from 'react-native-reanimated';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { DeprecatedTag } from '@/ui/shared/tag/DeprecatedTag';
import type { FilterTag } from './types';
import { useGetTagDisplayName } from './useGetTagDisplayName';

/**
 * Duration of each animation, in ms. Only the moves are staggered: the third tag starts after 2 ×
 * 50 = 100 ms and arrives after 300 ms.
 */
const MOVE_MS = 200;
/** Delay between the animations of neighbouring tags, in ms. */
const DELAY_MS = 50;
const coming = FadeIn.duration(MOVE_MS);
const leaving = FadeOut.duration(MOVE_MS);

interface Props<Tag> {
  /**
   * `tag` is the React key, so it must be unique in the whole list, even across groups.
   */
  selectedTags: readonly Tag[];
  /**
   * Gets the same object that was passed in, so a parent can use its additional properties.
   */
  onPressTag: (tag: Tag) => void;
}

/** The active filters, in a row above the filtered list. Pressing one removes it. */
export function SelectedTags<Tag extends FilterTag<unknown>>({ selectedTags, onPressTag }: Props<Tag>) {
  const styles = useStyles();
  const getName = useGetTagDisplayName();
  // Return only after the hooks, because they must run in each render.
  if (selectedTags.length === 0) return null;
  return (
    <ScrollView
      horizontal={true}
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.row}
      contentContainerStyle={styles.tags}
    >
      {selectedTags.map((selected, place) => {
        const name = getName(selected.tag, selected.section);
        return (
          <Animated.View
            key={selected.tag}
            entering={coming}
            exiting={leaving}
            layout={LinearTransition.duration(MOVE_MS).delay(place * DELAY_MS)}
          >
            <DeprecatedTag
              capitalize={false}
              icon="close"
              accessibilityLabel={`${name}, remove`}
              onPress={() => onPressTag(selected)}
            >
              {name}
            </DeprecatedTag>
          </Animated.View>
        );
      })}
    </ScrollView>
  );
}

/**
 * A `ScrollView` grows and shrinks by default. Both are turned off, so that the row keeps the
 * height of its tags next to the list.
 */
const useStyles = makeStyles(({ spacing }) => ({
  row: { flexGrow: 0, flexShrink: 0 },
  tags: { gap: spacing.s, paddingHorizontal: spacing.sm, paddingVertical: spacing.s },
}));
