import { commentIdFromPropsSelector } from '@/state/access/propsSelectors';
import type { RootState } from '@/state/slices';

type State = Pick<RootState, 'Comment'>;

export const commentSelector = (state: State) => state.Comment;

export const uploadCommentPhotosStateSelector = (state: State) =>
  commentSelector(state).uploadCommentPhotosState;

interface OfComment {
  commentId: string | undefined;
}

/** The photos of a comment by their local path, or by the address of those that were online already. */
export const photoStateByCommentIdSelector = (state: State, props: OfComment) =>
  uploadCommentPhotosStateSelector(state)?.[commentIdFromPropsSelector(state, props) ?? ''];
