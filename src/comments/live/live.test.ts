/*
 * Tests likes, deletions, refetching and live replies against a simulated service that
 * `startCommentApp` starts. A test changes records in the simulator or acts as the user, then
 * compares what the cache shows, which requests were sent and which toast is visible. `switches`
 * make the service hold, refuse or lose responses, so that a test can look at the state in
 * between. The client and the toasts are shared by the tests, which is why some of them hide an
 * earlier toast before they expect none.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { graphqlClient } from '@/cloud/graphql/client';
import {
  CommentChangedDocument,
  GetCommentTypesDocument,
  GetCommentWithRepliesDocument,
  GetRecipeCommentsDocument,
  GetRecipeOverviewCommentsDocument,
} from '@/cloud/graphql/documents/comments';
import { deleteComment as deleteOwnComment } from '@/comments/actions/deleteComment';
import { checkAppendReplySubscription, evictDeletedComment } from '@/comments/data/lists';
import { authActionCreators } from '@/state/auth/actions';
import { toasts } from '@/ui/design/toast/toasts';
import { commentsOf, reactionsOf } from '../../../simulator/graphql/commentRecords';
import { createComment, deleteComment, find, likeComment } from '../../../simulator/graphql/comments';
import { hasSubscribers } from '../../../simulator/graphql/events';
import { queryVariables, read, recipeId, startCommentApp } from '../testing';
import { toggleCommentLike } from './commentLikes';
import { refetchComments } from './refetchComments';

const list = { query: GetRecipeCommentsDocument, variables: queryVariables };
/**
 * The second argument includes optimistic data, so this returns what the user sees, even before
 * the service has responded.
 */
const listed = () => graphqlClient.readQuery(list, true)?.recipeComments?.comments ?? [];

test('each press on a like button shows at once, and the service ends up with the last choice', async () => {
  const { cloud, sent } = await startCommentApp();
  const add = (message: string) => createComment(cloud, 'nora', { recipe_id: recipeId, message }).comment_id;
  // Mild starts with Emil's like and Hot with none, so the counts show whether the user's own like
  // is added to those of others.
  likeComment(cloud, 'emil', add('Mild'));
  add('Hot');
  await graphqlClient.query(list);
  const getLikes = () =>
    listed().map(({ reactions_count, viewer_reaction }) => [reactions_count, Boolean(viewer_reaction)]);
  const press = (index: number) => {
    const comment = listed()[index];
    if (comment) toggleCommentLike(comment);
  };

  // Holds both responses, so that the next expectations can only be met by optimistic data.
  const releaseLikes = cloud.switches.hold({ path: '/graphql/AddCommentLike', times: 2 });
  press(0);
  press(1);
  expect(getLikes()).toEqual([
    [2, true],
    [1, true],
  ]);
  // Two requests are under way at once, because each comment has its own pending entry and timer.
  await vi.waitFor(() => expect(sent()).toEqual(['AddCommentLike', 'AddCommentLike']));
  // Remove the like before the service has responded to it.
  press(0);
  // The confirmed state is still one like, not the user's. The choice now equals it, so the
  // optimistic layer is removed and the count goes from 2 back to 1.
  expect(getLikes()[0]).toEqual([1, false]);
  releaseLikes();
  // The third request follows only after the held response, which brings the reaction ID that the
  // removal needs.
  await vi.waitFor(() => expect(sent()).toHaveLength(3));
  // Asks the service again on each attempt, so that the result can't come from the cache alone.
  await vi.waitFor(async () => {
    await graphqlClient.query({ ...list, fetchPolicy: 'network-only' });
    expect(getLikes()).toEqual([
      [1, false],
      [1, true],
    ]);
  });

  // Fails just one request, the removal. The refetch that follows it succeeds and brings the like
  // back: the count goes from 1 to 0 and to 1 again.
  cloud.switches.add({ path: '/graphql', body: { errors: [{ message: 'No' }] }, times: 1 });
  press(1);
  expect(getLikes()[1]).toEqual([0, false]);
  await vi.waitFor(() => expect(getLikes()[1]).toEqual([1, true]));
  expect(toasts.getShown()?.text1).toBe("Couldn't update your like");

  const before = sent().length;
  // Two presses on Mild cancel each other out. When the timer ends, the choice equals the
  // confirmed state and nothing is sent, so the only new request is the one for Hot.
  press(0);
  press(0);
  press(1);
  await vi.waitFor(() => expect(sent().slice(before)).toEqual(['RemoveCommentReaction']));
});

