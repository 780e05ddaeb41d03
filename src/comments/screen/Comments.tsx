/*
 * Shows the comments of a recipe with sorting, filters and a field for writing. `useCommentFilter`
 * turns the choices into query variables, `useRecipeComments` loads the matching comments, and the
 * list, the submitter and the drawer work from these two results. Choosing a filter or an order
 * therefore needs no further call to load: the new variables are enough. The live subscription and
 * the filter drawer are wrapped in `AfterPaint`, apart from the list and the field.
 */
import { useRef, useState } from 'react';
import type { FlatList } from 'react-native';
import { CommentDisplayType } from '@/cloud/graphql/enums';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { NavBarButton } from '@/ui/design/navBar/NavBarButton';
import { AfterPaint } from '@/ui/shared/AfterPaint';
import { SelectedTags } from '@/ui/shared/filters/SelectedTags';
import { SortHeader } from '@/ui/shared/filters/SortHeader';
import { CommentSubmitter } from '../composer/CommentSubmitter';
import { SORT_OPTIONS_ARRAY } from '../data/sortOptions';
import { CommentList } from '../list/CommentList';
import type { ListedComment } from '../list/getCommentProps';
import { CommentSubscription } from '../live/CommentSubscription';
import { CommentFilterDrawer } from './CommentFilterDrawer';
import { CommentScreenFrame } from './CommentScreenFrame';
import { useCommentFilter } from './useCommentFilter';
import { useRecipeComments } from './useRecipeComments';
import { useScrollAfterSend } from './useScrollAfterSend';

interface Props {
  route: {
    params: {
      recipeId: string;
      /** ID of the comment to scroll to. */
      commentId?: string;
      /**
       * Handed on to the submitter, which holds the text field.
       */
      focusKeyboard?: boolean;
    };
  };
}

export function Comments({ route: { params } }: Props) {
  const { recipeId, commentId, focusKeyboard } = params;
  const filter = useCommentFilter(recipeId);
  // The list and the submitter must get these same `variables` as the query. They identify which
  // filtered and sorted list is on screen, and separate copies could drift apart when the filter
  // changes.
  const { variables, sortIndex, tags } = filter;
  // `failed` is kept apart from the loaded comments and is put in front of them in the list. The
  // header shows `shownTotal`, while the drawer gets `total`. As long as `shownTotal` is
  // undefined, the header reads just "COMMENTS", and with 12 it reads "12 COMMENTS".
  const found = useRecipeComments(variables);
  const [isFilterOpen, setFilterOpen] = useState(false);
  // Passed to the list as `forwardedRef`. It is null until the list has mounted, hence the
  // optional call below.
  const list = useRef<FlatList<ListedComment>>(null);
  // The hook gets the way to scroll, and returns the handler that the submitter calls on sending.
  // Offset 0 is the top of the list.
  const scrollAfterSend = useScrollAfterSend(() =>
    list.current?.scrollToOffset({ offset: 0, animated: true }),
  );

  // `index` is a position in `SORT_OPTIONS_ARRAY`, as is `sortIndex`. Reordering that array
  // changes what a stored index means, for the label as well as for the log. An index outside the
  // array logs no name instead of throwing.
  function sort(index: number) {
    logClick(SCREENS.COMMENTS, {
      component_name: 'sort_select_button',
      component_content: SORT_OPTIONS_ARRAY[index]?.display,
      component_index: index,
      feature_code: 'comments',
    });
    filter.setSortIndex(index);
  }
  return (
    <CommentScreenFrame
      navBar={
        <NavBar
          title="Comments"
          leftComponent="backButton"
          hasBorderBottom={false}
          rightComponent={
            <NavBarButton icon="filter" accessibilityLabel="Filters" onPress={() => setFilterOpen(true)} />
          }
        />
      }
    >
      <SelectedTags selectedTags={tags} onPressTag={filter.toggleTag} />
      <CommentList
        listType="comments"
        comments={[...found.failed, ...found.comments]}
        queryVariables={variables}
        header={
          <SortHeader
            title={found.shownTotal === undefined ? 'COMMENTS' : `${found.shownTotal} COMMENTS`}
            actionText={SORT_OPTIONS_ARRAY[sortIndex]?.display}
            icon="chevronUp"
            sortOptions={SORT_OPTIONS_ARRAY}
            selectedValue={sortIndex}
            onSort={sort}
          />
        }
        initialCommentId={commentId}
        loading={found.isLoading}
        failure={found.failure}
        isRefetching={found.isRefreshing}
        nextPage={found.nextPage}
        onRefresh={found.refresh}
        forwardedRef={list}
      />
      <CommentSubmitter
        recipeId={recipeId}
        displayType={CommentDisplayType.Comment}
        queryVariables={variables}
        focusKeyboard={focusKeyboard}
        onSubmit={scrollAfterSend}
      />
      <AfterPaint>
        <CommentSubscription recipeId={recipeId} />
        <CommentFilterDrawer
          {...{ filter, isLoading: found.isLoading, total: found.total }}
          isOpen={isFilterOpen}
          onClose={() => setFilterOpen(false)}
        />
      </AfterPaint>
    </CommentScreenFrame>
  );
}
