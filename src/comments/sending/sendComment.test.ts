/*
 * Follows comments through photo upload, sending, refusal, resending, sign-out and restart,
 * against a simulated cloud. Tests hold or refuse chosen requests to fix the moment at which
 * something happens. They then compare the GraphQL cache, the unsent comments and the recorded
 * requests. The order of steps matters, because a switch with `times` is used up by the requests
 * that reach it.
 */
import { expect, test, vi } from 'vitest';
import { graphqlClient } from '@/cloud/graphql/client';
import {
  GetCommentWithRepliesDocument,
  GetFailedCommentsDocument,
  GetRecipeCommentsDocument,
} from '@/cloud/graphql/documents/comments';
import { authActionCreators as auth } from '@/state/auth/actions';
import type { UploadState } from '@/state/camera/types';
import { commentActionCreators as actions } from '@/state/comment/actions';
import { mockPhotoDrawing } from '@/testing/mockPhotoDrawing';
import { toasts } from '@/ui/design/toast/toasts';
import { queryVariables, read, recipeId, startCommentApp } from '../testing';
import { isFailedComment } from './failedComments';
import { restoreUnsentComments } from './restoreComments';
import { sendComment } from './sendComment';
import { getUnsentComments, storeUnsentComment } from './unsent';

mockPhotoDrawing();

const list = { query: GetRecipeCommentsDocument, variables: queryVariables };
/**
 * The second argument includes optimistic data, so a comment is visible here before the cloud has
 * answered.
 */
const listed = () => graphqlClient.readQuery(list, true)?.recipeComments;
/**
 * Takes the recipe's ID or, for failed replies, the ID of the comment they reply to.
 */
const failed = (id = recipeId) =>
  graphqlClient.readQuery({ query: GetFailedCommentsDocument, variables: { id } }, true)?.failedComments ??
  [];

/**
 * The three paths must differ, because the photo state and the upload IDs are keyed by path.
 */
const photos = ['one', 'two', 'three'].map((name) => `data:image/jpeg;base64,${btoa(name)}`);
const comment = { displayType: 'COMMENT', queryVariables } as const;

test('a comment waits for its photos, and is listed only once if it had to be sent again', async () => {
  const { cloud, dispatch, startDraft, sent } = await startCommentApp();
  // `listed` reads only the cache, so the list has to be loaded first.
  await graphqlClient.query(list);
  const commentId = await startDraft();
  // One upload of three is refused. The hold on the next line keeps all three open until the
  // sending state has been checked.
  cloud.switches.add({ path: '/photo-storage', method: 'PUT', status: 403, times: 1 });
  const releaseUploads = cloud.switches.hold({ path: '/photo-storage', method: 'PUT', times: 3 });
  dispatch(actions.uploadCommentPhotos({ commentId, localMediaPaths: photos }));

  const variables = { commentId, recipeId, message: 'Lovely' };
  // Not awaited, because the comment has to be listed while its photos are still uploading.
  const first = sendComment({ ...comment, variables });
  expect(listed()).toMatchObject({
    total: 1,
    comments: [{ message: 'Lovely', is_draft: true, photoSubmission: { state: 'SENDING', total: 3 } }],
  });
  // `UpdateComment` is absent: the text isn't sent before the photos are done.
  await vi.waitFor(() => expect(sent()).toEqual(['StartCommentDraft', 'photo', 'photo', 'photo']));
  releaseUploads();
  await first;
  // The failure rolls back the optimistic entry, so the comment moves from the list to the failed
  // ones.
  expect(listed()?.comments).toEqual([]);
  expect(toasts.getShown()).toMatchObject({ text1: 'COMMENT FAILED' });
  // The state is FAILED from the first error on, while other photos may still be uploading. The
  // count reaches 2 only when both have finished.
  await vi.waitFor(() => expect(failed()[0]?.photoSubmission).toMatchObject({ state: 'FAILED', sent: 2 }));
  expect(failed().map(isFailedComment)).toEqual([true]);

  const second = sendComment({ ...comment, existingComment: failed()[0], variables });
  // The optimistic update already moves the comment back, before any answer.
  expect([read(failed()), read(listed()?.comments)]).toEqual([[], ['Lovely']]);
  expect(await second).toMatchObject({ is_edited: false, is_draft: false });
  // The first four entries are the draft and the three uploads. The retry uploads only the refused
  // photo and then sends the text.
  expect(sent().slice(4)).toEqual(['photo', 'UpdateComment']);
  expect([read(failed()), read(listed()?.comments), listed()?.total]).toEqual([[], ['Lovely'], 1]);
  // Sending clears the photo state, and the saga copies that to the cache a little later, hence
  // the wait. The comment keeps its three photos as media.
  await vi.waitFor(() => expect(listed()?.comments?.[0]).toMatchObject({ photoSubmission: null }));
  expect(listed()?.comments?.[0]?.media).toHaveLength(3);
});

