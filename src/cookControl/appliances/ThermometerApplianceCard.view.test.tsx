/*
 * Renders a hub's card in a browser and checks what it shows, which actions it dispatches and
 * where its buttons lead. The probes' cards are replaced by a mock that prints the address and
 * variant, so the tests see the arrangement of the cards but not their contents. Most tests start
 * the app through one helper and drive later changes by dispatching to the app it returns. The
 * record of rendered probes is shared between tests and emptied before each.
 */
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
import { awaitStableValue } from '@/testing/waitUntil';
import { HUB, HubScreen, startAppWithHub } from './testing';

/**
 * Holds one address per render, so a probe that renders twice is listed twice. The array is
 * emptied in place, because the mock keeps pushing to this same one.
 */
const renderedProbes: string[] = [];
/** Mocks the probes' cards, and records which of them are rendered. */
Object.assign(ProbeDisplayCardContainer, {
  // React.memo returns an object with the fields "type" and "compare". Overwriting them on that
  // object also reaches the modules that have already imported the component.
  type({ probe, variant }: ProbeDisplayCardContainerProps) {
    renderedProbes.push(probe.address ?? '');
    return <Text>{`${probe.address} ${variant}`}</Text>;
  },
  // Never treats props as equal, so a card renders each time its parent does. Otherwise memo would
  // hide needless renders of the hub's card from the record.
  compare: () => false,
});
beforeEach(() => void renderedProbes.splice(0));

/** Waits until no more cards are rendered. */
const waitForRenders = () => awaitStableValue(() => renderedProbes.length);

function open(kitchen: Parameters<typeof startAppWithHub>[0]) {
  const app = startAppWithHub(kitchen);
  renderView(<HubScreen app={app} />);
  return app;
}
/**
 * Falls back to the body, so callers get a rectangle even if nothing matches.
 */
const getRect = (selector: string) =>
  (document.querySelector(selector) ?? document.body).getBoundingClientRect();
/**
 * The locator is evaluated anew at each use, so all tests can share it. It matches only the start
 * of the name, because the connection and the number of cooks follow.
 */
const header = page.getByRole('button', { name: /^Grill/ });

test('a change to a probe re-renders only its own card', async () => {
  // The cook gives probe1 a full card, which leaves probe2 and probe3 to share a row as compact
  // ones.
  const app = open({ probes: [{}, {}, {}], cooks: { 1: {} } });
  await expect.element(page.getByText('probe3 compact')).toBeVisible();
  await waitForRenders();
  // Drops the renders from the start of the app, so that the record covers only the update below.
  renderedProbes.splice(0);
  app.dispatch(actions.updateProbe({ probeAddress: 'probe2', probe: { name: 'Left' } }));
  await expect.poll(() => renderedProbes).toEqual(['probe2']);
  // The poll passes at the first match. Waiting again catches a card that renders later, or probe2
  // rendering twice.
  await waitForRenders();
  expect(renderedProbes).toEqual(['probe2']);

  // This change does concern the hub's card: an overheated probe gets a row of its own, so the
  // variant in the summary's places changes.
  app.dispatch(actions.updateProbe({ probeAddress: 'probe3', probe: { is_overheat: true } }));
  await expect.element(page.getByText('probe3 full')).toBeVisible();
});

test('a press on the header expands or collapses the card, a press on the header’s buttons doesn’t', async () => {
  open({ probes: [{}, {}], cooks: { 1: {} } });
  await expect.element(header).toHaveAccessibleName('Grill, Connected, 1 Active');
  await page.getByRole('button', { name: 'Wi-Fi, Connected' }).click();
  await page.getByRole('button', { name: 'Got it' }).click();
  await expect.element(page.getByText('You are Connected')).not.toBeInTheDocument();
  // Still expanded, so the presses on the icon and in its dialog didn't toggle the header.
  await expect.element(header).toHaveAttribute('aria-expanded', 'true');

  await header.click();
  await expect.element(page.getByText('probe1 full')).not.toBeInTheDocument();
  await expect.element(page.getByText('1 Active')).toBeVisible();
  // In a collapsed card the connection icons aren't buttons: a press on one expands the card.
  await expect.element(page.getByRole('button', { name: 'Wi-Fi, Connected' })).not.toBeInTheDocument();
  await header.click();
  await expect.element(page.getByText('probe1 full')).toBeVisible();
  await header.click();
  await expect.element(page.getByText('probe1 full')).not.toBeInTheDocument();
  // Without a button role the icon is found by its label. The click goes to the topmost element at
  // its centre, as a finger's press would: with x = 100 and width = 20, that is at 110.
  const { x, y, width, height } = getRect('[aria-label="Wi-Fi, Connected"]');
  await userEvent.click(document.elementFromPoint(x + width / 2, y + height / 2) ?? document.body);
  await expect.element(page.getByText('probe1 full')).toBeVisible();
});

// A view counts if the probe is active, has dock number 0 and has no cook. The second case breaks
// only the last condition, and the third doesn't set the dock number to 0.
test.each([
  ['an active probe without a cook', { dock_number: 0, is_active: 1 }, {}, 1],
  ['an active probe with a cook', { dock_number: 0, is_active: 1 }, { 1: {} }, 0],
  ['a probe in its dock', { is_active: 1 }, {}, 0],
])(
  'the app counts views of a live temperature only for probes without a cook: %s',
  async (_case, probe, cooks, views) => {
    const { getState } = open({ probes: [probe], cooks, hasHints: true });
    await expect.element(page.getByText(/^probe1/)).toBeVisible();
    // Two cases expect 0, which the poll would accept before the app has had time to count
    // anything.
    await waitForRenders();
    await expect.poll(() => getState().Tooltip.counters.cookControlEnabledProbeViewed).toBe(views);
  },
);

