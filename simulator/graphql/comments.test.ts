import { expect, onTestFinished, test } from 'vitest';
import { parseNavigation } from '@/links/useAppLink';
import { startSimulator } from '../server.ts';
import { noticesOf } from '../services/userActivity.ts';
import { createComment } from './comments.ts';
import { subscribe } from './events.ts';
import { signIn } from './testCaller.ts';

async function open() {
  const simulator = await startSimulator({ port: 0, database: ':memory:' });
  onTestFinished(() => simulator.stop());
  const ann = signIn(simulator, 'ann@example.com');
  const bob = signIn(simulator, 'bob@example.com');
  const mutate = (who: typeof ann, field: string) => who.sendQuery(`mutation { ${field} }`);
  const draft = async (parent = '') => {
    const input = `is_draft: true, recipe_id: "beef-stew"${parent && `, parent_id: "${parent}"`}`;
    return (await mutate(ann, `commentCreate(comment: { ${input} }) { comment_id }`)).commentCreate
      .comment_id;
  };
  const publish = (id: string, input: string) =>
    mutate(
      ann,
      `commentUpdate(comment_id: "${id}", recipe_id: "beef-stew", comment: { is_draft: false, ${input} }) {
        is_edited parent_id media { url } parent_comment { replies_count }
      }`,
    );
  const list = async (filter = '') =>
    (
      await ann.sendQuery(
        `{ recipeComments(recipe_id: "beef-stew"${filter}) { total comments { message deleted_at } } }`,
      )
    ).recipeComments;
  return { ...simulator, ann, bob, mutate, draft, publish, list };
}

test('a draft is invisible until it is published, and an edit keeps members that it omits', async () => {
  const { control, ann, bob, mutate, draft, publish, list } = await open();
  const events = subscribe(control, 'commentChanged', 'beef-stew');
  const id = await draft();
  expect(await list()).toMatchObject({ total: 0 });
  expect(await ann.sendQuery(`{ comment(comment_id: "${id}") { message } }`)).toEqual({ comment: null });
  expect(await publish(id, 'media: []')).toBe('A comment needs a message');
  expect(await publish(id, 'message: "Hm", media: [{ type: "image", url: "file:///a.jpg" }]')).toBe(
    'A photo must have a public address',
  );
  const media = [{ url: 'https://m.example/a.jpg' }];
  await publish(id, `message: "Good", media: [{ type: "image", url: "${media[0]?.url}" }]`);
  expect((await events.next()).value).toMatchObject({ commentChanged: { message: 'Good' } });

  const reply = await draft(id);
  await publish(reply, 'message: "Very"');
  expect(await publish(reply, 'message: "Very, very"')).toEqual({
    commentUpdate: { is_edited: true, parent_id: id, media: [], parent_comment: { replies_count: 1 } },
  });
  expect((await publish(id, 'message: "Better"')).commentUpdate).toMatchObject({ is_edited: true, media });
  expect(await list(', has_media: true')).toMatchObject({ total: 1, comments: [{ message: 'Better' }] });

  const remove = (comment: string) =>
    `commentDelete(comment_id: "${comment}", recipe_id: "beef-stew") { deleted_at }`;
  expect(await mutate(bob, remove(id))).toBe("This is somebody else's comment");
  expect(await mutate(ann, `commentDeletePermanently(comment_id: "${id}") { success }`)).toBe(
    'This comment is published',
  );
  await mutate(ann, remove(id));
  expect(await list()).toMatchObject({ total: 1, comments: [{ deleted_at: expect.any(String) }] });
  await mutate(ann, remove(reply));
  expect(await list()).toMatchObject({ total: 0 });
});

test('a like counts once and can be removed by its id, and a comment can be reported once', async () => {
  const { bob, mutate, draft, publish } = await open();
  const id = await draft();
  await publish(id, 'message: "Good"');
  const likes = 'reactions_count viewer_reaction { comment_reaction_id }';
  const like = `commentReactionAdd(reaction: { comment_id: "${id}", type: LIKE }, recipe_id: "beef-stew") { ${likes} }`;
  await mutate(bob, like);
  const { reactions_count, viewer_reaction } = (await mutate(bob, like)).commentReactionAdd;
  expect(reactions_count).toBe(1);
  const unlike = (reaction: string) =>
    `commentReactionRemove(comment_reaction_id: "${reaction}", recipe_id: "beef-stew", comment_id: "${id}") { ${likes} }`;
  expect(await mutate(bob, unlike('temp-id'))).toBe('There is no such reaction');
  expect(await mutate(bob, unlike(viewer_reaction.comment_reaction_id))).toEqual({
    commentReactionRemove: { reactions_count: 0, viewer_reaction: null },
  });

  const report = `commentReportCreate(report: { comment_id: "${id}", report_type_id: "spam" }) { comment_id }`;
  expect(await mutate(bob, report)).toEqual({ commentReportCreate: { comment_id: id } });
  expect(await mutate(bob, report)).toBe(
    'Unique constraint failed on the constraint: `comment_id_user_id_UNIQUE`',
  );
});

test('a reply creates one notice for the comment’s author, unless they replied to themselves', async () => {
  const { control, draft, publish } = await open();
  const id = await draft();
  await publish(id, 'message: "How much salt?"');
  const answer = { recipe_id: 'beef-stew', parent_id: id, message: 'A spoonful' };
  const { comment_id: commentId } = createComment(control, 'nora', answer);
  await publish(await draft(id), 'message: "Thank you"');
  const notices = noticesOf(control).all();
  expect(notices).toMatchObject([
    { title: 'nora.bakes answered your comment', body: 'A spoonful', is_new: true },
  ]);
  expect(parseNavigation(String(notices[0]?.notification_data?.navigation))).toEqual({
    routeName: 'Replies',
    params: { parentCommentId: id, commentId },
  });
});

test('the control page can comment, reply and like in the name of others', async () => {
  const { url, ann, list } = await open();
  const order = async (path: string, body: object) => {
    const headers = { 'Content-Type': 'application/json' };
    const response = await fetch(`${url}/control/comments${path}`, {
      ...{ method: 'POST', headers, body: JSON.stringify(body) },
    });
    return response.json();
  };
  const { comment_id } = await order('', { recipe_id: 'beef-stew', message: 'Good', hasPhoto: true });
  await order('', { by: 'emil', parent_id: comment_id, message: 'I agree' });
  await order('/change', { by: 'emil', comment_id, change: 'like' });
  const fields =
    'reactions_count media { url } replies_connection { replies { message user_profile { username } } }';
  expect((await ann.sendQuery(`{ comment(comment_id: "${comment_id}") { ${fields} } }`)).comment).toEqual({
    reactions_count: 1,
    media: [{ url: `${url}/media/beef-stew.jpg` }],
    replies_connection: { replies: [{ message: 'I agree', user_profile: { username: 'emil_grills' } }] },
  });
  expect(await order('', { recipe_id: 'beef-stew', message: ' ' })).toMatchObject({
    message: 'A comment needs a message',
  });
  expect(await list()).toMatchObject({ total: 1 });
});
