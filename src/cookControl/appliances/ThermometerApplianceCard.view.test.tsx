import { Text } from 'react-native';
import { beforeEach, expect, onTestFinished, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { OtaStatus } from '@/base/catalogue/statusCodes';
import {
  ProbeDisplayCardContainer,
  type ProbeDisplayCardContainerProps,
} from '@/cookControl/probeCard/ProbeDisplayCardContainer';
import { getCurrentRoute } from '@/navigation/navigationService';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { recordAnalytics } from '@/testing/recordedAnalytics';
import { renderView } from '@/testing/renderView';
import { settle } from '@/testing/waitUntil';
import { HUB, HubScreen, startHub } from './testing';

const drawn: string[] = [];
/** Stands in for the cards of the probes, and is drawn whenever the hub's card asks for it. */
Object.assign(ProbeDisplayCardContainer, {
  type({ probe, variant }: ProbeDisplayCardContainerProps) {
    drawn.push(probe.address ?? '');
    return <Text>{`${probe.address} ${variant}`}</Text>;
  },
  compare: () => false,
});
beforeEach(() => void drawn.splice(0));

/** All is drawn that follows. */
const drawnOut = () => settle(() => drawn.length);

function open(kitchen: Parameters<typeof startHub>[0]) {
  const app = startHub(kitchen);
  renderView(<HubScreen app={app} />);
  return app;
}
const getRect = (selector: string) =>
  (document.querySelector(selector) ?? document.body).getBoundingClientRect();
const header = page.getByRole('button', { name: /^Grill/ });

test('what changes of a probe draws its card alone', async () => {
  const app = open({ probes: [{}, {}, {}], cooks: { 1: {} } });
  await expect.element(page.getByText('probe3 compact')).toBeVisible();
  await drawnOut();
  drawn.splice(0);
  app.dispatch(actions.updateProbe({ probeAddress: 'probe2', probe: { name: 'Left' } }));
  await expect.poll(() => drawn).toEqual(['probe2']);
  await drawnOut();
  expect(drawn).toEqual(['probe2']);

  app.dispatch(actions.updateProbe({ probeAddress: 'probe3', probe: { is_overheat: true } }));
  await expect.element(page.getByText('probe3 full')).toBeVisible();
});

test('the header opens and closes the card, and the buttons on it do not', async () => {
  open({ probes: [{}, {}], cooks: { 1: {} } });
  await expect.element(header).toHaveAccessibleName('Grill, Connected, 1 Active');
  await page.getByRole('button', { name: 'Wi-Fi, Connected' }).click();
  await page.getByRole('button', { name: 'Got it' }).click();
  await expect.element(page.getByText('You are Connected')).not.toBeInTheDocument();
  await expect.element(header).toHaveAttribute('aria-expanded', 'true');

  await header.click();
  await expect.element(page.getByText('probe1 full')).not.toBeInTheDocument();
  await expect.element(page.getByText('1 Active')).toBeVisible();
  // Closed, its icons are part of the header.
  await expect.element(page.getByRole('button', { name: 'Wi-Fi, Connected' })).not.toBeInTheDocument();
  await header.click();
  await expect.element(page.getByText('probe1 full')).toBeVisible();
  await header.click();
  await expect.element(page.getByText('probe1 full')).not.toBeInTheDocument();
  const { x, y, width, height } = getRect('[aria-label="Wi-Fi, Connected"]');
  await userEvent.click(document.elementFromPoint(x + width / 2, y + height / 2) ?? document.body);
  await expect.element(page.getByText('probe1 full')).toBeVisible();
});

test.each([
  ['a probe that measures without a cook', { dock_number: 0, is_active: 1 }, {}, 1],
  ['a probe in a cook', { dock_number: 0, is_active: 1 }, { 1: {} }, 0],
  ['a probe in the hub', { is_active: 1 }, {}, 0],
])('%s: counted readings that somebody has seen', async (_what, probe, cooks, views) => {
  const { getState } = open({ probes: [probe], cooks, hasHints: true });
  await expect.element(page.getByText(/^probe1/)).toBeVisible();
  await drawnOut();
  await expect.poll(() => getState().Tooltip.counters.cookControlEnabledProbeViewed).toBe(views);
});

test.each([
  ['Manual', 'ThermometerManual'],
  ['Presets', 'Presets'],
])('"%s" leads to the set-up of a cook with the hub', async (name, screen) => {
  open({ probes: [{}, {}], cooks: { 1: {} } });
  await page.getByRole('button', { name }).click();
  expect(getCurrentRoute()).toMatchObject({
    name: 'SetupCookModal',
    params: { screen, params: { deviceId: HUB, analytics: { model_number: 'TV12-4D-HUB' } } },
  });
});

test('a hub is asked for its update when its card comes, and once more when it has had it', async () => {
  const app = open({ probes: [{}] });
  const asked = () => app.actions.filter(actions.checkForUpdate.match).length;
  await expect.poll(asked).toBe(1);
  const counts: number[] = [];
  for (const has_new_update of [false, true, true, false, false]) {
    app.dispatch(actions.updateDevice({ deviceId: HUB, device: { system: { has_new_update } } }));
    await drawnOut();
    counts.push(asked());
  }
  expect(counts).toEqual([1, 1, 1, 2, 2]);
});

test.each([
  ['no probes', [], {}, 'Add Probes'],
  ['a probe', [{}], {}, 'Set Up Cook'],
  ['a probe, out of reach', [{}], { is_bt_connected: false, is_wifi_connected: false }, 'Plan A Cook'],
  ['no free probe', [{}], {}, undefined],
  ['probes that it has not told of yet', [], { registered_list: undefined }, undefined],
])('a hub with %s', async (_, probes, hub, text) => {
  open({ probes, hub, cooks: text ? {} : { 1: {} } });
  await expect.element(header).toBeVisible();
  const offers = page.getByText(/Add Probes|Set Up Cook|Plan A Cook/);
  if (text) await expect.element(offers).toHaveTextContent(text);
  else {
    await drawnOut();
    await expect.element(offers).not.toBeInTheDocument();
  }
});

test('the settings open without closing the card, and a badge tells of an update until it is under way', async () => {
  const analytics = recordAnalytics();
  const app = open({ probes: [{}], hub: { system: { has_new_update: true } } });
  await page.getByRole('button', { name: 'Appliance Settings, Update Available' }).click();
  await expect.element(page.getByRole('dialog')).toBeVisible();
  expect(analytics.getEvents('general.click').at(-1)).toMatchObject({
    screen_name: 'CookControlMain',
    component_name: 'appliance_card_settings',
    extra_attributes: { has_update_available: true },
  });

  const ota_session = { is_new: true, ota_status: OtaStatus.LOADING, started_at: new Date().toISOString() };
  app.dispatch(actions.updateDevice({ deviceId: HUB, device: { ota_session } }));
  await expect
    .poll(() => document.querySelector('[aria-label^="Appliance Settings"]')?.getAttribute('aria-label'))
    .toBe('Appliance Settings');
  // It would forget a cook as it restarts.
  await expect.element(page.getByText('Firmware Updating')).toBeVisible();
  await expect.element(page.getByRole('button', { name: 'Manual' })).not.toBeInTheDocument();
});

test.each([320, 390])('in a window %i wide, nothing of the hub lies under its gear', async (width) => {
  await page.viewport(width, 844);
  onTestFinished(() => page.viewport(390, 844));
  renderView(<HubScreen app={startHub()} name="Thermometerofmyneighboursgrill" />);
  const wifi = page.getByRole('button', { name: 'Wi-Fi, Connected' });
  await expect.element(wifi).toBeVisible();
  const getBox = (element: Element) => element.getBoundingClientRect();
  const gear = page.getByRole('button', { name: 'Appliance Settings' });
  const texts = [wifi, page.getByText('Thermometerofmyneighboursgrill')];
  await expect
    .poll(() => texts.filter((text) => getBox(text.element()).right > getBox(gear.element()).left))
    .toEqual([]);
});
