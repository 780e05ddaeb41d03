/*
 * Puts the help screens into fixed states and hands them to `testGallery` as named views. Each
 * view renders its route above 'Main' through `show`, with a signed-in user in the state. Where a
 * view depends on a response, it dispatches the success action itself. The screens are imported
 * and the document viewer is replaced before the views are registered, so both are in place when a
 * view runs.
 */
import { beforeEach, expect } from 'vitest';
import { page } from 'vitest/browser';
import type { ScreenName } from '@/navigation/screens';
import { pdfDocuments } from '@/platform/documents';
import type { PdfDocuments } from '@/platform/documents/types';
import { helpActionCreators as actions } from '@/state/help/actions';
import { testGallery } from '@/testing/gallery';
import { renderApp } from '@/testing/renderApp';

await Promise.all([
  import('./WriteUs'),
  import('@/help/feedback/Feedback'),
  import('@/help/guide/UserGuide'),
  import('@/help/videos/AboutVideos'),
]);

// Remove the app's own viewer, as on phones: they open documents in a separate viewer.
Object.assign(pdfDocuments, {
  DocumentView: undefined,
  // A URL that contains 'slow' gets a promise that never settles, which keeps the 'guide-loading'
  // view in its loading state.
  fetchDocument: ({ url }) => (url.includes('slow') ? new Promise(() => {}) : Promise.resolve('guide.pdf')),
  openDocument: async () => true,
} satisfies PdfDocuments);

beforeEach(() => page.viewport(390, 844));

const user = { user_id: 'U1', email: 'ann@example.com', first_name: 'Ann', last_name: 'Doe' };

const show = (name: ScreenName, params?: object) =>
  renderApp({ routes: [{ name: 'Main' }, { name, params }], state: { Auth: { user } } });

async function writeUs() {
  const app = await show('WriteUs');
  // The form asks for the appliances only after a delay. Wait for that request, so that the
  // response below follows it as in the app.
  await expect.poll(() => app.actions.some(actions.getSalesforceDevices.match)).toBe(true);
  app.dispatch(actions.getSalesforceDevicesSuccess([{ Name: 'Torvel MiniOven' }]));
  await page.getByRole('combobox').click();
  await page.getByRole('radio').first().click();
  // The text boxes below are found by position, so the dialog with the choices must be gone first.
  await expect.poll(() => page.getByRole('dialog').query()).toBeNull();
  // Fill the third text box and then move the focus to the last one, so that the view shows the
  // form after a field has been left.
  await page.getByRole('textbox').nth(2).fill('55');
  await page.getByRole('textbox').last().click();
}

testGallery({
  name: 'support',
  minTexts: 1,
  views: {
    loading: () => show('WriteUs'),
    form: writeUs,
    async guide() {
      await show('UserGuide', { userGuide: 'https://files.example/guide.pdf' });
      await expect
        .element(page.getByRole('button', { name: 'Guide d’utilisation', exact: true }))
        .toBeVisible();
    },
    'guide-loading': () => show('UserGuide', { userGuide: 'https://files.example/slow.pdf' }),
    async videos() {
      const app = await show('AboutVideos');
      const title = 'Placer la sonde thermométrique au bon endroit';
      const aboutVideos = [{ about_video_id: '1', title, subtitle: 'Torvel Quill' }];
      app.dispatch(actions.getAboutVideosSuccess([{ title: 'Premiers pas', videos: aboutVideos }]));
      await expect.element(page.getByText(title)).toBeInTheDocument();
    },
    feedback: () => show('Feedback', { pageContext: 'presetTempOnly' }),
    async thanks() {
      const app = await show('Feedback');
      await page.getByRole('textbox').fill('Bravo');
      await page.getByRole('button', { name: 'Envoyer' }).click();
      app.dispatch(actions.saveSalesforceCaseSuccess({ success: true }));
      await expect.element(page.getByText('Merci de votre commentaire!')).toBeVisible();
    },
  },
});
