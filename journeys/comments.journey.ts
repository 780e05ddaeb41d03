import { expect, test } from 'vitest';
import { hasSubscribers } from '../simulator/graphql/events.ts';
import { openHome } from './logIn.ts';
import { openRecipeFromSearch } from './openRecipeFromSearch.ts';
import { cloud, control } from './phone.ts';

interface Comment {
  comment_id: string;
  message: string;
  media: object[];
}

test('a comment with a photo gets a reply while its author watches, and is deleted', async () => {
  await control('DELETE', 'state');
  const page = await openHome();
  const photo = await page.screenshot();
  const button = (name: string) =>
    page.getByRole('button', { name, exact: true }).filter({ visible: true }).last();
  const text = (content: string) => page.getByText(content, { exact: true }).filter({ visible: true }).last();

  await openRecipeFromSearch(page, 'Beef Stew with Red Wine');
  await button('Add a comment').click();
  await text('12 COMMENTS').waitFor();
  await button('Add photos').click();
  const chooser = page.waitForEvent('filechooser');
  await button('Photo library').click();
  await (await chooser).setFiles({ name: 'stew.png', mimeType: 'image/png', buffer: photo });
  await button('Remove photo 1').waitFor();
  await page.getByRole('textbox', { name: 'Add a comment' }).fill('Ours took an hour');
  await button('Send').click();

  await text('13 COMMENTS').waitFor();
  // Wait for the comment's More button, which only appears once the cloud has saved the comment.
  await button('More: sam.cooks').waitFor();
  const getNewest = async () => ((await (await control('GET', 'comments')).json()) as Comment[])[0];
  await expect.poll(getNewest).toMatchObject({ message: 'Ours took an hour', media: [{ type: 'image' }] });
  const parent_id = (await getNewest())?.comment_id;

  await text('Ours took an hour').click();
  await page.getByRole('textbox', { name: 'Reply to sam.cooks' }).waitFor();
  await button('Photo 1').waitFor();
  await expect.poll(() => hasSubscribers(cloud, 'commentChanged', 'beef-stew')).toBe(true);
  const answer = { by: 'emil', parent_id, message: 'Mine, too' };
  const { comment_id } = (await (await control('POST', 'comments', answer)).json()) as Comment;
  await text('Mine, too').waitFor();
  // Delete the reply first: a deleted comment with replies would stay in the list.
  await control('POST', 'comments/change', { by: 'emil', comment_id, change: 'delete' });
  await text('Mine, too').waitFor({ state: 'hidden' });

  await button('More: sam.cooks').click();
  await button('Delete').click();
  await button('DELETE').click();
  await text('12 COMMENTS').waitFor();
  await text('Ours took an hour').waitFor({ state: 'hidden' });
});
