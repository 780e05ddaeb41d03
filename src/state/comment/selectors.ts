import { commentIdFromPropsSelector } from '@/state/access/propsSelectors';
import type { RootState } from '@/state/slices';

type State = Pick<RootState, 'Comment'>;

export const commentSelector = (state: State) => state.Comment;

export const uploadCommentPhotosStateSelector = (state: State) =>
  commentSelector(state).uploadCommentPhotosState;

interface OfComment {
  commentId: string | undefined;
}

/** A comment's photos by local path, or by address if they were already online. */
export const photoStateByCommentIdSelector = (state: State, props: OfComment) =>
  uploadCommentPhotosStateSelector(state)?.[commentIdFromPropsSelector(state, props) ?? ''];
