import type { CommentPhotoSubmission } from '@/cloud/graphql/documents/commentTypes';
import type { Photo } from '../photos/types';

/** The photos of a comment that is on its way, from the phone until the service has them. */
export const photosOf = ({ media }: Pick<CommentPhotoSubmission, 'media'>): Photo[] =>
  (media ?? []).map(({ url, localUrl }) => ({
    urlSource: { uri: url ?? '' },
    localUrlSource: localUrl ? { uri: localUrl } : undefined,
    loading: Boolean(localUrl) && !url,
  }));
