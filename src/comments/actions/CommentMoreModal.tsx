/*
 * Chooses the drawer behind a comment's menu by `type`, and gives both variants the same handler
 * for sharing. The click is logged here, so neither drawer has to do it.
 */
import type { Comment } from '@/cloud/graphql/documents/commentTypes';
import { logClick } from '@/platform/analytics';
import { useAppSelector } from '@/state/access/hooks';
import { screenLocationSelector } from '@/state/screen/selectors';
import { CommentReportModal } from '../reporting/CommentReportModal';
import { CommentModifyModal } from './CommentModifyModal';
import { useShareComment } from './useShareComment';

interface Props {
  /** 'modify' for the user's own comments, 'report' for other users' comments. */
  type: 'report' | 'modify';
  comment: Comment;
  isOpen: boolean;
  onClose: () => void;
}

/**
 * `type` is split off, and the remaining props go to either drawer unchanged.
 */
export function CommentMoreModal({ type, ...props }: Props) {
  const { comment, onClose } = props;
  const share = useShareComment(comment);
  const screen = useAppSelector(screenLocationSelector);
  function handleShare() {
    logClick(screen, {
      component_name: 'comment_modal_share_button',
      component_content: comment.recipe?.name ?? undefined,
      component_content_id: comment.recipe?.recipe_id,
      feature_code: 'comments',
    });
    // The parent is told to close the drawer before sharing starts, so `onClose` must not rely on
    // a finished share.
    onClose();
    share();
  }
  return type === 'report' ? (
    <CommentReportModal {...props} handleShare={handleShare} />
  ) : (
    <CommentModifyModal {...props} handleShare={handleShare} />
  );
}
