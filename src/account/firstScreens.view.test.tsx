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
import { settle, waitUntil } from '@/testing/waitUntil';
import { Intro } from './intro/Intro';
import { SignIn } from './signIn/SignIn';
import { SignUp } from './signUp/SignUp';

// The splash shows for a second, and whether the person is invited must be known by then.
await import('@/cloud/graphql/documents/sharing');

const analytics = recordAnalytics();
/** What the service answers to a person who asks for invitations. */
const answerShares = vi.fn<() => Observable<{ data: object }>>();
graphqlClient.setLink(new ApolloLink(() => answerShares()));
const last = { after: null, has_after: false, total: null };
const offer = (...shared_devices: object[]) =>
  of({ data: { sharedDevices: { __typename: 'SharedDevices', ...last, shared_devices } } });
const invitation = makeShare({ status: SharedDeviceStatus.Pending, accepter_email: 'ann@example.com' });

const Stack = createNativeStackNavigator();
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
  /** The app was closed while it signed them out. */
  isLeaving?: boolean;
  logoutCounter?: number;
  isFirst?: boolean;
}

async function openApp(
  first: keyof typeof screens,
  { isSignedIn, isLeaving, logoutCounter = 2 }: Start = {},
) {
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
  await vi.waitFor(() => expect(navigationRef.isReady()).toBe(true));
  return app;
}

const signOuts = (app: { actions: { type: string }[] }) =>
  app.actions.filter(({ type }) => type === 'SIGN_OUT_USER').length;

beforeEach(() => {
  vi.clearAllMocks();
  answerShares.mockReturnValue(offer());
  storage.set(ONBOARDING.COMPLETED, 'done');
});

test.each<[string, Start, boolean, string, number]>([
  ['is signed in', { isSignedIn: true }, false, 'Main', 0],
  ['has just signed up', { isSignedIn: true, isFirst: true }, false, 'Main', 0],
  ['is invited', { isSignedIn: true }, true, 'ApplianceShareInvitation', 0],
  ['is signed out', {}, false, 'SignIn', 0],
  ['is being signed out', { isSignedIn: true, isLeaving: true }, true, 'SignIn', 0],
  // The old user is still stored then, as signing out takes a while.
  ['has to sign in once more', { isSignedIn: true, logoutCounter: 0 }, true, 'SignIn', 1],
])(
  'the start leads on whoever %s',
  async (_, { isFirst, ...state }: Start, isInvited, expected, signedOut) => {
    if (isFirst) storage.remove(ONBOARDING.COMPLETED);
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    onTestFinished(() => void vi.useRealTimers());
    if (isInvited) answerShares.mockReturnValue(offer(invitation));
    splash.shownAt = Date.now();
    const app = await openApp('Intro', state);
    await settle(() => answerShares.mock.calls.length);
    vi.advanceTimersByTime(1000);
    await waitUntil(() => getCurrentRoute()?.name !== 'Intro');
    expect(getCurrentRoute()?.name).toBe(expected);
    expect(signOuts(app)).toBe(signedOut);
    expect(app.getState().App.logoutCounter).toBe(2);
  },
);

test.each([
  ['an invitation that is still awaited when the splash ends holds nobody up', undefined, 'Main'],
  ['what a link opened over the splash stays', 'OnboardingModal', 'OnboardingModal'],
])('%s', async (_, opened, expected) => {
  const late = new Subject<{ data: object }>();
  answerShares.mockReturnValue(late);
  // The client would ask nothing while it waits for the same.
  onTestFinished(() => late.complete());
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  await openApp('Intro', { isSignedIn: true });
  if (opened) navigationRef.navigate(opened);
  vi.advanceTimersByTime(1200);
  await settle(() => navigationRef.getRootState()?.routes.length ?? 0);
  expect(getCurrentRoute()?.name).toBe(expected);
});

test('of three ways to sign in, the pressed one leads on and reports', async () => {
  const app = await openApp('SignIn');
  const google = page.getByRole('button', { name: 'Continue with Google' });
  const apple = page.getByRole('button', { name: 'Continue with Apple' });

  await google.click();
  await expect.element(apple).toBeDisabled();
  app.dispatch(authActionCreators.signInFailed(Errors.Auth.Cancelled.promiseError));
  await expect.element(apple).toBeEnabled();
  expect(analytics.getEvents('user.account.log_in_failed')).toHaveLength(1);
  expect(page.getByText('Sign-in was cancelled').query()).toBeNull();

  await google.click();
  app.dispatch(authActionCreators.setUser(user));
  app.dispatch(authActionCreators.signInSuccess(user));
  await waitUntil(() => getCurrentRoute()?.name === 'Main');
  expect(answerShares).toHaveBeenCalledTimes(1);
});

