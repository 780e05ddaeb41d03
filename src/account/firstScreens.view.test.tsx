/*
 * Runs the intro, the sign-in and the sign-up in a real navigator with a test store, while the
 * other routes show a plain text. Tests play the part of the services: they dispatch the auth
 * results themselves and decide through `getSharesResponse` when and how the query for invitations
 * is answered. They then check the current route, the recorded actions or the page. The store
 * state, the onboarding flag and the response must be set before `openApp`, because the first
 * screen acts on them as soon as it renders.
 */
import { ApolloLink } from '@apollo/client';
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { Text } from 'react-native';
import { Provider } from 'react-redux';
import { type Observable, of, Subject } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Errors, type PromiseError } from '@/base/errors';
import { ONBOARDING } from '@/base/onboardingKeys';
import { graphqlClient } from '@/cloud/graphql/client';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { getCurrentRoute, navigationRef } from '@/navigation/navigationService';
import { credentialStore } from '@/platform/credentials';
import { storage } from '@/platform/keyValue';
import { splash } from '@/platform/splash';
import { authActionCreators } from '@/state/auth/actions';
import type { EmailCredentials } from '@/state/auth/types';
import { deviceActionCreators } from '@/state/device/actions';
import { recordAnalytics } from '@/testing/recordedAnalytics';
import { renderView } from '@/testing/renderView';
import { makeShare } from '@/testing/sharingService';
import { startTestStore } from '@/testing/testStore';
import { awaitStableValue, waitUntil } from '@/testing/waitUntil';
import { Intro } from './intro/Intro';
import { SignIn } from './signIn/SignIn';
import { SignUp } from './signUp/SignUp';

// Load the queries for invitations before the tests. The splash screen shows for one second only, and the app must know
// the invitations by then.
await import('@/cloud/graphql/documents/sharing');

const analytics = recordAnalytics();
/** Simulated response of the service to the query for shared appliances. */
const getSharesResponse = vi.fn<() => Observable<{ data: object }>>();
// Each operation that reaches the link calls the mock, so its call count shows how many queries
// were sent, and a test can swap the answer without touching the client.
graphqlClient.setLink(new ApolloLink(() => getSharesResponse()));
/**
 * Paging fields of a list that is complete after one page.
 */
const last = { after: null, has_after: false, total: null };
/**
 * Answers at once and completes. Without arguments the list is empty, which means that the user
 * has no invitations.
 */
const offer = (...shared_devices: object[]) =>
  of({ data: { sharedDevices: { __typename: 'SharedDevices', ...last, shared_devices } } });
/**
 * Pending and addressed to the same email as `user`, so it counts as an open invitation for that
 * user.
 */
const invitation = makeShare({ status: SharedDeviceStatus.Pending, accepter_email: 'ann@example.com' });

const Stack = createNativeStackNavigator();
/**
 * Routes whose content doesn't matter share this component; the tests tell them apart by route
 * name.
 */
const Other = () => <Text>Another screen</Text>;
const screens = {
  Intro,
  SignIn,
  SignUp,
  Main: Other,
  OnboardingModal: Other,
  ApplianceShareInvitation: Other,
};
const user = { user_id: 'U1', email: 'ann@example.com', email_verified: true };

interface Start {
  isSignedIn?: boolean;
  /** Whether the app was closed during a sign-out, which the next start has to complete. */
  isLeaving?: boolean;
  /**
   * Defaults to 2, the value the app is expected to hold after a start. A lower one, such as 0,
   * makes the app demand a new sign-in.
   */
  logoutCounter?: number;
  /**
   * Not read by `openApp`: the test removes the onboarding flag itself before it opens the app.
   */
  isFirst?: boolean;
}

async function openApp(
  first: keyof typeof screens,
  { isSignedIn, isLeaving, logoutCounter = 2 }: Start = {},
) {
  // A signed-out user is an empty object, not null. An unfinished sign-out is marked by the mere
  // presence of `leaving`, so an empty object is enough.
  const Auth = { user: isSignedIn ? { ...user, leaving: isLeaving ? {} : undefined } : {} };
  const app = startTestStore({ state: { Auth, App: { logoutCounter } } });
  renderView(
    <Provider store={app.store}>
      <NavigationContainer ref={navigationRef}>
        <Stack.Navigator initialRouteName={first} screenOptions={{ headerShown: false }}>
          {Object.entries(screens).map(([name, component]) => (
            <Stack.Screen key={name} name={name} component={component} />
          ))}
        </Stack.Navigator>
      </NavigationContainer>
    </Provider>,
  );
  // Until the container is ready, the ref can neither navigate nor report a route, and the tests
  // do both right after this call.
  await vi.waitFor(() => expect(navigationRef.isReady()).toBe(true));
  return app;
}

