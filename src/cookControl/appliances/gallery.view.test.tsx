import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { OtaStatus } from '@/base/catalogue/statusCodes';
import { testGallery } from '@/testing/gallery';
import { renderView } from '@/testing/renderView';
import { findBrokenWords } from '@/testing/textSize';
import { AppAtFirstRender, HubScreen } from './testing';

const steak = { name: 'Steak', target_temp: 135 };
const ota_session = { is_new: true, ota_status: OtaStatus.LOADING, started_at: new Date().toISOString() };
const offlineKitchen = { probes: [{}, {}, {}], hub: { is_bt_connected: false, is_wifi_connected: false } };

testGallery({
  name: 'hubCard',
  minTexts: 2,
  views: {
    noProbes: <AppAtFirstRender key={0} />,
    one: <AppAtFirstRender key={1} kitchen={{ probes: [{}] }} />,
    two: <AppAtFirstRender key={2} kitchen={{ probes: [{}, {}], cooks: { 1: steak } }} />,
    four: (
      <AppAtFirstRender
        key={4}
        kitchen={{ probes: [{}, {}, {}, {}], hub: { system: { has_new_update: true } } }}
      >
        {(app) => <HubScreen app={app} isShared={true} />}
      </AppAtFirstRender>
    ),
    away: <AppAtFirstRender key={5} kitchen={offlineKitchen} />,
    updating: <AppAtFirstRender key={7} kitchen={{ probes: [{}, {}], hub: { ota_session } }} />,
  },
});

testGallery({
  name: 'hubCard',
  minTexts: 2,
  views: {
    closed: <AppAtFirstRender key={6} kitchen={{ probes: [{}, {}], cooks: { 1: steak, 2: steak } }} />,
  },
  prepare: () => page.getByRole('button', { name: /^Grill/ }).click(),
});

test.each([320, 360])(
  "on a phone %i points wide, no word on the probes' cards is split between two lines",
  async (width) => {
    await page.viewport(width, 640);
    onTestFinished(() => page.viewport(390, 844));
    renderView(<AppAtFirstRender kitchen={offlineKitchen} />);
    await expect.element(page.getByText('Déconnectée').nth(2)).toBeVisible();
    await expect.poll(findBrokenWords).toEqual([]);
  },
);
