import { onTestFinished } from 'vitest';
import { config } from '@/base/config';
import { graphqlClient } from '@/cloud/graphql/client';
import { StartCommentDraftDocument } from '@/cloud/graphql/documents/comments';
import type { CommentWithPhotoSubmission } from '@/cloud/graphql/documents/commentTypes';
import { cameraSaga } from '@/social/photos/cameraSaga';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import { commentSaga } from './sending/commentSaga';

export const recipeId = 'beef-stew';

/** Query variables of the list that the comments screen shows first. */
export const queryVariables = {
  recipe_id: recipeId,
  order_by: 'reactions_count-desc',
  comment_type_id: [],
  limit: 10,
  has_media: null,
};

export const read = (comments: CommentWithPhotoSubmission[] | null | undefined) =>
  (comments ?? []).map(({ message }) => message);

/** Signs in Ann and starts the sagas for comments and photos, with an empty cache and a cloud without comments. */
export async function startCommentApp() {
  const { cloud, user, createSession, addPerson, sendQuery } = await startSignedInCloud();
  config.MEDIA_ENDPOINT = `${cloud.url}/media`;
  const app = startTestStore({
    families: [cameraSaga, commentSaga],
    state: { Auth: { user: createSession() } },
  });
  await graphqlClient.clearStore();
  onTestFinished(() => graphqlClient.stop());
  return {
    ...{ ...app, cloud, user, addPerson, sendQuery },
    /** Returns the changes and uploads that the cloud has received, without queries. */
    sent: () =>
      cloud
        .getRequests()
        .filter(({ method, path }) => method === 'PUT' || /\/(Start|Update|Delete|Add|Remove)\w+$/.test(path))
        .map(({ method, path }) => (method === 'PUT' ? 'photo' : path.slice('/graphql/'.length))),
    async startDraft(parentId?: string) {
      const variables = { recipeId, parentId };
      const { data } = await graphqlClient.mutate({ mutation: StartCommentDraftDocument, variables });
      return data?.commentCreate?.comment_id ?? '';
    },
  };
}