test('a like that was removed on another phone disappears with the next press', async () => {
  const { cloud, user } = await startCommentApp();
  toasts.hide();
  const { comment_id } = createComment(cloud, 'nora', { recipe_id: recipeId, message: 'Mild' });
  likeComment(cloud, user.user_id, comment_id);
  await graphqlClient.query(list);
  // Removes the like in the simulator's records while the cache still holds it, as the expectation
  // below confirms.
  for (const { comment_reaction_id } of reactionsOf(cloud).all())
    reactionsOf(cloud).remove(comment_reaction_id);
  const [comment] = listed();
  expect(comment).toMatchObject({ reactions_count: 1, viewer_reaction: { type: 'LIKE' } });
  if (comment) toggleCommentLike(comment);
  // The removal fails because the reaction is gone, and this request is the refetch after that
  // failure.
  await vi.waitFor(() => expect(cloud.getRequests('/graphql/GetCommentWithReplies')).toHaveLength(1));
  const { cache } = graphqlClient;
  // Read without optimistic data: the refetched likes must have reached the cache itself, not just
  // a temporary layer.
  await vi.waitFor(() =>
    expect(cache.readQuery(list)?.recipeComments?.comments).toMatchObject([
      { reactions_count: 0, viewer_reaction: null },
    ]),
  );
  // The refetched state is what the user wanted, so there is nothing to report.
  expect(toasts.getShown()).toBeUndefined();
});

test('no error is shown if a like fails after its user has signed out', async () => {
  const { cloud, dispatch, sent } = await startCommentApp();
  toasts.hide();
  createComment(cloud, 'nora', { recipe_id: recipeId, message: 'Mild' });
  await graphqlClient.query(list);
  const [comment] = listed();
  // Holds an error response, so that the sign-out falls between the request and its failure.
  const rejectLike = cloud.switches.hold({
    path: '/graphql/AddCommentLike',
    body: { errors: [{ message: 'No' }] },
  });
  if (comment) toggleCommentLike(comment);
  await vi.waitFor(() => expect(sent()).toEqual(['AddCommentLike']));
  dispatch(authActionCreators.signOutUserSuccess());
  rejectLike();
  // A round trip to the simulator gives the rejected response time to arrive. Without it, the
  // expectation could pass before the failure is handled.
  await fetch(`${cloud.url}/help`);
  expect(toasts.getShown()).toBeUndefined();
});

test('a like that is pending at sign-out isn’t sent for the next user, who can like the comment', async () => {
  const { cloud, dispatch, sent, addPerson } = await startCommentApp();
  const { comment_id } = createComment(cloud, 'nora', { recipe_id: recipeId, message: 'Mild' });
  await graphqlClient.query(list);
  const press = () => {
    const [comment] = listed();
    if (comment) toggleCommentLike(comment);
  };
  // Starts the debounce timer, and the user signs out without waiting for it. The pending entry
  // still carries the first user's ID.
  press();
  dispatch(authActionCreators.signOutUserSuccess());
  await graphqlClient.clearStore();
  const ben = addPerson('ben@example.com');
  dispatch(authActionCreators.setUser(ben.createSession()));
  await graphqlClient.query(list);
  expect(listed()).toMatchObject([{ comment_id, viewer_reaction: null }]);
  // The earlier entry belongs to another user, so this press starts a new one. If the old timer
  // ends after it, it finds a different entry under the comment's ID and leaves that in place.
  press();
  await vi.waitFor(() => expect(reactionsOf(cloud).all()).toMatchObject([{ user_id: ben.user.user_id }]));
  // Exactly one request: Ben's own like.
  expect(sent()).toEqual(['AddCommentLike']);
});

