import type { CommentPhotoSubmission } from '@/cloud/graphql/documents/commentTypes';
import type { Photo } from '../photos/types';

/**
 * Returns the photos of a comment that is being sent. Each photo is shown from the phone until its uploaded copy has
 * loaded.
 */
export const getSubmissionPhotos = ({ media }: Pick<CommentPhotoSubmission, 'media'>): Photo[] =>
  (media ?? []).map(({ url, localUrl }) => ({
    urlSource: { uri: url ?? '' },
    localUrlSource: localUrl ? { uri: localUrl } : undefined,
    loading: Boolean(localUrl) && !url,
  }));