const signOuts = (app: { actions: { type: string }[] }) =>
  app.actions.filter(({ type }) => type === 'SIGN_OUT_USER').length;

// The mock and the storage outlive a test, so each one starts again with no calls counted, no
// invitations and a completed onboarding.
beforeEach(() => {
  vi.clearAllMocks();
  getSharesResponse.mockReturnValue(offer());
  storage.set(ONBOARDING.COMPLETED, 'done');
});

// Columns: the user's situation, the start state, whether an invitation is waiting, the expected
// route and the number of new sign-out actions. A sign-out that was already under way adds none,
// while an outdated counter adds one. In both cases the waiting invitation must not be opened.
test.each<[string, Start, boolean, string, number]>([
  ['is signed in', { isSignedIn: true }, false, 'Main', 0],
  ['has just signed up', { isSignedIn: true, isFirst: true }, false, 'Main', 0],
  ['is invited', { isSignedIn: true }, true, 'ApplianceShareInvitation', 0],
  ['is signed out', {}, false, 'SignIn', 0],
  ['is being signed out', { isSignedIn: true, isLeaving: true }, true, 'SignIn', 0],
  // This version of the app requires a new sign-in. The old user is still stored when the app starts, because signing
  // out takes a while.
  ['has to sign in again', { isSignedIn: true, logoutCounter: 0 }, true, 'SignIn', 1],
])(
  'the app opens the right screen for a user who %s',
  async (_, { isFirst, ...state }: Start, isInvited, expected, signedOut) => {
    if (isFirst) storage.remove(ONBOARDING.COMPLETED);
    // Only timeouts are faked. `Date` and promises go on as usual, so queries can still finish
    // while the clock of the splash screen stands still.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    onTestFinished(() => void vi.useRealTimers());
    if (isInvited) getSharesResponse.mockReturnValue(offer(invitation));
    // Counts the splash screen's second from now, not from an earlier test.
    splash.shownAt = Date.now();
    const app = await openApp('Intro', state);
    // Let the start send its queries before the clock moves; otherwise the second could be over
    // before the invitations are known.
    await awaitStableValue(() => getSharesResponse.mock.calls.length);
    vi.advanceTimersByTime(1000);
    await waitUntil(() => getCurrentRoute()?.name !== 'Intro');
    expect(getCurrentRoute()?.name).toBe(expected);
    expect(signOuts(app)).toBe(signedOut);
    // Holds for every row: the last one starts at 0 and must be raised to 2, the others stay
    // there.
    expect(app.getState().App.logoutCounter).toBe(2);
  },
);

test.each([
  [
    'an invitation that is still loading when the splash screen ends doesn’t delay the start',
    undefined,
    'Main',
  ],
  ['a screen that a link has opened over the splash screen stays open', 'OnboardingModal', 'OnboardingModal'],
])('%s', async (_, opened, expected) => {
  // Emits nothing during the test, so the query remains pending for as long as the test needs.
  const pendingResponse = new Subject<{ data: object }>();
  getSharesResponse.mockReturnValue(pendingResponse);
  // Complete the query after the test: the client sends no second query while one is pending.
  onTestFinished(() => pendingResponse.complete());
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  await openApp('Intro', { isSignedIn: true });
  // Must happen before the clock advances, while the splash screen is still showing.
  if (opened) navigationRef.navigate(opened);
  // A little more than the one second for which the splash screen shows.
  vi.advanceTimersByTime(1200);
  // Wait for the stack to settle rather than for a certain route: in the second case nothing
  // should change, so there is no event to wait for.
  await awaitStableValue(() => navigationRef.getRootState()?.routes.length ?? 0);
  expect(getCurrentRoute()?.name).toBe(expected);
});