test('comments and edits that the cloud refuses are kept as failed ones, replies in their thread', async () => {
  const { cloud, startDraft, dispatch } = await startCommentApp();
  await graphqlClient.query(list);
  const rejectUpdates = (times: number) =>
    cloud.switches.add({ path: '/graphql/UpdateComment', body: { errors: [{ message: 'No' }] }, times });
  const send = (commentId: string, message: string) =>
    sendComment({ ...comment, variables: { commentId, recipeId, message } });

  // This comment is published, so that it can be replied to and edited below. Its thread is loaded
  // to have the replies in the cache.
  const parentId = await startDraft();
  await send(parentId, 'Who made it?');
  const thread = { query: GetCommentWithRepliesDocument, variables: { comment_id: parentId } };
  await graphqlClient.query(thread);
  const replies = () => graphqlClient.readQuery(thread, true)?.comment?.replies_connection;

  // Four refusals: for `One`, `Two`, the reply and the edit. The sends after these succeed.
  rejectUpdates(4);
  const [one, two] = [await startDraft(), await startDraft()];
  // Both are under way at once, and neither failure may drop the other from the failed list.
  await Promise.all([send(one, 'One'), send(two, 'Two')]);
  expect(read(failed())).toEqual(['One', 'Two']);
  const reply = { commentId: await startDraft(parentId), recipeId, parentId, message: 'I did' };
  await sendComment({ displayType: 'REPLY', variables: reply });
  expect([read(failed(parentId)), read(replies()?.replies)]).toEqual([['I did'], []]);

  // The existing comment is a published one, so this send counts as an edit. Its failure leaves
  // the original text in the list.
  const [existingComment] = listed()?.comments ?? [];
  const edit = { commentId: parentId, recipeId, message: 'Who has made it?' };
  await sendComment({ ...comment, existingComment, variables: edit });
  expect([read(failed()), read(listed()?.comments)]).toEqual([
    ['One', 'Two', 'Who has made it?'],
    ['Who made it?'],
  ]);

  // Sent without `existingComment`, the comment still leaves the failed list, because it is
  // removed by ID.
  await send(two, 'Two!');
  await sendComment({ displayType: 'REPLY', variables: reply });
  // With `Two` gone, index 1 is the failed edit. Its `is_edited` makes the retry an edit again
  // instead of a new comment.
  expect(await sendComment({ ...comment, existingComment: failed()[1], variables: edit })).toMatchObject({
    is_edited: true,
  });
  // `Two!` is put first as a new comment, while the edit changes its comment in place.
  expect([read(failed()), read(listed()?.comments)]).toEqual([['One'], ['Two!', 'Who has made it?']]);
  expect([read(failed(parentId)), read(replies()?.replies), replies()?.total]).toEqual([[], ['I did'], 1]);
  expect(listed()?.comments?.[1]).toMatchObject({ replies_count: 1 });

  // Let a comment fail after its user has signed out. It isn't added for the next user.
  rejectUpdates(1);
  // The answer is held, so that the refusal comes after the sign-out.
  const answer = cloud.switches.hold({ path: '/graphql/UpdateComment' });
  const pendingComment = send(await startDraft(), 'Too late');
  dispatch(auth.signOutUserSuccess());
  answer();
  await pendingComment;
  expect(read(failed())).toEqual(['One']);
});

test('a comment doesn’t wait for a photo that is removed during its upload', async () => {
  const { cloud, dispatch, startDraft, getState } = await startCommentApp();
  const commentId = await startDraft();
  const [localMediaPath = '', other = ''] = photos;
  // The first upload never finishes, so the comment could only be sent if the removal ends the
  // wait.
  cloud.switches.add({ path: '/photo-storage', method: 'PUT', silence: 'hang', times: 1 });
  dispatch(actions.uploadCommentPhotos({ commentId, localMediaPaths: [localMediaPath] }));
  // The first photo must have used up the hanging response before the second one starts.
  await vi.waitFor(() => expect(cloud.getRequests('/photo-storage')).toHaveLength(1));
  dispatch(actions.uploadCommentPhotos({ commentId, localMediaPaths: [other] }));
  const sent = sendComment({ ...comment, variables: { commentId, recipeId, message: 'Lovely' } });
  dispatch(actions.clearCommentPhoto({ commentId, localMediaPath }));
  expect((await sent)?.media).toHaveLength(1);
  // The removed upload stays in the camera state with the error CANCELED. The other one has no
  // error.
  const uploads: Record<string, UploadState> = getState().Camera.uploadPhotoState ?? {};
  expect(Object.values(uploads).map(({ error }) => error?.message)).toEqual(['CANCELED', undefined]);
});

