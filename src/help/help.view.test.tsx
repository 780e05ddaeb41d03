/*
 * Tests the help from search to contact in a rendered app. `openHelp` starts the app on the given
 * routes and takes canned responses, keyed by parts of request paths; the tests then press, type
 * and read the screen as a user would. Some tests change the response object while the app is
 * open, to give a repeated request another answer. `openURL` is one spy for all tests, so each
 * test that checks its calls resets it first.
 */
import { Linking } from 'react-native';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { getCurrentRoute } from '@/navigation/navigationService';
import { localeService } from '@/platform/locale';
import { preloadDialogs } from '@/testing/DialogStage';
import { holdTimers } from '@/testing/holdTimers';
import { renderHook } from '@/testing/renderHook';
import { useContactUs } from '@/ui/shared/contact/useContactUs';
import { createTwentyResults, openHelp } from './testing';

// Load these screens first, so that loading doesn't count towards the tests' time limits.
await Promise.all([
  import('@/app/navigation/onboarding/OnboardingModalStack'),
  import('./home/Help'),
  import('./faq/Faq'),
  import('./faq/FaqDetails'),
  import('./troubleshooting/Troubleshooting'),
  import('./troubleshooting/TroubleshootingDetails'),
  preloadDialogs('CallUsModal'),
]);
const openURL = vi.spyOn(Linking, 'openURL');

/**
 * Matches the whole text, so that "Question Q1" doesn't also match "Question Q10".
 */
const see = (text: string | RegExp) => expect.element(page.getByText(text, { exact: true })).toBeVisible();
const notSee = (text: string) =>
  expect.element(page.getByText(text, { exact: true })).not.toBeInTheDocument();
const press = (name: string | RegExp) => page.getByRole('button', { name }).click();

/**
 * Typing alone isn't enough here: the tests submit the search with Enter.
 */
async function search(text: string) {
  await page.getByRole('textbox').fill(text);
  await userEvent.keyboard('{Enter}');
}

test('a search shows some results per appliance, then all results of one appliance, and "Back" reverses each step', async () => {
  const app = await openHelp([{ name: 'Help' }], { '/search': createTwentyResults() });
  await search('probe');
  await see('Question Q1');
  await notSee('Problem Q4');
  await expect.poll(() => page.getByRole('button', { name: 'See all' }).elements()).toHaveLength(4);
  // Index 1 is the second button. It leads to the results with Q in their names, and those with C
  // disappear.
  await page.getByRole('button', { name: 'See all' }).nth(1).click();
  await see('Question Q9');
  // Scrolls down before looking for the last result, which may not be rendered while it is far
  // below the visible part. For the same reason, the next check asks for presence and not for
  // visibility.
  page.getByText('Question Q9', { exact: true }).element().scrollIntoView();
  await expect.element(page.getByText('Problem Q20')).toBeInTheDocument();
  await notSee('Question C1');
  expect(app.seen()).toHaveLength(1);

  await press('Back');
  await see('Question C1');
  // Pressing the search field shows the tips again. "Back" then skips the results of the selected appliance.
  await page.getByRole('button', { name: 'See all' }).nth(1).click();
  await notSee('Question C1');
  await page.getByRole('textbox').click();
  await see('SEARCH TIPS');
  await press('Back');
  await see('TOPICS');
  await expect.element(page.getByRole('textbox')).toHaveValue('');
  await press('Back');
  await expect.poll(app.getScreen).toBe('Main');
});

test('keyboard users can move past the search to the topics', async () => {
  const app = await openHelp([{ name: 'Help' }]);
  page.getByRole('button', { name: 'Back' }).element().focus();
  await userEvent.keyboard('{Tab}');
  await expect.element(page.getByRole('textbox')).toHaveFocus();
  // The topic that has the focus at Enter must not be the video guides, since that topic opens its
  // own screen without a choice of appliance.
  await userEvent.keyboard('{Tab}{Tab}{Enter}');
  await expect.poll(app.getScreen).toBe('HelpSelectCategory');
});

test('a failed search shows an error and can be repeated', async () => {
  // Without an entry for `/search`, the first search fails. The entry added to this same object
  // below answers the second one.
  const responses: Record<string, unknown> = {};
  await openHelp([{ name: 'Help' }], responses);
  await search('probe');
  await see('Something went wrong. Try closing the app or checking your internet connection.');
  responses['/search'] = [];
  await search('probe');
  await see('SORRY, NO RESULTS WERE FOUND');
});

