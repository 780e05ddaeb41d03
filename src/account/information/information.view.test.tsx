import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { authSaga } from '@/account/workers/authSaga';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { Errors } from '@/base/errors';
import { goBack, navigationRef } from '@/navigation/navigationService';
import type { ScreenName } from '@/navigation/screens';
import { authActionCreators as auth } from '@/state/auth/actions';
import type { AuthUser } from '@/state/auth/types';
import { renderApp } from '@/testing/renderApp';
import { nextFrame } from '@/testing/waitUntil';
import { navigateToTarget } from '@/ui/shared/navigateToTarget';

// Load the module first, so that loading doesn't count towards a test's timeout.
await import('./AccountInformation');

const ann: AuthUser = {
  user_id: 'U1',
  email: 'ann@example.com',
  first_name: 'Ann',
  last_name: 'Doe',
  authMethod: 'email',
  authProviders: ['password'],
};
const google: AuthUser = { ...ann, authMethod: 'google', authProviders: ['google.com'] };
const done = { loading: false, data: {}, error: null };

/** Outcomes of requests that ended before the screens opened. The screens must ignore them. */
const earlier = {
  signOutState: done,
  deleteUserState: { loading: false, data: null, error: Errors.RequestFailed.promiseError },
  reauthenticateState: done,
  updateUserState: done,
  updatePasswordState: done,
};

async function open(name: ScreenName, { user = ann, params = {}, process = {} } = {}) {
  const app = await renderApp({
    routes: [{ name: 'AccountInformation' }, ...(name === 'AccountInformation' ? [] : [{ name, params }])],
    state: { Auth: { user, ...earlier }, Process: { uniqueProcesses: process } },
  });
  await expect.poll(app.getScreen).toBe(name);
  const sent = () => app.actions.filter(({ type }) => !/^(SCREEN|persist)/.test(type));
  return { ...app, sent };
}

const button = (name: string) => page.getByRole('button', { name, exact: true });
const field = (name: string) => page.getByRole('textbox', { name });

test('a user can sign out on the account screen', async () => {
  const app = await open('AccountInformation');
  await expect.element(page.getByText('Ann Doe')).toBeVisible();
  await expect.element(page.getByText('********')).toBeVisible();
  expect(page.getByText('Request failed').query()).toBeNull();

  await button('Sign Out').click();
  expect(app.sent()).toEqual([auth.signOutUser(false)]);
  await expect.element(button('Delete Account')).toBeDisabled();
});

const lostSession = { isSessionLost: true };

test.each([
  ['leaves no screen to go back to, whatever is open', 'UpdateName', undefined, undefined],
  ['keeps the message that explains it', 'SignIn', lostSession, lostSession],
] as const)('a sign-out %s', async (_, name, params, expected) => {
  const app = await renderApp({
    routes: [{ name: 'AccountInformation' }, { name, params }],
    state: { Auth: { user: ann } },
    families: [authSaga],
  });
  await expect.poll(app.getScreen).toBe(name);
  app.dispatch(auth.signOutUser(false));
  await expect.poll(() => app.getState().Auth.user).toEqual({});
  await expect.poll(app.getScreen).toBe('SignIn');
  expect(navigationRef.getCurrentRoute()?.params).toEqual(expected);
});

test('a sign-out that would end a recipe shows a warning first', async () => {
  const cook = { type: COOKING_CATEGORY.GUIDED_COOKING, guidedId: 'G1' };
  const app = await open('AccountInformation', { process: { G1: cook } });
  await button('Sign Out').click();
  await button('Cancel').click();
  expect(app.sent()).toEqual([]);
  await expect.poll(() => page.getByRole('dialog').query()).toBeNull();

  await button('Sign Out').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Sign out' }).click();
  expect(app.sent()).toEqual([auth.signOutUser(true)]);
});

test('if the service refuses to delete the account, the account screen shows the error', async () => {
  const app = await open('AccountInformation');
  await button('Delete Account').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Delete Account' }).click();
  expect(app.sent()).toEqual([auth.deleteUser()]);
  app.dispatch(auth.deleteUserFailed(Errors.RequestFailed.promiseError));
  await expect.element(page.getByText('Request failed')).toBeVisible();
  await expect.element(page.getByText('ann@example.com')).toBeVisible();
  await expect.element(button('Delete Account')).toBeEnabled();
});