test('a comment is back if its deletion is refused, but not if only the response was lost', async () => {
  const { cloud, user } = await startCommentApp();
  const addComment = (message: string) =>
    createComment(cloud, user.user_id, { recipe_id: recipeId, message }).comment_id;
  addComment('Mild');
  const parent_id = addComment('Hot');
  // The reply makes the difference between the two comments: once deleted, Mild leaves the list,
  // while Hot stays and is marked as deleted.
  createComment(cloud, 'emil', { recipe_id: recipeId, parent_id, message: 'Very' });
  await graphqlClient.query(list);
  const shown = () => listed().map(({ message, deleted_at }) => [message, Boolean(deleted_at)]);
  const removeAll = () => Promise.all(listed().map((comment) => deleteOwnComment(comment)));

  cloud.switches.add({ path: '/graphql/DeleteComment', body: { errors: [{ message: 'No' }] }, times: 2 });
  // Not awaited yet, so that the next line sees the list before the service has refused.
  const removal = removeAll();
  expect(shown()).toEqual([['Hot', true]]);
  await removal;
  expect(shown()).toEqual([
    ['Mild', false],
    ['Hot', false],
  ]);
  expect(toasts.getShown()?.text1).toBe("Couldn't delete your comment");
  toasts.hide();

  // The service carries out the deletion but its response never arrives. The comments must stay
  // deleted, and no error may be shown.
  cloud.switches.add({ path: '/graphql/DeleteComment', silence: 'lose', times: 2 });
  await removeAll();
  expect(shown()).toEqual([['Hot', true]]);
  expect(toasts.getShown()).toBeUndefined();
});

test('after signing out, no error is shown for a comment that couldn’t be deleted', async () => {
  const { cloud, user, sent, dispatch } = await startCommentApp();
  createComment(cloud, user.user_id, { recipe_id: recipeId, message: 'Mild' });
  await graphqlClient.query(list);
  const answer = cloud.switches.hold({ path: '/graphql/DeleteComment', times: 1 });
  const removal = Promise.all(listed().map((comment) => deleteOwnComment(comment)));
  // The request has to be on its way before the sign-out, or the test wouldn't cover a response
  // that arrives for a former user.
  await vi.waitFor(() => expect(sent()).toContain('DeleteComment'));
  dispatch(authActionCreators.signOutUserSuccess());
  answer();
  await removal;
  expect(toasts.getShown()).toBeUndefined();
});

test('a long list keeps its pages when the connection is back', async () => {
  const { cloud } = await startCommentApp();
  for (let count = 0; count < 15; count += 1) {
    createComment(cloud, 'nora', { recipe_id: recipeId, message: `No. ${count}` });
  }
  const variables = { recipeId };
  const preview = graphqlClient.watchQuery({ query: GetRecipeOverviewCommentsDocument, variables });
  const reading = preview.subscribe(() => undefined);
  onTestFinished(() => reading.unsubscribe());
  // Only the preview has been queried so far, so these ten comments show that both queries share
  // one cached list.
  await vi.waitFor(() => expect(listed()).toHaveLength(10));
  // Adds the remaining five of the 15 comments to the first ten.
  const nextPage = { variables: { ...queryVariables, after: '10' }, fetchPolicy: 'network-only' } as const;
  await graphqlClient.query({ ...list, ...nextPage });
  expect(listed()).toHaveLength(15);

  const countQueries = () => cloud.getRequests('/graphql/GetRecipeOverviewComments').length;
  refetchComments(false);
  // Wait for earlier queries to finish. Their responses arrive before the response to this one.
  await graphqlClient.query({ ...list, ...nextPage });
  // Still one preview query, the initial one, and all 15 comments are listed.
  expect([countQueries(), listed().length]).toEqual([1, 15]);
  // Refetching the preview replaces the list with its first ten comments. This is the loss that
  // the argument `false` prevents while the full list is open.
  refetchComments(true);
  await vi.waitFor(() => expect(listed()).toHaveLength(10));
});