test('troubleshooting opens during the onboarding, and solutions are numbered by position', async () => {
  // The title of the section, "Probes", and the id "T1" must both arrive in the analytics of the
  // details screen, as checked at the end.
  const troubleshooting = [{ troubleshooting_id: 'T1', title: 'A probe is missing' }];
  const params = { screen: 'Troubleshooting', params: { deviceCategoryId: 'Q', title: 'Thermometer' } };
  const app = await openHelp([{ name: 'OnboardingModal', params }], {
    '/sections-troubleshooting': [{ title: 'Probes', troubleshooting }],
    '/T1/solutions': [
      { solution_id: 'S1', solution: 'Charge it.' },
      { solution_id: 'S2', issue: 'It is far away', solution: 'Bring it closer.' },
    ],
  });
  await press('A probe is missing');
  // The first solution has no `issue`, so it gets no heading, but it still counts: the second one
  // is "ISSUE 2", not "ISSUE 1". Both show the label "Solution".
  await see('ISSUE 2');
  await notSee('ISSUE 1');
  expect(page.getByText('Solution', { exact: true }).elements()).toHaveLength(2);
  // The details opened inside the onboarding. Had they opened in the main navigation, another root
  // screen would be listed.
  expect(app.getRootScreens()).toEqual(['Main', 'OnboardingModal']);
  expect(getCurrentRoute()).toMatchObject({
    name: 'TroubleshootingDetails',
    params: { analytics: { screen_context: 'Probes', screen_content_id: 'T1' } },
  });
});

test('an answer shows its instructions step by step, and a button opens its web page', async () => {
  // The rejected promise makes the link fail, so the test can check both the address and the error
  // message.
  openURL.mockReset().mockRejectedValue(new Error('Nothing opens it'));
  const steps = ['Open the app', 'Press the probe'].map((title, index) => ({ step_id: `${index}`, title }));
  const faq = {
    faq_id: 'F1',
    question: 'How?',
    link: { text: 'More about it', url: 'https://torvel.example/how' },
  };
  await openHelp([{ name: 'FaqDetails', params: { faq } }], {
    '/F1/instructions-steps': [{ instruction_id: 'I1', horizontal: true, steps }],
  });
  await see('STEP 1');
  await press('Next');
  await see('Press the probe');
  // The second step is the last one, so the button for moving on is gone.
  await expect.element(page.getByRole('button', { name: 'Next' })).not.toBeInTheDocument();
  holdTimers(5000);
  await press('More about it');
  await see('Something went wrong. Please try again.');
  expect(openURL).toHaveBeenCalledWith('https://torvel.example/how');
});

// The two times are one second apart, on either side of 14:00 at UTC-5. Up to 13:59:59 the dialog
// offers the call; from 14:00:00 on, it can only be closed. The offset in each text makes the
// result independent of the time zone of the computer that runs the tests.
test.each([
  ['Call', '2026-01-16T13:59:59-05:00'],
  ['Got it', '2026-01-16T14:00:00-05:00'],
])('the dialog for calling support has the button "%s" at %s', async (name, time) => {
  // This replaces `Date.now()` only. `new Date()` without arguments still returns the real time.
  vi.spyOn(Date, 'now').mockReturnValue(Date.parse(time));
  openURL.mockReset().mockRejectedValue(new Error('Nothing opens it'));
  await openHelp([{ name: 'Help' }]);
  await press(/^Call Us/);
  await page.getByRole('button', { name, exact: true }).click();
  if (name === 'Call') await see('Failed to call. Please try again.');
  else await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  // Compares the full list of calls, so a second dialling or a call after "Got it" would fail the
  // test.
  expect(openURL.mock.calls).toEqual(name === 'Call' ? [['tel:8005550142']] : []);
});

// The same limit without the dialog: before 14:00 the phone number is dialled and the screen stays
// `Main`, and from 14:00 on the contact form opens and nothing is dialled.
test.each([
  ['dials', '2026-01-16T13:59:59-05:00', 'Main', ['tel:8005550142']],
  ['opens the form', '2026-01-16T14:00:00-05:00', 'WriteUs', []],
])('contacting support %s at %s', async (_, time, screen, dialled) => {
  vi.spyOn(Date, 'now').mockReturnValue(Date.parse(time));
  openURL.mockReset().mockResolvedValue(undefined);
  const app = await openHelp([]);
  renderHook(app, useContactUs).current.handleContactSupport();
  await expect.poll(app.getScreen).toBe(screen);
  expect(openURL.mock.calls).toEqual(dialled.map((link) => [link]));
});

test('an open list is reloaded when the phone’s language changes', async () => {
  const responses = { '/sections-faq': [{ faq: [{ faq_id: 'F1', question: 'How?' }] }] };
  await openHelp([{ name: 'Faq', params: { deviceCategoryId: 'Q' } }], responses);
  await see('How?');
  // Set before the language changes, so that only a new request can bring the French question onto
  // the screen.
  responses['/sections-faq'] = [{ faq: [{ faq_id: 'F1', question: 'Comment?' }] }];
  const language = vi.spyOn(navigator, 'language', 'get').mockReturnValue('fr-CA');
  // The order matters: the browser's own language must be back before the service checks it again.
  // Otherwise, the service would stay in French for later tests.
  onTestFinished(() => {
    language.mockRestore();
    localeService.checkLanguageChange();
  });
  localeService.checkLanguageChange();
  await see('Comment?');
});
