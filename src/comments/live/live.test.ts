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
import { isHeard } from '../../../simulator/graphql/events';
import { openComments, queryVariables, read, recipeId } from '../testing';
import { catchUp } from './catchUp';
import { toggleCommentLike } from './commentLikes';

const list = { query: GetRecipeCommentsDocument, variables: queryVariables };
const listed = () => graphqlClient.readQuery(list, true)?.recipeComments?.comments ?? [];

test('a heart follows every press, and the service hears the last word with the id of the like', async () => {
  const { cloud, sent } = await openComments();
  const add = (message: string) => createComment(cloud, 'nora', { recipe_id: recipeId, message }).comment_id;
  likeComment(cloud, 'emil', add('Mild'));
  add('Hot');
  await graphqlClient.query(list);
  const hearts = () =>
    listed().map(({ reactions_count, viewer_reaction }) => [reactions_count, Boolean(viewer_reaction)]);
  const press = (index: number) => {
    const comment = listed()[index];
    if (comment) toggleCommentLike(comment);
  };

  const answerLikes = cloud.switches.hold({ path: '/graphql/AddCommentLike', times: 2 });
  press(0);
  press(1);
  expect(hearts()).toEqual([
    [2, true],
    [1, true],
  ]);
  await vi.waitFor(() => expect(sent()).toEqual(['AddCommentLike', 'AddCommentLike']));
  // Taken back before the like was answered.
  press(0);
  expect(hearts()[0]).toEqual([1, false]);
  answerLikes();
  await vi.waitFor(() => expect(sent()).toHaveLength(3));
  await vi.waitFor(async () => {
    await graphqlClient.query({ ...list, fetchPolicy: 'network-only' });
    expect(hearts()).toEqual([
      [1, false],
      [1, true],
    ]);
  });

  cloud.switches.add({ path: '/graphql', body: { errors: [{ message: 'No' }] }, times: 1 });
  press(1);
  expect(hearts()[1]).toEqual([0, false]);
  await vi.waitFor(() => expect(hearts()[1]).toEqual([1, true]));
  expect(toasts.getShown()?.text1).toBe("Couldn't change your like");

  const before = sent().length;
  press(0);
  press(0);
  press(1);
  await vi.waitFor(() => expect(sent().slice(before)).toEqual(['RemoveCommentReaction']));
});

test('a like that was taken back on another phone is gone here with the next press', async () => {
  const { cloud, user } = await openComments();
  toasts.hide();
  const { comment_id } = createComment(cloud, 'nora', { recipe_id: recipeId, message: 'Mild' });
  likeComment(cloud, user.user_id, comment_id);
  await graphqlClient.query(list);
  for (const { comment_reaction_id } of reactionsOf(cloud).all())
    reactionsOf(cloud).remove(comment_reaction_id);
  const [comment] = listed();
  expect(comment).toMatchObject({ reactions_count: 1, viewer_reaction: { type: 'LIKE' } });
  if (comment) toggleCommentLike(comment);
  await vi.waitFor(() => expect(cloud.seen('/graphql/GetCommentWithReplies')).toHaveLength(1));
  const { cache } = graphqlClient;
  await vi.waitFor(() =>
    expect(cache.readQuery(list)?.recipeComments?.comments).toMatchObject([
      { reactions_count: 0, viewer_reaction: null },
    ]),
  );
  expect(toasts.getShown()).toBeUndefined();
});

test('a like that fails when its person has left the phone is nobody’s failure', async () => {
  const { cloud, dispatch, sent } = await openComments();
  toasts.hide();
  createComment(cloud, 'nora', { recipe_id: recipeId, message: 'Mild' });
  await graphqlClient.query(list);
  const [comment] = listed();
  const refuse = cloud.switches.hold({
    path: '/graphql/AddCommentLike',
    body: { errors: [{ message: 'No' }] },
  });
  if (comment) toggleCommentLike(comment);
  await vi.waitFor(() => expect(sent()).toEqual(['AddCommentLike']));
  dispatch(authActionCreators.signOutUserSuccess());
  refuse();
  await fetch(`${cloud.url}/help`);
  expect(toasts.getShown()).toBeUndefined();
});

test('a like that waits when its person leaves is not given by the next one, whose own press counts', async () => {
  const { cloud, dispatch, sent, addPerson } = await openComments();
  const { comment_id } = createComment(cloud, 'nora', { recipe_id: recipeId, message: 'Mild' });
  await graphqlClient.query(list);
  const press = () => {
    const [comment] = listed();
    if (comment) toggleCommentLike(comment);
  };
  press();
  dispatch(authActionCreators.signOutUserSuccess());
  await graphqlClient.clearStore();
  const ben = addPerson('ben@example.com');
  dispatch(authActionCreators.setUser(ben.createSession()));
  await graphqlClient.query(list);
  expect(listed()).toMatchObject([{ comment_id, viewer_reaction: null }]);
  press();
  await vi.waitFor(() => expect(reactionsOf(cloud).all()).toMatchObject([{ user_id: ben.user.user_id }]));
  expect(sent()).toEqual(['AddCommentLike']);
});