test('of several sign-in buttons, only the pressed one reports a failure or opens the next screen', async () => {
  const app = await openApp('SignIn');
  const google = page.getByRole('button', { name: 'Continue with Google' });
  const apple = page.getByRole('button', { name: 'Continue with Apple' });

  await google.click();
  await expect.element(apple).toBeDisabled();
  // The failure reaches the shared auth state, which the Apple button reads as well. Exactly one
  // recorded event proves that only the pressed button reported it.
  app.dispatch(authActionCreators.signInFailed(Errors.Auth.Cancelled.promiseError));
  await expect.element(apple).toBeEnabled();
  expect(analytics.getEvents('user.account.log_in_failed')).toHaveLength(1);
  // Cancelling is the user's own choice: it is recorded but not shown as an error.
  expect(page.getByText('Sign-in was cancelled').query()).toBeNull();

  await google.click();
  app.dispatch(authActionCreators.setUser(user));
  app.dispatch(authActionCreators.signInSuccess(user));
  await waitUntil(() => getCurrentRoute()?.name === 'Main');
  // A second query would mean that another button had also reacted to the success.
  expect(getSharesResponse).toHaveBeenCalledTimes(1);
});

test('invitations that arrive only after the sign-in has opened the app are still shown', async () => {
  const pendingResponse = new Subject<{ data: object }>();
  getSharesResponse.mockReturnValue(pendingResponse);
  onTestFinished(() => pendingResponse.complete());
  const app = await openApp('SignIn');
  await page.getByRole('button', { name: 'Continue with Google' }).click();
  // Faked only after the click, so the page has rendered and handled it in real time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  app.dispatch(authActionCreators.signInSuccess(user));
  await awaitStableValue(() => getSharesResponse.mock.calls.length);
  // The response never arrives in this test, so the app has to give up waiting and open `Main`
  // without it.
  vi.advanceTimersByTime(5000);
  await waitUntil(() => getCurrentRoute()?.name === 'Main');
  // This action requests the invitations again and opens them when they arrive.
  const syncAction = deviceActionCreators.syncSharedDevices({ shouldNavigate: true });
  await waitUntil(() => app.actions.some(({ type }) => type === syncAction.type));
  expect(app.actions).toContainEqual(syncAction);
});

test('a sign-in that began on the intro continues on the log-in page', async () => {
  // Without the flag the app treats this as a first start and stays on the intro, where the
  // sign-in buttons are.
  storage.remove(ONBOARDING.COMPLETED);
  const app = await openApp('Intro');
  await page.getByRole('button', { name: 'Continue with Google' }).click();
  await page.getByText('Log in').click();
  // The log-in page has just been opened, yet its button is disabled: it knows of the sign-in that
  // began on the intro.
  await expect.element(page.getByRole('button', { name: 'Continue with Apple' })).toBeDisabled();
  app.dispatch(authActionCreators.setUser(user));
  app.dispatch(authActionCreators.signInSuccess(user));
  // Any route beyond these two will do, since the test is only about leaving them. A missing route
  // counts as not there yet.
  await waitUntil(() => !['Intro', 'SignIn'].includes(getCurrentRoute()?.name ?? ''));
});

test('the sign-up marks an email address that already has an account, and the user can try another one', async () => {
  const app = await openApp('SignUp');
  const button = page.getByRole('button', { name: 'Sign Up' });
  await page.getByLabelText('First Name').fill('Ann');
  await page.getByLabelText('Last Name').fill('Doe');
  await page.getByLabelText('Email').fill('ann@example.com');
  await page.getByRole('textbox', { name: 'Password' }).fill('secret12');
  // The focus is still in the password field, so this submits the form from the keyboard.
  await userEvent.keyboard('{Enter}');
  expect(app.actions.at(-1)).toMatchObject({ type: 'CREATE_USER_WITH_EMAIL_AND_PASSWORD' });

  const fail = (error: PromiseError) =>
    app.dispatch(authActionCreators.createUserWithEmailAndPasswordFailed(error));
  // First a general error, which is shown as a message and leaves the button usable. The next one
  // concerns the address: it replaces that message, marks the field and blocks the button until
  // the address changes.
  fail(Errors.Auth.DefaultError.promiseError);
  const lastMessage = page.getByText('Authentication error occurred');
  await expect.element(lastMessage).toBeVisible();
  await button.click();
  fail(Errors.Auth.EmailAlreadyInUse.promiseError);
  await expect.element(lastMessage).not.toBeInTheDocument();
  const message = page.getByText('Account with this email already exists.');
  await expect.element(message).toBeVisible();
  await expect.element(page.getByLabelText('Email')).toHaveAttribute('aria-invalid', 'true');
  await expect.element(button).toBeDisabled();

  await page.getByLabelText('Email').fill('ann.doe@example.com');
  await expect.element(button).toBeEnabled();
  expect(message.query()).toBeNull();
});

