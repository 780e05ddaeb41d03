/*
 * Runs the support form and the feedback page in a browser, with dispatched actions in place of
 * the server's responses. `openForm` brings the support form to the point where its fields are
 * usable, and the tests then act as a user and check what is visible or which actions were
 * recorded. The slow-list test and the feedback test call `renderApp` themselves, because they
 * need a different start. Most elements are found by their English labels, so a changed text can
 * break a test.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Errors } from '@/base/errors';
import { helpActionCreators as actions } from '@/state/help/actions';
import type { SupportDevice } from '@/state/help/types';
import { renderApp } from '@/testing/renderApp';

// Load these screens first, so that loading doesn't count towards the tests' time limits.
await Promise.all([import('./WriteUs'), import('@/help/feedback/Feedback')]);

const failure = Errors.ServerError.promiseError;
const user = { user_id: 'U1', email: 'ann@example.com', first_name: 'Ann', last_name: 'Doe' };
/**
 * The failure of an earlier message, which is still in the state when a screen opens. A new form
 * must not show it as its own.
 */
const old = { loading: false, data: null, error: failure };

const field = (name: string) => page.getByRole('textbox', { name, exact: true });
const choice = (name: string) => page.getByRole('combobox', { name });
const button = (name: string) => page.getByRole('button', { name, exact: true });
const see = (text: string | RegExp) => expect.element(page.getByText(text)).toBeVisible();
const notSee = (text: string) => expect.element(page.getByText(text)).not.toBeInTheDocument();

beforeEach(() => page.viewport(390, 844));

/**
 * Opens the form and answers its request for appliances: with the given list, or with a failure if
 * `devices` is undefined. The returned `getCases` filters the recorded actions at each call, so it
 * also finds cases that are sent later.
 */
async function openForm(devices: SupportDevice[] | undefined, routes = ['Main', 'WriteUs'] as const) {
  const app = await renderApp({
    routes: routes.map((name) => ({ name })),
    state: { Auth: { user }, Help: { salesforceCaseState: old } },
  });
  // The request goes out after a delay, so the answer has to wait for it.
  await expect.poll(() => app.actions.some(actions.getSalesforceDevices.match)).toBe(true);
  app.dispatch(
    devices ? actions.getSalesforceDevicesSuccess(devices) : actions.getSalesforceDevicesFailed(failure),
  );
  // This heading is absent while the loader is shown. Once it is visible, the fields can be used.
  await see('CONTACT INFO');
  const getCases = () => app.actions.filter(actions.saveSalesforceCase.match).map(({ payload }) => payload);
  return { ...app, getCases };
}

test('for a hardware problem the appliance is required, and fields show errors after the user leaves them', async () => {
  const app = await openForm([{ Name: 'Oven', Contact__r: { Name: 'Dr. Ann Doe' } }]);
  await expect.element(field('Name')).toHaveValue('Dr. Ann Doe');
  await notSee('Failed to submit. Please try again.');
  await expect.element(button('Submit')).toBeDisabled();

  await field('Phone Number (Optional)').fill('55501');
  // The number is incomplete, but the field still has the focus, so there is no error yet. Filling
  // the next field takes the focus away and brings up the error.
  await notSee('Invalid phone number.');
  // Blanks are trimmed before the check, so two spaces count as an empty description.
  await field('Description').fill('  ');
  await see('Invalid phone number.');
  await field('Phone Number (Optional)').fill('5550100199');
  await see('Description Required');
  await field('Description').fill('It beeps');
  // The ten digits 5550100199 were formatted when the field lost the focus.
  await expect.element(field('Phone Number (Optional)')).toHaveValue('(555) 010-0199');

  await choice('Case Reason: Other').click();
  await page.getByRole('radio', { name: 'Hardware Issues' }).click();
  // The description and the phone number are valid by now. What still blocks the button is the
  // appliance, which this reason requires if the user has any.
  await expect.element(button('Submit')).toBeDisabled();
  await choice('Choose an appliance').click();
  await expect.element(page.getByRole('radio', { name: 'Oven' })).toBeVisible();
  // Closing the choices without selecting one counts as leaving the field, so the error appears.
  await userEvent.keyboard('{Escape}');
  await see('Appliance Required');
  await choice('Choose an appliance').click();
  await page.getByRole('radio', { name: 'Oven' }).click();
  await notSee('Appliance Required');
  await button('Submit').click();
  expect(app.getCases()).toEqual([
    { reason: 'HardwareIssues', description: 'It beeps', phone: '(555) 010-0199', device_name: 'Oven' },
  ]);
});

