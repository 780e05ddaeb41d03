/*
 * Tests accounts and sign-ins through the real Firebase client library, which is pointed at a
 * simulator instead of the public service. Every test gets its own simulator, app and clock. The
 * tests move the clock through `now`, and read mailed codes directly from the simulator's mail.
 */
import { deleteApp, type FirebaseApp, initializeApp } from 'firebase/app';
import {
  type Auth,
  applyActionCode,
  confirmPasswordReset,
  connectAuthEmulator,
  createUserWithEmailAndPassword,
  EmailAuthProvider,
  GoogleAuthProvider,
  getAdditionalUserInfo,
  initializeAuth,
  inMemoryPersistence,
  OAuthProvider,
  reauthenticateWithCredential,
  sendEmailVerification,
  sendPasswordResetEmail,
  signInWithCredential,
  signInWithEmailAndPassword,
  signOut,
  updateEmail,
  updatePassword,
  updateProfile,
} from 'firebase/auth';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { type Simulator, startSimulator } from '../server.ts';
import { readMail } from './mail.ts';

const START = Date.UTC(2026, 0, 1);
const MINUTE = 60_000;

/**
 * The simulator reads this variable at each call of its clock, so assigning to it lets time pass
 * without waiting.
 */
let now: number;
let simulator: Simulator;
let app: FirebaseApp;
let auth: Auth;

// The database in memory and the persistence in memory keep accounts and sessions from reaching
// the next test. Port 0 lets the system pick a free port, and the client takes the address from
// `simulator.url`.
beforeEach(async () => {
  now = START;
  simulator = await startSimulator({ port: 0, database: ':memory:', now: () => now });
  app = initializeApp({ apiKey: 'any' });
  auth = initializeAuth(app, { persistence: inMemoryPersistence });
  connectAuthEmulator(auth, simulator.url, { disableWarnings: true });
});

afterEach(async () => {
  await deleteApp(app);
  await simulator.stop();
});

/**
 * Takes the code from the first mail in the list for an address, in the same way as a browser
 * would get it from the link.
 */
const mailedCode = (to: string) =>
  new URL(readMail(simulator.control, to)[0]?.link ?? '').searchParams.get('oobCode') ?? '';
const signUp = () => createUserWithEmailAndPassword(auth, 'Ann@example.com', 'first-one');
/**
 * The simulator accepts the plain claims as JSON in place of a signed ID token.
 */
const google = (claims: object) => GoogleAuthProvider.credential(JSON.stringify(claims));

test('an account with a password can be created, named, verified by mail and deleted', async () => {
  const { user } = await signUp();
  expect(
    getAdditionalUserInfo(await signInWithEmailAndPassword(auth, 'ann@example.com', 'first-one')),
  ).toMatchObject({
    isNewUser: false,
  });
  await updateProfile(user, { displayName: 'Doe, Ann' });
  await sendEmailVerification(user);
  await applyActionCode(auth, mailedCode('ann@example.com'));
  // The code was applied without the user object, so its `emailVerified` is out of date until it
  // is reloaded.
  await user.reload();
  expect(user).toMatchObject({ email: 'ann@example.com', emailVerified: true, displayName: 'Doe, Ann' });
  // `true` forces a new token. The cached one may still carry the claims from before the name and
  // the verification.
  expect((await user.getIdTokenResult(true)).claims).toMatchObject({
    name: 'Doe, Ann',
    email_verified: true,
  });

  await user.delete();
  await expect(signInWithEmailAndPassword(auth, 'ann@example.com', 'first-one')).rejects.toMatchObject({
    code: 'auth/user-not-found',
  });
});

// The attempts are functions, so that they run after the test's own `signUp`. That makes the first
// one a second registration of the same address.
test.each([
  ['auth/email-already-in-use', () => signUp()],
  ['auth/weak-password', () => createUserWithEmailAndPassword(auth, 'bob@example.com', 'short')],
  ['auth/invalid-email', () => signInWithEmailAndPassword(auth, 'ann', 'first-one')],
  ['auth/user-not-found', () => signInWithEmailAndPassword(auth, 'bob@example.com', 'first-one')],
  ['auth/wrong-password', () => signInWithEmailAndPassword(auth, 'ann@example.com', 'another')],
])('the client library reports %s', async (code, attempt) => {
  await signUp();
  await expect(attempt()).rejects.toMatchObject({ code });
});

