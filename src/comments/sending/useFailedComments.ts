import { useEffect } from 'react';
import { useGetFailedCommentsQuery } from '@/cloud/graphql/documents/comments';
import type { CommentWithPhotoSubmission } from '@/cloud/graphql/documents/commentTypes';
import { restoreUnsentComments } from './restoreComments';

const NONE: readonly CommentWithPhotoSubmission[] = [];

/** What could not be sent below a recipe, or in answer to a comment; also before the app was closed. */
export function useFailedComments(id: string): readonly CommentWithPhotoSubmission[] {
  useEffect(() => void restoreUnsentComments(), []);
  return useGetFailedCommentsQuery({ variables: { id }, freshness: 'stored' }).data?.failedComments ?? NONE;
}
