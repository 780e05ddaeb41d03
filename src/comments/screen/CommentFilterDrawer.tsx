/*
 * Lets the user narrow the comments of a recipe by type and by whether they have images. The
 * choices are kept in the `filter` object of the screen, which also feeds the query of the list.
 * Each tap thus changes the list behind the drawer, and the new total comes back as the text of
 * the button.
 */
import { countWithNoun } from '@/base/text';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { FilterDrawer } from '@/ui/shared/filters/FilterDrawer';
import { useCommentTypes } from '../data/useCommentTypes';
import type { useCommentFilter } from './useCommentFilter';

interface Props {
  /**
   * Must be the same object that the list is queried with. A second call of the hook in here would
   * have a state of its own.
   */
  filter: ReturnType<typeof useCommentFilter>;
  /** Number of comments that match the filters. Undefined until it is known. */
  total: number | undefined;
  isLoading: boolean;
  isOpen: boolean;
  onClose: () => void;
}

/** Filters for the comments of a recipe. They apply immediately; the button only closes the drawer. */
export function CommentFilterDrawer({ filter, total, isLoading, isOpen, onClose }: Props) {
  const { tags, toggleTag, hasMedia, setHasMedia, clear } = filter;
  const { types, failure } = useCommentTypes();
  // A total of 0 gives "No results", and the button is then disabled as well.
  const found = total ? `View ${countWithNoun('Post', total)}` : 'No results';
  // An unknown total has to be caught here, or `found` would claim that there are no results
  // before the first answer.
  const text = isLoading || total === undefined ? 'Loading' : found;
  function view() {
    // The image filter isn't a tag, so it is added by hand: one chosen tag plus the checkbox logs
    // two selections.
    const selections = [...tags.map(({ tag }) => tag), ...(hasMedia ? ['Has Media'] : [])];
    logClick(SCREENS.COMMENTS, {
      component_name: 'filter_select_button',
      component_content: text,
      extra_attributes: { selections },
      feature_code: 'comments',
    });
    onClose();
  }
  return (
    <FilterDrawer
      isOpen={isOpen}
      onClosed={onClose}
      size="small"
      overflowSize="large"
      data={[{ tags: types.map((type) => ({ ...type, name: type.name ?? '' })) }]}
      selectedTags={tags}
      onPressTag={toggleTag}
      onClearAll={clear}
      clearAllEnabled={hasMedia}
      buttons={[{ text, disabled: isLoading || !total, onPress: view }]}
    >
      {failure && <LoadFailure {...failure} hasPicture={false} />}
      <DeprecatedListItem
        title="Only show post with images"
        titleVariant="subhead1"
        titleTextTransform="none"
        role="checkbox"
        aria-checked={hasMedia}
        hasPadding={false}
        actionElement={
          <DeprecatedIcon name={hasMedia ? 'checkSquare' : 'square'} size={32} color="primary" />
        }
        onPress={() => setHasMedia(!hasMedia)}
      />
    </FilterDrawer>
  );
}
