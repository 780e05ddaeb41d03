/*
 * Supplies the gallery with the hub's card in typical states: without probes, with several,
 * offline, updating and collapsed. A separate test checks narrow phones for words that are split
 * between lines. The sample cook, update session and offline kitchen are shared constants, so that
 * views differ only in what they are meant to show.
 */
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { OtaStatus } from '@/base/catalogue/statusCodes';
import { testGallery } from '@/testing/gallery';
import { renderView } from '@/testing/renderView';
import { findBrokenWords } from '@/testing/textSize';
import { AppWithHub, HubScreen } from './testing';

const steak = { name: 'Steak', target_temp: 135 };
const ota_session = { is_new: true, ota_status: OtaStatus.LOADING, started_at: new Date().toISOString() };
const offlineKitchen = { probes: [{}, {}, {}], hub: { is_bt_connected: false, is_wifi_connected: false } };

testGallery({
  name: 'hubCard',
  minTexts: 2,
  views: {
    noProbes: <AppWithHub key={0} />,
    one: <AppWithHub key={1} kitchen={{ probes: [{}] }} />,
    two: <AppWithHub key={2} kitchen={{ probes: [{}, {}], cooks: { 1: steak } }} />,
    four: (
      <AppWithHub key={4} kitchen={{ probes: [{}, {}, {}, {}], hub: { system: { has_new_update: true } } }}>
        {(app) => <HubScreen app={app} isShared={true} />}
      </AppWithHub>
    ),
    away: <AppWithHub key={5} kitchen={offlineKitchen} />,
    updating: <AppWithHub key={7} kitchen={{ probes: [{}, {}], hub: { ota_session } }} />,
  },
});

// The collapsed card has its own call, because the preparation below presses the header and the
// views above should stay expanded.
testGallery({
  name: 'hubCard',
  minTexts: 2,
  views: {
    closed: <AppWithHub key={6} kitchen={{ probes: [{}, {}], cooks: { 1: steak, 2: steak } }} />,
  },
  prepare: () => page.getByRole('button', { name: /^Grill/ }).click(),
});

test.each([320, 360])(
  "on a phone %i points wide, no word on the probes' cards is split between two lines",
  async (width) => {
    await page.viewport(width, 640);
    onTestFinished(() => page.viewport(390, 844));
    renderView(<AppWithHub kitchen={offlineKitchen} />);
    // Counting starts at 0, so this waits for a third label. The kitchen has three offline probes,
    // and measuring earlier could miss some of their texts.
    await expect.element(page.getByText('Déconnectée').nth(2)).toBeVisible();
    await expect.poll(findBrokenWords).toEqual([]);
  },
);
