/*
 * Renders the list of sent mails and the page behind a mail's link. The link page looks up the
 * action by its code, then either shows a password form or applies the action. An `HttpError` from
 * either step becomes a page with status 400, and other errors are passed on.
 */
import type { Cloud } from '../cloud.ts';
import { escapeHtml, HttpError, type HttpRequest, type HttpResponse } from '../frame/http.ts';
import { page } from '../frame/page.ts';
import { applyMailAction, readMailAction } from './actions.ts';
import { readMail } from './mail.ts';

/** The page with all sent mails. */
export function answerMail(request: HttpRequest, _path: string, cloud: Cloud): HttpResponse {
  const mails = readMail(cloud, request.url.searchParams.get('to') ?? undefined).map(
    ({ to, subject, link, sentAt }) => `<li>
  <a href="${escapeHtml(link)}">${escapeHtml(subject)}</a><br>
  <small>${escapeHtml(to)}, ${new Date(sentAt).toISOString().slice(0, 16).replace('T', ' ')}</small>
</li>`,
  );
  return page('Mail', mails.length > 0 ? `<ul>${mails.join('\n')}</ul>` : '<p>No mail yet.</p>');
}

const outcomes = {
  PASSWORD_RESET: 'Your password has been changed',
  VERIFY_EMAIL: 'Your e-mail address has been verified',
  VERIFY_AND_CHANGE_EMAIL: 'Your new e-mail address has been confirmed',
};

/**
 * The page behind a link in a mail. It runs the link's action at once. A password reset first asks for the new
 * password.
 */
export function answerMailAction(request: HttpRequest, _path: string, cloud: Cloud): HttpResponse {
  const code = request.url.searchParams.get('oobCode') ?? undefined;
  // The form below has no `action`, so it posts back to the same address with `oobCode` still in
  // the query. The first visit has no password and gets the form, as does an empty one.
  const password = new URLSearchParams(request.body.toString()).get('password') ?? undefined;
  try {
    const { kind, email } = readMailAction(cloud, code);
    if (kind === 'PASSWORD_RESET' && !password) {
      return page(
        'Reset your password',
        `<form method="post"><p>for ${escapeHtml(email)}</p>
<input type="password" name="password" aria-label="New password" autocomplete="new-password" required autofocus>
<button>Save</button></form>`,
      );
    }
    applyMailAction(cloud, code, password);
    return page(outcomes[kind], '<p>You can go back to the app.</p>');
  } catch (error) {
    if (!(error instanceof HttpError)) throw error;
    // Only a weak password gets its own text. Every other `HttpError` code is shown as a link that
    // no longer works.
    const isWeak = error.code === 'WEAK_PASSWORD';
    const text = isWeak ? error.message : 'It has expired or was used already. Ask for a new one in the app.';
    return page(
      isWeak ? 'Choose another password' : 'This link no longer works',
      `<p>${escapeHtml(text)}</p>`,
      400,
    );
  }
}