test('the sign-up form can be filled in with a keyboard, and its fields have names for screen readers', async () => {
  const app = await openApp('SignUp');
  const first = page.getByRole('textbox', { name: 'First Name' });
  await expect.element(first).toBeVisible();
  await userEvent.type(first, 'Ann');
  const order: string[] = [];
  // Moves on by one Tab stop, types there and records the name of the element that has the focus.
  // Elements without an `aria-label`, such as text links, are recorded by their text.
  async function typeInNextField(text = '') {
    await userEvent.keyboard(`{Tab}${text}`);
    const { ariaLabel, textContent } = document.activeElement ?? {};
    order.push(ariaLabel ?? textContent ?? '');
  }
  // Each of the three entries breaks a rule: a comma in the name, an address without a domain, and
  // a password of six characters.
  await typeInNextField('Doe,');
  await typeInNextField('ann@');
  await typeInNextField('secret');
  const lastName = page.getByRole('textbox', { name: 'Last Name' });
  const email = page.getByRole('textbox', { name: 'Email' });
  const password = page.getByRole('textbox', { name: 'Password' });
  // "Ann" is valid, so the first field must have no message.
  await expect.element(first).not.toHaveAccessibleDescription();
  for (const [field, message] of [
    [lastName, 'Last name is invalid'],
    [email, 'Invalid email. Please check and try again.'],
    [password, 'Password must be at least 8 characters.'],
  ] as const) {
    await expect.element(field).toHaveAccessibleDescription(message);
    await expect.element(field).toHaveAttribute('aria-invalid', 'true');
    await expect.element(page.getByText(message)).toHaveAttribute('aria-live', 'polite');
  }

  // The focus is still in the password field, so "secret" becomes "secret12". With eight
  // characters the error gives way to the neutral hint.
  await userEvent.keyboard('12');
  await expect.element(password).toHaveAccessibleDescription('Password must contain at least 8 characters');
  await email.fill('ann@example.com');
  await lastName.fill('Doe');
  // Puts the focus back on the password, so that the next two Tabs reach "Show password" and "Sign
  // Up", and Enter presses the latter.
  await password.click();
  await typeInNextField();
  await typeInNextField();
  await userEvent.keyboard('{Enter}');
  expect(app.actions.at(-1)?.type).toBe('CREATE_USER_WITH_EMAIL_AND_PASSWORD');
  await typeInNextField();
  // Three stops while filling in, two up to the button and one after submitting make six entries.
  expect(order).toEqual(['Last Name', 'Email', 'Password', 'Show password', 'Sign Up', 'Log in']);
  app.dispatch(
    authActionCreators.createUserWithEmailAndPasswordFailed(Errors.Auth.DefaultError.promiseError),
  );
  const failure = page.getByText('Authentication error occurred');
  await expect.element(failure).toHaveAttribute('aria-live', 'polite');
});

test('the saved password can be used to sign in, but not be shown', async () => {
  vi.spyOn(credentialStore, 'read').mockResolvedValue({ email: 'ann@example.com', password: 'letscook' });
  await openApp('SignIn');
  const password = page.getByRole('textbox', { name: 'Password' });
  await expect.element(password).toHaveValue('letscook');
  await password.click();
  // Even a loaded password with an added character must not be revealed: showing it empties the
  // field.
  await userEvent.keyboard('{End}!');
  await page.getByRole('button', { name: 'Show password' }).click();
  await expect.element(password).toHaveValue('');
  // From here on the text is the user's own, so hiding and showing it again must keep it.
  await password.fill('s');
  await userEvent.type(password, 'ecret');
  await page.getByRole('button', { name: 'Hide password' }).click();
  await page.getByRole('button', { name: 'Show password' }).click();
  await expect.element(password).toHaveValue('secret');
});

test('the user can show a password that they have typed before the saved one was loaded', async () => {
  // Resolved by hand, to place the loading after the user's first input.
  const saved = Promise.withResolvers<EmailCredentials>();
  vi.spyOn(credentialStore, 'read').mockReturnValue(saved.promise);
  await openApp('SignIn');
  await page.getByLabelText('Email').fill('eve@example.com');
  saved.resolve({ email: 'ann@example.com', password: 'letscook' });
  // Lets the callbacks of the resolved promise run before the password is typed.
  await new Promise((resolve) => setTimeout(resolve));
  const password = page.getByRole('textbox', { name: 'Password' });
  await userEvent.type(password, 'secret');
  await page.getByRole('button', { name: 'Show password' }).click();
  // The saved password must not have been filled in once the email was edited, or the field would
  // contain more than the typed text.
  await expect.element(password).toHaveValue('secret');
});