test('after the password was confirmed, the address can be changed, and "Back" returns to the account', async () => {
  const app = await open('Verification', { params: { origin: 'email' } });
  await expect.element(button('Confirm')).toBeDisabled();
  await field('Password').fill('wrong');
  await button('Confirm').click();
  const credentials = { email: 'ann@example.com', password: 'wrong' };
  expect(app.sent()).toEqual([auth.reauthenticate({ method: 'email', credentials })]);
  app.dispatch(auth.reauthenticateFailed(Errors.Auth.WrongPassword.promiseError));
  await expect.element(page.getByText('Incorrect password. Please try again.').last()).toBeVisible();

  await button('Confirm').click();
  app.dispatch(auth.reauthenticateSuccess());
  await expect.poll(app.getRootScreens).toEqual(['AccountInformation', 'UpdateEmail']);

  await field('Email').fill('ann@new.example.com');
  await button('Update').click();
  expect(app.sent().at(-1)).toEqual(auth.updateUser({ email: 'ann@new.example.com' }));
  app.dispatch(auth.updateUserFailed(Errors.Auth.EmailAlreadyInUse.promiseError));
  await expect.element(page.getByText('Account with this email already exists.')).toBeVisible();

  await button('Update').click();
  app.dispatch(auth.updateUserSuccess());
  await expect.poll(app.getRootScreens).toEqual(['AccountInformation']);
  expect(app.sent().at(-1)).toEqual(auth.forceSendEmailVerification());
});

test('a change of address is sent again after the user has confirmed the password', async () => {
  const app = await open('UpdateEmail', { params: { confirmedAt: Date.now() - 400_000 } });
  const change = auth.updateUser({ email: 'ann@new.example.com' });
  await field('Email').fill('ann@new.example.com');
  await button('Update').click();
  app.dispatch(auth.updateUserFailed(Errors.Auth.RequiresRecentLogin.promiseError));
  await expect.poll(app.getRootScreens).toEqual(['AccountInformation', 'UpdateEmail', 'Verification']);

  await field('Password').fill('secret12');
  await button('Confirm').click();
  app.dispatch(auth.reauthenticateSuccess());
  await expect.poll(app.getRootScreens).toEqual(['AccountInformation', 'UpdateEmail']);
  await expect.poll(() => app.sent().at(-1)).toEqual(change);
  const request = page.getByText("Please confirm that it's you, then try again.");
  expect(request.query()).toBeNull();
  // If the service refuses the change again, show an error. Asking for the password each time would never end.
  app.dispatch(auth.updateUserFailed(Errors.Auth.RequiresRecentLogin.promiseError));
  await expect.element(request).toBeVisible();
  expect(app.getRootScreens()).toEqual(['AccountInformation', 'UpdateEmail']);
});

test('Google asks the user to sign in again, and a cancelled dialog returns to the account', async () => {
  const app = await open('Verification', { user: google, params: { origin: 'password' } });
  expect(app.sent()).toEqual([auth.reauthenticate({ method: 'google' })]);
  app.dispatch(auth.reauthenticateFailed(Errors.Auth.Cancelled.promiseError));
  await expect.poll(app.getRootScreens).toEqual(['AccountInformation']);
  await expect.element(page.getByText('Sign-in was cancelled')).toBeVisible();
});

test('after a user has set a first password, the account screen lists it', async () => {
  const app = await open('UpdatePassword', { user: google });
  await field('Password').fill('1234567');
  await expect.element(button('Save')).toBeDisabled();
  await field('Password').fill('12345678');
  await button('Save').click();
  expect(app.sent()).toEqual([auth.updatePassword('12345678')]);
  app.dispatch(auth.updatePasswordSuccess());
  await expect.poll(app.getRootScreens).toEqual(['AccountInformation']);
  await expect.element(page.getByText('********')).toBeVisible();
  expect(app.getState().Auth.user.authProviders).toEqual(['google.com', 'password']);
});

test("a name that is left empty doesn't change", async () => {
  const app = await open('UpdateName');
  await field('First Name').fill('Eve');
  await field('First Name').fill('');
  await expect.element(button('Update')).toBeDisabled();
  await field('Last Name').fill('Roe, Doe');
  await expect.element(page.getByText('Last name is invalid')).toBeVisible();
  await field('Last Name').fill(' Roe ');
  await button('Update').click();
  expect(app.sent()).toEqual([auth.updateUser({ lastName: 'Roe' })]);
  app.dispatch(auth.updateUserSuccess());
  await expect.poll(app.getRootScreens).toEqual(['AccountInformation']);
});

test.each([
  ['UpdateName', 'Last Name', auth.updateUserSuccess()],
  ['UpdatePassword', 'Password', auth.updatePasswordSuccess()],
] as const)(
  'if a change on "%s" succeeds only after another page has opened above it, that page stays open',
  async (screen, name, success) => {
    const app = await open(screen);
    await field(name).fill('LongEnough');
    await button('Update').click();
    navigateToTarget({ name: 'Help' });
    await expect.poll(app.getScreen).toBe('Help');
    app.dispatch(success);
    await nextFrame();
    expect(app.getRootScreens()).toEqual(['AccountInformation', screen, 'Help']);
    goBack();
    await expect.poll(app.getRootScreens).toEqual(['AccountInformation']);
  },
);
