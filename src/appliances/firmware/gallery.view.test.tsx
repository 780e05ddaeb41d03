/*
 * Renders the firmware page in six typical states for the gallery, at the size of a small phone.
 * Each view opens the page, answers the check with an offer and may then change the record.
 */
import { beforeEach, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { DeviceRecord } from '@/state/device/types';
import { testGallery } from '@/testing/gallery';
import { applianceRecords, firmwareOffer, openFirmware } from './testing';

beforeEach(() => page.viewport(360, 640));

const started_at = () => new Date().toISOString();
const running = (progress_percent: number) => ({
  ota_session: { ota_status: 1, is_new: true, started_at: started_at(), progress_percent },
});

/**
 * Returns a function, so the page opens only when the view is called. The 2100 ms outlast the 2 s
 * for which a check stays visible.
 */
const show = (record: DeviceRecord, change?: DeviceRecord) => async () => {
  const app = await openFirmware({ record });
  await app.answer(firmwareOffer);
  await app.pass(2100);
  if (change) await app.change(change);
  // Wait for content that fades in.
  await app.pass(400);
  vi.useRealTimers();
};
/**
 * Needed by ovens only: the page reads their installation from `device_state`, and that of other
 * appliances from the OTA status.
 */
const updating = { device_state: 'DEV_STATE_OTA_IN_PROGRESS' };

testGallery({
  name: 'firmware',
  views: {
    cookerOffer: show(applianceRecords.cooker),
    cookerOffline: show({ ...applianceRecords.cooker, is_wifi_connected: 0 }),
    hubUpdating: show(applianceRecords.hub, running(42)),
    ovenOffer: show(applianceRecords.oven),
    ovenUpdating: show(applianceRecords.oven, { ...running(42), ...updating }),
    ovenRebooting: show(applianceRecords.oven, { ...running(99), ...updating, is_rebooting: true }),
  },
});
