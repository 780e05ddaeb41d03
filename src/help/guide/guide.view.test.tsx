/*
 * Runs the user guide screen with spies in place of the download, the phone's viewer, the share
 * sheet and the browser link. Each test decides how the download ends, opens the screen through
 * `open`, and watches which spy is called or what text appears. The spies are shared, so their
 * calls are cleared before each test, and a test that sets its own `DocumentView` must remove it
 * again.
 */
import { Linking, Text } from 'react-native';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { pdfDocuments } from '@/platform/documents';
import { shareSheet } from '@/platform/share';
import { holdTimers } from '@/testing/holdTimers';
import { renderApp } from '@/testing/renderApp';

await import('./UserGuide');

// Remove the app's own viewer, as in browsers on phones: they open documents in a separate viewer.
pdfDocuments.DocumentView = undefined;
const fetchDocument = vi.spyOn(pdfDocuments, 'fetchDocument');
const openDocument = vi.spyOn(pdfDocuments, 'openDocument');
const shareFile = vi.spyOn(shareSheet, 'shareFile').mockResolvedValue();
const openURL = vi.spyOn(Linking, 'openURL').mockResolvedValue(undefined);

const OVEN = 'https://files.example/oven/guide.pdf';
const models = {
  'TP21-6-WIFI': { model_number: 'TP21-6-WIFI', user_guide: 'https://files.example/cooker.pdf' },
};

beforeEach(async () => {
  vi.clearAllMocks();
  await page.viewport(390, 844);
});

const open = (params: object) =>
  renderApp({ routes: [{ name: 'Main' }, { name: 'UserGuide', params }], state: { Device: { models } } });

test('a guide opens in the phone’s viewer or browser, and can be shared after loading', async () => {
  const loading = Promise.withResolvers<string>();
  fetchDocument.mockReturnValue(loading.promise);
  // The automatic opening succeeds, so no link opens. The press on the button then fails to open
  // the file, which makes the screen fall back to the web address.
  openDocument.mockResolvedValueOnce(true).mockResolvedValueOnce(false);
  await open({ userGuide: OVEN });
  const share = page.getByRole('button', { name: 'Download User Guide' });
  // Pressed while the guide is still loading: without `guide.data`, there is no file to share.
  await share.click();
  expect(shareFile).not.toHaveBeenCalled();

  loading.resolve('file:///guide.pdf');
  await expect.poll(() => openDocument.mock.calls.length).toBe(1);
  expect(openURL).not.toHaveBeenCalled();
  // The name must match exactly, because "Download User Guide" contains it too.
  await page.getByRole('button', { name: 'User Guide', exact: true }).click();
  await expect.poll(() => openURL.mock.calls).toEqual([[OVEN]]);
  await share.click();
  expect(shareFile).toHaveBeenCalledWith(
    expect.objectContaining({ url: 'file:///guide.pdf', subject: 'Torvel User Guide' }),
  );
});

test('a guide that can’t be read in the app opens in the phone’s viewer', async () => {
  // Stands in for the app's own viewer: shows the file's location, and a press reports the file as
  // unreadable. That replaces this viewer with `OwnViewer`, which opens the document once.
  pdfDocuments.DocumentView = ({ file, onUnreadable }) => <Text onPress={onUnreadable}>{file}</Text>;
  onTestFinished(() => {
    pdfDocuments.DocumentView = undefined;
  });
  fetchDocument.mockResolvedValue('file:///guide.pdf');
  openDocument.mockResolvedValue(true);
  await open({ userGuide: OVEN });
  await expect.element(page.getByText('file:///guide.pdf')).toBeVisible();
  expect(openDocument).not.toHaveBeenCalled();
  await page.getByText('file:///guide.pdf').click();
  await expect.poll(() => openDocument.mock.calls.length).toBe(1);
});

test('loading a guide ends after a time limit', async () => {
  // This download never settles, so only the time limit can end the loading.
  fetchDocument.mockReturnValue(new Promise(() => {}));
  // The number must equal `PATIENCE_MS` of the screen.
  const endPatience = holdTimers(120_000);
  await open({ userGuide: OVEN });
  // The effect that starts the download also sets the time limit, so wait for it before ending the
  // time.
  await expect.poll(() => fetchDocument.mock.calls.length).toBe(1);
  endPatience();
  await expect.element(page.getByText(/^Something went wrong/)).toBeVisible();
});

test('without a web address, the cooker’s guide is loaded; a failed download shows an error', async () => {
  fetchDocument.mockRejectedValue(new Error('No connection'));
  await open({});
  await expect.element(page.getByText(/^Something went wrong/)).toBeVisible();
  expect(fetchDocument.mock.calls[0]?.[0].url).toBe(models['TP21-6-WIFI'].user_guide);
});