test('unsent comments are back after a restart, except those that the cloud has received', async () => {
  const { cloud, dispatch, startDraft, getState } = await startCommentApp();
  // Kept to sign the same user in again later.
  const session = getState().Auth.user;
  const [deliveredId, failedId] = [await startDraft(), await startDraft()];
  dispatch(actions.uploadCommentPhotos({ commentId: failedId, localMediaPaths: photos.slice(0, 1) }));
  await vi.waitFor(() => expect(cloud.getRequests('/photo-storage')).toHaveLength(1));
  const send = (commentId: string, message: string) =>
    sendComment({ ...comment, variables: { commentId, recipeId, message } });
  await send(deliveredId, 'One');
  cloud.switches.add({ path: '/graphql/UpdateComment', body: { errors: [{ message: 'No' }] }, times: 1 });
  await send(failedId, 'Two');
  expect(read(getUnsentComments())).toEqual(['Two']);
  // Store a comment that the cloud has received as unsent, as if only the response had been lost.
  for (const failure of getUnsentComments()) {
    // With the delivered ID, the same text and no photos, this copy matches the published comment,
    // so restoring must drop it.
    storeUnsentComment({
      ...failure,
      comment_id: deliveredId,
      message: 'One',
      media: [],
      photoSubmission: null,
    });
  }

  // Check that another user on this phone doesn't get the unsent comments.
  const [mine] = getUnsentComments();
  dispatch(auth.signOutUserSuccess());
  dispatch(auth.setUser({ user_id: 'somebody else' }));
  expect(getUnsentComments()).toEqual([]);
  // Written while another user is signed in, this copy must not replace the first user's comment.
  if (mine) storeUnsentComment({ ...mine, message: 'Theirs' });
  dispatch(auth.signOutUserSuccess());
  dispatch(auth.setUser(session));
  // Emptying the cache and the photo state imitates a restart: only the stored unsent comments
  // remain.
  await graphqlClient.clearStore();
  dispatch(actions.forgetCommentPhotos({ commentId: failedId }));
  await restoreUnsentComments();
  expect(read(failed())).toEqual(['Two']);
  expect(read(getUnsentComments())).toEqual(['Two']);
  // The photo must have come back from the stored copy. `[{}]` matches exactly one item.
  expect(
    await sendComment({
      ...comment,
      existingComment: failed()[0],
      variables: { commentId: failedId, recipeId, message: 'Two' },
    }),
  ).toMatchObject({ media: [{}] });
  expect([failed(), getUnsentComments()]).toEqual([[], []]);
});

test('a comment whose user signs out during the photo upload is back when they sign in again', async () => {
  const { cloud, dispatch, startDraft, getState, sent } = await startCommentApp();
  const session = getState().Auth.user;
  const commentId = await startDraft();
  // Keeps the comment waiting for its photo until the user has signed out.
  const releaseUpload = cloud.switches.hold({ path: '/photo-storage', method: 'PUT' });
  dispatch(actions.uploadCommentPhotos({ commentId, localMediaPaths: photos.slice(0, 1) }));
  const sending = sendComment({ ...comment, variables: { commentId, recipeId, message: 'Lovely' } });
  await vi.waitFor(() => expect(cloud.getRequests('/photo-storage')).toHaveLength(1));
  dispatch(auth.signOutUserSuccess());
  // With the cache reset, the comment can only come back from the copy that `sendComment` stored
  // before its request.
  await graphqlClient.resetStore();
  releaseUpload();
  expect(await sending).toBeUndefined();
  dispatch(auth.setUser(session));
  await restoreUnsentComments();
  expect(read(failed())).toEqual(['Lovely']);
  // Finishing the upload after the sign-out must not publish the comment.
  expect(sent()).not.toContain('UpdateComment');
});

test('a browser keeps a picked photo until it is removed or its comment no longer needs it', async () => {
  const { dispatch, startDraft } = await startCommentApp();
  const commentId = await startDraft();
  // Records the released URLs without revoking them.
  const release = vi.spyOn(URL, 'revokeObjectURL').mockReturnValue();
  const [removed = '', kept = ''] = [1, 2].map(() => URL.createObjectURL(new Blob(['photo'])));
  dispatch(actions.uploadCommentPhotos({ commentId, localMediaPaths: [removed, kept, ...photos] }));
  dispatch(actions.clearCommentPhoto({ commentId, localMediaPath: removed }));
  // No wait is needed, because the saga reacts within the dispatch.
  expect(release.mock.calls).toEqual([[removed]]);
  dispatch(actions.forgetCommentPhotos({ commentId }));
  // `removed` isn't released twice, and the data URLs in `photos` aren't passed to the browser for
  // release.
  expect(release.mock.calls).toEqual([[removed], [kept]]);
});