test('a comment is back when its deletion is refused, and gone when only the answer was lost', async () => {
  const { cloud, user } = await openComments();
  const say = (message: string) =>
    createComment(cloud, user.user_id, { recipe_id: recipeId, message }).comment_id;
  say('Mild');
  const parent_id = say('Hot');
  createComment(cloud, 'emil', { recipe_id: recipeId, parent_id, message: 'Very' });
  await graphqlClient.query(list);
  const shown = () => listed().map(({ message, deleted_at }) => [message, Boolean(deleted_at)]);
  const removeAll = () => Promise.all(listed().map((comment) => deleteOwnComment(comment)));

  cloud.switches.add({ path: '/graphql/DeleteComment', body: { errors: [{ message: 'No' }] }, times: 2 });
  const removal = removeAll();
  expect(shown()).toEqual([['Hot', true]]);
  await removal;
  expect(shown()).toEqual([
    ['Mild', false],
    ['Hot', false],
  ]);
  expect(toasts.getShown()?.text1).toBe("Couldn't delete your comment");
  toasts.hide();

  cloud.switches.add({ path: '/graphql/DeleteComment', silence: 'lose', times: 2 });
  await removeAll();
  expect(shown()).toEqual([['Hot', true]]);
  expect(toasts.getShown()).toBeUndefined();
});

test('the phone’s next person hears nothing of a comment that couldn’t be deleted', async () => {
  const { cloud, user, sent, dispatch } = await openComments();
  createComment(cloud, user.user_id, { recipe_id: recipeId, message: 'Mild' });
  await graphqlClient.query(list);
  const answer = cloud.switches.hold({ path: '/graphql/DeleteComment', times: 1 });
  const removal = Promise.all(listed().map((comment) => deleteOwnComment(comment)));
  await vi.waitFor(() => expect(sent()).toContain('DeleteComment'));
  dispatch(authActionCreators.signOutUserSuccess());
  answer();
  await removal;
  expect(toasts.getShown()).toBeUndefined();
});

test('a long list keeps its pages when the connection is back', async () => {
  const { cloud } = await openComments();
  for (let count = 0; count < 15; count += 1) {
    createComment(cloud, 'nora', { recipe_id: recipeId, message: `No. ${count}` });
  }
  const variables = { recipeId };
  const preview = graphqlClient.watchQuery({ query: GetRecipeOverviewCommentsDocument, variables });
  const reading = preview.subscribe(() => undefined);
  onTestFinished(() => reading.unsubscribe());
  await vi.waitFor(() => expect(listed()).toHaveLength(10));
  const nextPage = { variables: { ...queryVariables, after: '10' }, fetchPolicy: 'network-only' } as const;
  await graphqlClient.query({ ...list, ...nextPage });
  expect(listed()).toHaveLength(15);

  const asked = () => cloud.seen('/graphql/GetRecipeOverviewComments').length;
  catchUp(false);
  // The answer comes after that to whatever was asked before.
  await graphqlClient.query({ ...list, ...nextPage });
  expect([asked(), listed().length]).toEqual([1, 15]);
  catchUp(true);
  await vi.waitFor(() => expect(listed()).toHaveLength(10));
});

test('a person who opened the comments without a connection can choose a kind once it is back', async () => {
  const { cloud } = await openComments();
  cloud.switches.add({ path: '/graphql/GetCommentTypes', body: { errors: [{ message: 'No' }] }, times: 1 });
  const types = graphqlClient.watchQuery({ query: GetCommentTypesDocument });
  const results: unknown[] = [];
  const reading = types.subscribe(
    ({ data, error }) => void results.push(error ? 'failed' : data?.commentTypes),
  );
  onTestFinished(() => reading.unsubscribe());
  await vi.waitFor(() => expect(results.at(-1)).toBe('failed'));
  catchUp(false);
  await vi.waitFor(() => expect(results.at(-1)).toContainEqual(expect.objectContaining({ name: 'Tip' })));
});

test('what others say reaches the thread on the screen, and what they delete leaves it', async () => {
  const { cloud } = await openComments();
  const parent_id = createComment(cloud, 'nora', { recipe_id: recipeId, message: 'Who made it?' }).comment_id;
  await graphqlClient.query(list);
  const thread = { query: GetCommentWithRepliesDocument, variables: { comment_id: parent_id } };
  await graphqlClient.query(thread);
  const replies = () => read(graphqlClient.readQuery(thread)?.comment?.replies_connection?.replies);

  let route = { name: 'Replies', params: { parentCommentId: parent_id } };
  const changes = graphqlClient.subscribe({ query: CommentChangedDocument, variables: { recipeId } });
  const following = changes.subscribe(({ data }) => {
    const comment = data?.commentChanged;
    if (!evictDeletedComment(comment)) {
      checkAppendReplySubscription(comment, { getState: () => ({ routes: [route] }) });
    }
  });
  onTestFinished(() => following.unsubscribe());
  await vi.waitFor(() => expect(isHeard(cloud, 'commentChanged', recipeId)).toBe(true));

  const answer = (message: string) =>
    createComment(cloud, 'emil', { recipe_id: recipeId, parent_id, message });
  const { comment_id } = answer('I did');
  await vi.waitFor(() => expect(replies()).toEqual(['I did']));
  expect(listed()[0]).toMatchObject({ replies_count: 1 });

  // The parent stays while it has a reply, and the thread of another comment isn't touched.
  route = { name: 'Replies', params: { parentCommentId: 'another' } };
  deleteComment(cloud, find(cloud, parent_id));
  answer('Me too');
  await vi.waitFor(() =>
    expect(listed()[0]).toMatchObject({ replies_count: 2, deleted_at: expect.any(String) }),
  );
  expect(replies()).toEqual(['I did']);

  deleteComment(cloud, find(cloud, comment_id));
  await vi.waitFor(() => expect(replies()).toEqual([]));
  expect(commentsOf(cloud).all()).toHaveLength(3);
});
