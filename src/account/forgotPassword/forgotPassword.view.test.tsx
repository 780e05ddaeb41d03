import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { Errors } from '@/base/errors';
import { authActionCreators as auth } from '@/state/auth/actions';
import { renderApp } from '@/testing/renderApp';

test("if the mail couldn't be sent again, the error disappears once a later attempt succeeds", async () => {
  const email = 'ann@example.com';
  const app = await renderApp({ routes: [{ name: 'ForgotPassword', params: { email } }] });
  const press = (name: string) => page.getByRole('button', { name }).click();
  const failure = page.getByText('Something went wrong. Please try again!');

  await press('Send Reset Link');
  app.dispatch(auth.sendPasswordResetEmailSuccess());
  await expect.element(page.getByText(/has been sent to ann@example\.com!/)).toBeVisible();

  await press('Resend Link');
  expect(app.actions.at(-1)).toEqual(auth.sendPasswordResetEmail({ email }));
  app.dispatch(auth.sendPasswordResetEmailFailed(Errors.Unknown.promiseError));
  await expect.element(failure).toBeVisible();
  await expect.element(page.getByText('Reset Link Sent')).toBeVisible();

  await press('Resend Link');
  app.dispatch(auth.sendPasswordResetEmailSuccess());
  await expect.poll(() => failure.query()).toBeNull();
  await expect.element(page.getByText("We've sent the link again.")).toBeVisible();
});