test.each([
  ['Manual', 'ThermometerManual'],
  ['Presets', 'Presets'],
])('"%s" opens the set-up of a cook with the hub', async (name, screen) => {
  // Probe1 is in a cook and probe2 is free. That makes two rows but one active cook, so the card
  // still offers another cook.
  open({ probes: [{}, {}], cooks: { 1: {} } });
  await page.getByRole('button', { name }).click();
  expect(getCurrentRoute()).toMatchObject({
    name: 'SetupCookModal',
    params: { screen, params: { deviceId: HUB, analytics: { model_number: 'TV12-4D-HUB' } } },
  });
});

test("the app checks for an update when the hub's card appears, and again after the update", async () => {
  const app = open({ probes: [{}] });
  const countChecks = () => app.actions.filter(actions.checkForUpdate.match).length;
  await expect.poll(countChecks).toBe(1);
  const counts: number[] = [];
  // Only the step from true to false, at the fourth value, adds a check. Repeated values and the
  // appearance of an update add none.
  for (const has_new_update of [false, true, true, false, false]) {
    app.dispatch(actions.updateDevice({ deviceId: HUB, device: { system: { has_new_update } } }));
    await waitForRenders();
    counts.push(countChecks());
  }
  expect(counts).toEqual([1, 1, 1, 2, 2]);
});

test.each([
  ['no probes', [], {}, 'Add Probes'],
  ['a probe', [{}], {}, 'Set Up Cook'],
  [
    'a probe while the hub is offline',
    [{}],
    { is_bt_connected: false, is_wifi_connected: false },
    'Plan A Cook',
  ],
  ['no free probe', [{}], {}, undefined],
  ['probes that aren’t known yet', [], { registered_list: undefined }, undefined],
])('the card of a hub with %s shows the right button below the probes', async (_, probes, hub, text) => {
  // Cases that expect no button get a cook for the first probe. With one probe that makes one row
  // and one active cook, and equal numbers mean no footer. In the last case the list of probes is
  // undefined, which rules out "Add Probes".
  open({ probes, hub, cooks: text ? {} : { 1: {} } });
  await expect.element(header).toBeVisible();
  const offers = page.getByText(/Add Probes|Set Up Cook|Plan A Cook/);
  if (text) await expect.element(offers).toHaveTextContent(text);
  else {
    // A card that isn't finished has no button either, so let it settle before checking for
    // absence.
    await waitForRenders();
    await expect.element(offers).not.toBeInTheDocument();
  }
});

test("the settings button doesn't collapse the card, and has a badge until an available update starts", async () => {
  const analytics = recordAnalytics();
  const app = open({ probes: [{}], hub: { system: { has_new_update: true } } });
  await page.getByRole('button', { name: 'Appliance Settings, Update Available' }).click();
  await expect.element(page.getByRole('dialog')).toBeVisible();
  expect(analytics.getEvents('general.click').at(-1)).toMatchObject({
    screen_name: 'CookControlMain',
    component_name: 'appliance_card_settings',
    extra_attributes: { has_update_available: true },
  });

  // This update doesn't touch has_new_update: the session alone has to remove the badge.
  const ota_session = { is_new: true, ota_status: OtaStatus.LOADING, started_at: new Date().toISOString() };
  app.dispatch(actions.updateDevice({ deviceId: HUB, device: { ota_session } }));
  // Selecting by the start of the label finds the button with or without the badge. The exact
  // comparison then shows that the suffix is gone.
  await expect
    .poll(() => document.querySelector('[aria-label^="Appliance Settings"]')?.getAttribute('aria-label'))
    .toBe('Appliance Settings');
  // The card offers no cook during the update: the hub would lose the cook when it restarts afterwards.
  await expect.element(page.getByText('Firmware Updating')).toBeVisible();
  await expect.element(page.getByRole('button', { name: 'Manual' })).not.toBeInTheDocument();
});

test.each([320, 390])(
  "in a window %i points wide the hub's name and icons don't overlap the settings button",
  async (width) => {
    await page.viewport(width, 844);
    // The tests share one page, so the usual size has to be restored even if this test fails.
    onTestFinished(() => page.viewport(390, 844));
    renderView(<HubScreen app={startAppWithHub()} name="Thermometerofmyneighboursgrill" />);
    const wifi = page.getByRole('button', { name: 'Wi-Fi, Connected' });
    await expect.element(wifi).toBeVisible();
    const getBox = (element: Element) => element.getBoundingClientRect();
    const gear = page.getByRole('button', { name: 'Appliance Settings' });
    const texts = [wifi, page.getByText('Thermometerofmyneighboursgrill')];
    // Keeps the elements that reach past the gear's left edge. With the gear at 280, a name that
    // ends at 290 is listed and fails the test, while one that ends at 280 passes.
    await expect
      .poll(() => texts.filter((text) => getBox(text.element()).right > getBox(gear.element()).left))
      .toEqual([]);
  },
);