test('the form works without an appliance, can be sent again after a failure, and thanks the user', async () => {
  // A failed request gives the form an empty list. 'Connectivity' then doesn't require an
  // appliance, and the form can be sent without one.
  const app = await openForm(undefined);
  // There is no appliance with a contact name here, so the name is made of the user's first and
  // last name.
  await expect.element(field('Name')).toHaveValue('Ann Doe');
  await choice('Case Reason: Other').click();
  await page.getByRole('radio', { name: 'Connectivity' }).click();
  await expect.element(page.getByPlaceholder('No appliance found')).toBeVisible();
  await field('Description').fill('It beeps');
  await button('Submit').click();
  // The button stays disabled while the case is being sent, which prevents a second case from a
  // double press.
  await expect.element(button('Submit')).toBeDisabled();
  app.dispatch(actions.saveSalesforceCaseFailed(failure));
  await see('Failed to submit. Please try again.');
  await button('Submit').click();
  app.dispatch(actions.saveSalesforceCaseSuccess({ success: true }));
  await see('THANKS FOR REACHING OUT!');
  await button('Got it').click();
  // The form closes 500 ms after the dialog does, so the check has to poll.
  await expect.poll(app.getRootScreens).toEqual(['Main']);
  expect(app.getCases().length).toBe(2);
});

test('the form opens even if the list of appliances is slow to load', async () => {
  // With `shouldAdvanceTime` the fake clock also moves along with real time, so the delayed
  // request goes out without help from the test.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  onTestFinished(() => void vi.useRealTimers());
  const app = await renderApp({
    routes: [{ name: 'Main' }, { name: 'WriteUs' }],
    state: { Auth: { user }, Help: { salesforceCaseState: old } },
  });
  await expect.poll(() => app.actions.some(actions.getSalesforceDevices.match)).toBe(true);
  await notSee('CONTACT INFO');
  // The form stops waiting 500 + 5000 = 5500 ms after it opens. The request was made at 500 ms or
  // later, so another 5000 ms reaches that limit.
  await vi.advanceTimersByTimeAsync(5000);
  await field('Description').fill('It beeps');
  // The late response still replaces the empty list. The text entered before it must survive,
  // which the last line checks.
  app.dispatch(actions.getSalesforceDevicesSuccess([{ Name: 'Oven' }]));
  await choice('Case Reason: Other').click();
  await page.getByRole('radio', { name: 'Hardware Issues' }).click();
  await choice('Choose an appliance').click();
  await page.getByRole('radio', { name: 'Oven' }).click();
  await expect.element(button('Submit')).toBeEnabled();
  await expect.element(field('Description')).toHaveValue('It beeps');
});

test('a user who came from the email verification returns to it', async () => {
  // 'WriteUs' is the only route here, so there is nothing to go back to and leaving builds a new
  // root. The cast is needed because the parameter's type is the exact pair of its default value.
  const app = await openForm([], ['WriteUs'] as never);
  await button('Back').click();
  await expect.poll(app.getScreen).toBe('VerifyAccount');
  expect(app.getRootScreens()).toEqual(['OnboardingModal']);
});

test('the feedback page closes automatically after sending, and doesn’t show the failure of an earlier message', async () => {
  // The prefix is sent in front of the user's text but never appears in the field, as the checks
  // below show.
  const params = { pageContext: 'presetTempOnly', descriptionPrefix: '[Flank]\n' };
  const app = await renderApp({
    routes: [{ name: 'Main' }, { name: 'Feedback', params }],
    state: { Help: { salesforceCaseState: old } },
  });
  await see(/^Tell us how you/);
  await notSee('Failed to submit feedback');
  await expect.element(button('Submit')).toBeDisabled();
  await field('Add text here...').fill('On the grill');
  await button('Submit').click();
  // The case must be the last recorded action, so nothing else may be dispatched between the press
  // and this line.
  expect(app.actions.at(-1)).toEqual(
    actions.saveSalesforceCase({ reason: 'Culinary', description: '[Flank]\nOn the grill' }),
  );
  app.dispatch(actions.saveSalesforceCaseFailed(failure));
  await see('Failed to submit feedback');
  await expect.element(field('Add text here...')).toHaveValue('On the grill');
  await button('Submit').click();
  app.dispatch(actions.saveSalesforceCaseSuccess({ success: true }));
  await see('Thank You for Sharing!');
  await expect.poll(app.getRootScreens).toEqual(['Main']);
});