test('five wrong passwords lock the account until the password is reset by mail', async () => {
  await signUp();
  const attempt = (password: string) => signInWithEmailAndPassword(auth, 'ann@example.com', password);
  // Five is the limit in accounts.ts. The rejections are swallowed, because the result that
  // matters is the next attempt, which fails although its password is right.
  for (let count = 0; count < 5; count += 1) await attempt('wrong').catch(() => {});
  await expect(attempt('first-one')).rejects.toMatchObject({ code: 'auth/too-many-requests' });

  await sendPasswordResetEmail(auth, 'ann@example.com');
  const code = mailedCode('ann@example.com');
  // The clock stands still in this test, so the lock can't have run out by itself. The next
  // sign-in works because the reset clears the failures. It also shows that the reset verified the
  // address and that the code works once.
  await confirmPasswordReset(auth, code, 'second-one');
  expect((await attempt('second-one')).user.emailVerified).toBe(true);
  await expect(confirmPasswordReset(auth, code, 'third-one')).rejects.toMatchObject({
    code: 'auth/invalid-action-code',
  });
});

test('changing the email address or password needs a recent sign-in, and ends other sessions', async () => {
  const { user } = await signUp();
  // After six minutes, the sign-in is too old for a change of password.
  now += 6 * MINUTE;
  await expect(updatePassword(user, 'second-one')).rejects.toMatchObject({
    code: 'auth/requires-recent-login',
  });

  await reauthenticateWithCredential(user, EmailAuthProvider.credential('ann@example.com', 'first-one'));
  const oldToken = await user.getIdToken();
  // The change comes 20 milliseconds after the old token, within the same second. The token must
  // be refused all the same, so comparing whole seconds wouldn't be enough.
  now += 20;
  await updatePassword(user, 'second-one');
  await updateEmail(user, 'ann.doe@example.com');
  expect(user).toMatchObject({ email: 'ann.doe@example.com', emailVerified: false });
  // Sends the old token by hand, as another session that still holds it would.
  const answer = await fetch(`${simulator.url}/auth/signin`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${oldToken}` },
  });
  expect(answer.status).toBe(401);
});

test('Google and Apple sign-ins with the same verified email address share an account', async () => {
  const claims = { sub: '17', email: 'gina@example.com', email_verified: true, name: 'Gina Doe' };
  const first = await signInWithCredential(auth, google(claims));
  expect(getAdditionalUserInfo(first)?.isNewUser).toBe(true);
  expect(first.user.displayName).toBe('Gina Doe');

  // Adds a password between the two providers, so that the order of the three sign-in methods can
  // be checked at the end.
  await updatePassword(first.user, 'first-one');
  await signOut(auth);
  // The different `sub` and provider match no known identity, so the verified address alone leads
  // to the existing account.
  const apple = new OAuthProvider('apple.com').credential({
    idToken: JSON.stringify({ ...claims, sub: 'a' }),
    rawNonce: 'n',
  });
  const second = await signInWithCredential(auth, apple);
  expect(getAdditionalUserInfo(second)?.isNewUser).toBe(false);
  expect(second.user.uid).toBe(first.user.uid);
  // All three remain, because the account's address was already verified when Apple was added.
  expect(second.user.providerData.map(({ providerId }) => providerId)).toEqual([
    'google.com',
    'password',
    'apple.com',
  ]);
});

test('a verified sign-in takes over an unverified account with the same email address', async () => {
  const { user } = await signUp();
  // The claims lack `email_verified`, so the sign-in may not join the account that has this
  // address.
  await expect(
    signInWithCredential(auth, google({ sub: '1', email: 'ann@example.com' })),
  ).rejects.toMatchObject({
    code: 'auth/account-exists-with-different-credential',
  });
  const owner = await signInWithCredential(
    auth,
    google({ sub: '1', email: 'ann@example.com', email_verified: true }),
  );
  // The account keeps its id but loses its password, because its own address was never verified.
  // The old password is therefore reported as wrong, not the user as unknown.
  expect(owner.user.uid).toBe(user.uid);
  await expect(signInWithEmailAndPassword(auth, 'ann@example.com', 'first-one')).rejects.toMatchObject({
    code: 'auth/wrong-password',
  });
});

test('a link from a mail works in the browser', async () => {
  await signUp();
  await sendPasswordResetEmail(auth, 'ann@example.com');
  const link = readMail(simulator.control, 'ann@example.com')[0]?.link ?? '';
  expect(await (await fetch(link)).text()).toContain('<form method="post">');
  // Posts the form as a browser would. The link survives the password that is too short, works for
  // the next one and is then used up.
  const follow = (password: string) =>
    fetch(link, { method: 'POST', body: new URLSearchParams({ password }) });
  expect(await (await follow('short')).text()).toContain('at least 6 characters');
  expect(await (await follow('second-one')).text()).toContain('Your password has been changed');
  expect(await (await follow('third-one')).text()).toContain('no longer works');
  await signInWithEmailAndPassword(auth, 'ann@example.com', 'second-one');
});
