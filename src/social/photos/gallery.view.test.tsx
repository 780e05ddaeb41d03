/*
 * Registers two photo views with the test gallery: the screen that `Snap` opens for a recipe, and
 * a photo composed with details of a cook. The first runs in the whole app with the camera saga,
 * the second in a dialog stage with only a prepared store.
 */
import { beforeEach, expect } from 'vitest';
import { page } from 'vitest/browser';
import { navigate } from '@/navigation/navigationService';
import { DialogStage } from '@/testing/DialogStage';
import { testGallery } from '@/testing/gallery';
import { renderApp } from '@/testing/renderApp';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { cameraSaga } from './cameraSaga';
import { SharePhoto } from './share/SharePhoto';
import { makePhoto, readPhoto } from './testing';

beforeEach(() => page.viewport(360, 640));

async function showSnap() {
  await renderApp({ routes: [{ name: 'Main' }], families: [cameraSaga] });
  navigate('Snap', { name: 'Roast chicken' });
}

const cookInfo = {
  userName: 'Ann',
  sessionName: 'Faux-filet du dimanche',
  doneness: 'Médium saignant',
  targetTemp: '130 °F',
  totalCookTime: '1 h 45 min',
};

async function showComposed() {
  const uri = await makePhoto(1, 480, 640);
  const app = startTestStore({ state: { Camera: { imageSource: { uri } } } });
  renderView(
    <DialogStage store={app.store}>
      <SharePhoto navComponent="backButton" footerButtons={[{ children: 'Share' }]} cookInfo={cookInfo} />
    </DialogStage>,
  );
  // The composed picture is made after rendering and arrives in the slice later, so it has to be
  // polled for.
  const getComposed = () => app.getState().Camera.capturedImageSource?.uri;
  await expect.poll(getComposed).toBeTruthy();
  // Reading the file back proves that it contains a real picture, and not just that a location was
  // stored.
  expect((await readPhoto(getComposed())).size[0]).toBeGreaterThan(300);
}

testGallery({ name: 'photos', minTexts: 3, views: { snap: showSnap, composed: showComposed } });