test('whoever is let in before a slow service has answered sees their invitations once they come', async () => {
  const late = new Subject<{ data: object }>();
  answerShares.mockReturnValue(late);
  onTestFinished(() => late.complete());
  const app = await openApp('SignIn');
  await page.getByRole('button', { name: 'Continue with Google' }).click();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  app.dispatch(authActionCreators.signInSuccess(user));
  await settle(() => answerShares.mock.calls.length);
  vi.advanceTimersByTime(5000);
  await waitUntil(() => getCurrentRoute()?.name === 'Main');
  // The answer to this opens them.
  const asking = deviceActionCreators.syncSharedDevices({ shouldNavigate: true });
  await waitUntil(() => app.actions.some(({ type }) => type === asking.type));
  expect(app.actions).toContainEqual(asking);
});

test('a person who opens the log-in page while a button of the intro signs them in is led on from there', async () => {
  storage.remove(ONBOARDING.COMPLETED);
  const app = await openApp('Intro');
  await page.getByRole('button', { name: 'Continue with Google' }).click();
  await page.getByText('Log in').click();
  await expect.element(page.getByRole('button', { name: 'Continue with Apple' })).toBeDisabled();
  app.dispatch(authActionCreators.setUser(user));
  app.dispatch(authActionCreators.signInSuccess(user));
  await waitUntil(() => !['Intro', 'SignIn'].includes(getCurrentRoute()?.name ?? ''));
});

test('an address that has an account is marked, and another one can be tried', async () => {
  const app = await openApp('SignUp');
  const button = page.getByRole('button', { name: 'Sign Up' });
  await page.getByLabelText('First Name').fill('Ann');
  await page.getByLabelText('Last Name').fill('Doe');
  await page.getByLabelText('Email').fill('ann@example.com');
  await page.getByRole('textbox', { name: 'Password' }).fill('secret12');
  await userEvent.keyboard('{Enter}');
  expect(app.actions.at(-1)).toMatchObject({ type: 'CREATE_USER_WITH_EMAIL_AND_PASSWORD' });

  const fail = (error: PromiseError) =>
    app.dispatch(authActionCreators.createUserWithEmailAndPasswordFailed(error));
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

test('a keyboard and a screen reader get through the sign-up', async () => {
  const app = await openApp('SignUp');
  const first = page.getByRole('textbox', { name: 'First Name' });
  await expect.element(first).toBeVisible();
  await userEvent.type(first, 'Ann');
  const order: string[] = [];
  async function goOn(text = '') {
    await userEvent.keyboard(`{Tab}${text}`);
    const { ariaLabel, textContent } = document.activeElement ?? {};
    order.push(ariaLabel ?? textContent ?? '');
  }
  await goOn('Doe,');
  await goOn('ann@');
  await goOn('secret');
  const lastName = page.getByRole('textbox', { name: 'Last Name' });
  const email = page.getByRole('textbox', { name: 'Email' });
  const password = page.getByRole('textbox', { name: 'Password' });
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

  await userEvent.keyboard('12');
  await expect.element(password).toHaveAccessibleDescription('Password must contain at least 8 characters');
  await email.fill('ann@example.com');
  await lastName.fill('Doe');
  await password.click();
  await goOn();
  await goOn();
  await userEvent.keyboard('{Enter}');
  expect(app.actions.at(-1)?.type).toBe('CREATE_USER_WITH_EMAIL_AND_PASSWORD');
  await goOn();
  expect(order).toEqual(['Last Name', 'Email', 'Password', 'Show password', 'Sign Up', 'Log in']);
  app.dispatch(
    authActionCreators.createUserWithEmailAndPasswordFailed(Errors.Auth.DefaultError.promiseError),
  );
  const failure = page.getByText('Authentication error occurred');
  await expect.element(failure).toHaveAttribute('aria-live', 'polite');
});

test('the password of the last sign-in goes on working, but nobody can read it', async () => {
  vi.spyOn(credentialStore, 'read').mockResolvedValue({ email: 'ann@example.com', password: 'letscook' });
  await openApp('SignIn');
  const password = page.getByRole('textbox', { name: 'Password' });
  await expect.element(password).toHaveValue('letscook');
  await password.click();
  await userEvent.keyboard('{End}!');
  await page.getByRole('button', { name: 'Show password' }).click();
  await expect.element(password).toHaveValue('');
  await password.fill('s');
  await userEvent.type(password, 'ecret');
  await page.getByRole('button', { name: 'Hide password' }).click();
  await page.getByRole('button', { name: 'Show password' }).click();
  await expect.element(password).toHaveValue('secret');
});

test('a person who types before a slow phone has found the saved password can read what they typed', async () => {
  const saved = Promise.withResolvers<EmailCredentials>();
  vi.spyOn(credentialStore, 'read').mockReturnValue(saved.promise);
  await openApp('SignIn');
  await page.getByLabelText('Email').fill('eve@example.com');
  saved.resolve({ email: 'ann@example.com', password: 'letscook' });
  await new Promise((resolve) => setTimeout(resolve));
  const password = page.getByRole('textbox', { name: 'Password' });
  await userEvent.type(password, 'secret');
  await page.getByRole('button', { name: 'Show password' }).click();
  await expect.element(password).toHaveValue('secret');
});
