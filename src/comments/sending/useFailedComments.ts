import { useEffect } from 'react';
import { useGetFailedCommentsQuery } from '@/cloud/graphql/documents/comments';
import type { CommentWithPhotoSubmission } from '@/cloud/graphql/documents/commentTypes';
import { restoreUnsentComments } from './restoreComments';

const NONE: readonly CommentWithPhotoSubmission[] = [];

/**
 * Returns the comments on a recipe, or the replies to a comment, that couldn't be sent. Includes comments that failed
 * before the app was last closed.
 */
export function useFailedComments(id: string): readonly CommentWithPhotoSubmission[] {
  useEffect(() => void restoreUnsentComments(), []);
  return useGetFailedCommentsQuery({ variables: { id }, freshness: 'stored' }).data?.failedComments ?? NONE;
}