test('comment types load once the connection is back if the comments were opened offline', async () => {
  const { cloud } = await startCommentApp();
  // Only the first request fails, so the refetch can succeed.
  cloud.switches.add({ path: '/graphql/GetCommentTypes', body: { errors: [{ message: 'No' }] }, times: 1 });
  const types = graphqlClient.watchQuery({ query: GetCommentTypesDocument });
  const results: unknown[] = [];
  // The subscription keeps the query active, so that there is something to refetch by name.
  const reading = types.subscribe(
    ({ data, error }) => void results.push(error ? 'failed' : data?.commentTypes),
  );
  onTestFinished(() => reading.unsubscribe());
  await vi.waitFor(() => expect(results.at(-1)).toBe('failed'));
  // The types must load even with `false`, which leaves out only the preview.
  refetchComments(false);
  await vi.waitFor(() => expect(results.at(-1)).toContainEqual(expect.objectContaining({ name: 'Tip' })));
});

test('other users’ replies appear in the open thread, and disappear when deleted', async () => {
  const { cloud } = await startCommentApp();
  const parent_id = createComment(cloud, 'nora', { recipe_id: recipeId, message: 'Who made it?' }).comment_id;
  await graphqlClient.query(list);
  const thread = { query: GetCommentWithRepliesDocument, variables: { comment_id: parent_id } };
  await graphqlClient.query(thread);
  const replies = () => read(graphqlClient.readQuery(thread)?.comment?.replies_connection?.replies);

  // Reassigned below. `getState` reads the variable on each call, so the same subscription sees
  // the new route.
  let route = { name: 'Replies', params: { parentCommentId: parent_id } };
  const changes = graphqlClient.subscribe({ query: CommentChangedDocument, variables: { recipeId } });
  // Handles a change as the subscribing component does: a deletion is tried first, and other
  // changes are checked for a reply to append.
  const following = changes.subscribe(({ data }) => {
    const comment = data?.commentChanged;
    if (!evictDeletedComment(comment)) {
      checkAppendReplySubscription(comment, { getState: () => ({ routes: [route] }) });
    }
  });
  onTestFinished(() => following.unsubscribe());
  // A reply written before the service knows the subscriber would be missed.
  await vi.waitFor(() => expect(hasSubscribers(cloud, 'commentChanged', recipeId)).toBe(true));

  const answer = (message: string) =>
    createComment(cloud, 'emil', { recipe_id: recipeId, parent_id, message });
  const { comment_id } = answer('I did');
  await vi.waitFor(() => expect(replies()).toEqual(['I did']));
  expect(listed()[0]).toMatchObject({ replies_count: 1 });

  // The deleted comment stays because it has a reply. The new reply isn't added to its thread, because another thread
  // is open.
  route = { name: 'Replies', params: { parentCommentId: 'another' } };
  deleteComment(cloud, find(cloud, parent_id));
  answer('Me too');
  // The parent's count rises to 2 although the reply isn't appended: the count belongs to the
  // comment, not to the open thread.
  await vi.waitFor(() =>
    expect(listed()[0]).toMatchObject({ replies_count: 2, deleted_at: expect.any(String) }),
  );
  expect(replies()).toEqual(['I did']);

  // Deleting the first reply removes it from its thread even though the route shows another one.
  deleteComment(cloud, find(cloud, comment_id));
  await vi.waitFor(() => expect(replies()).toEqual([]));
  // The parent and both replies remain as records in the simulator, so the deletions only mark
  // them.
  expect(commentsOf(cloud).all()).toHaveLength(3);
});
