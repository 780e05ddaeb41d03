/*
 * Sends mails with links that reset a password or verify or change an email address, and later
 * runs what a link stands for. `mailAction` stores an action under a random code and mails the
 * code in a link. `readMailAction` checks a code without using it up, and `applyMailAction`
 * changes the account and then removes the code.
 */
import { randomBytes } from 'node:crypto';
import type { Cloud } from '../cloud.ts';
import { HttpError } from '../frame/http.ts';
import {
  type Account,
  accountsOf,
  checkEmail,
  checkFreeEmail,
  findByEmail,
  getPasswordChange,
  getSessionEndChange,
  updateAccount,
} from './accounts.ts';
import { sendMail } from './mail.ts';

const HOUR_MS = 3_600_000;

/** What the links in mails do, by their name in requests. */
const kinds = {
  PASSWORD_RESET: { mode: 'resetPassword', subject: 'Reset your password', lifeMs: HOUR_MS },
  VERIFY_EMAIL: { mode: 'verifyEmail', subject: 'Verify your e-mail address', lifeMs: 72 * HOUR_MS },
  VERIFY_AND_CHANGE_EMAIL: {
    mode: 'verifyAndChangeEmail',
    subject: 'Confirm your new e-mail address',
    lifeMs: 72 * HOUR_MS,
  },
} as const;

type ActionKind = keyof typeof kinds;
/**
 * `hasOwn` refuses inherited names such as "toString", which `in` would accept.
 */
export const isMailActionKind = (name: unknown): name is ActionKind =>
  typeof name === 'string' && Object.hasOwn(kinds, name);

/**
 * A mailed code and what it may do. `email` is the account's address at the time of mailing, and
 * `newEmail` is set only for a change of address.
 */
interface Action {
  code: string;
  kind: ActionKind;
  accountId: string;
  email: string;
  newEmail?: string;
  expiresAt: number;
}

const actionsOf = (cloud: Cloud) => cloud.store.records<Action>('mailed actions');

function mailAction(cloud: Cloud, kind: ActionKind, account: Account, newEmail?: string) {
  const { mode, subject, lifeMs } = kinds[kind];
  // Throws for an account without an address before anything is stored.
  const email = checkEmail(account.email);
  const code = randomBytes(24).toString('base64url');
  actionsOf(cloud).put(code, {
    code,
    kind,
    accountId: account.id,
    email,
    newEmail,
    expiresAt: cloud.now() + lifeMs,
  });
  const link = `${cloud.url}/__/auth/action?${new URLSearchParams({ mode, oobCode: code, lang: 'en' })}`;
  // A change of address is mailed to the new address, because opening the link proves access to
  // it. The returned address is still the current one.
  sendMail(cloud, { to: newEmail ?? email, subject, link });
  return email;
}

export function mailPasswordReset(cloud: Cloud, email: string | undefined) {
  const account = findByEmail(cloud, checkEmail(email));
  if (!account) throw new HttpError(400, 'EMAIL_NOT_FOUND');
  return mailAction(cloud, 'PASSWORD_RESET', account);
}

export const mailVerification = (cloud: Cloud, account: Account) =>
  mailAction(cloud, 'VERIFY_EMAIL', account);

export const mailEmailChange = (cloud: Cloud, account: Account, newEmail: string | undefined) =>
  mailAction(cloud, 'VERIFY_AND_CHANGE_EMAIL', account, checkFreeEmail(cloud, newEmail));

export function readMailAction(cloud: Cloud, code: string | undefined): Action {
  if (!code) throw new HttpError(400, 'MISSING_OOB_CODE');
  const action = actionsOf(cloud).get(code);
  if (!action) throw new HttpError(400, 'INVALID_OOB_CODE');
  // A reset mailed at 12:00 works until just before 13:00.
  if (action.expiresAt <= cloud.now()) throw new HttpError(400, 'EXPIRED_OOB_CODE');
  return action;
}

/** Runs the action of a code from a mail. Each code works once. A password reset also needs the new password. */
export function applyMailAction(cloud: Cloud, code: string | undefined, password?: string): Account {
  const action = readMailAction(cloud, code);
  const account = accountsOf(cloud).get(action.accountId);
  if (!account) throw new HttpError(400, 'USER_NOT_FOUND');
  // Change the account before removing the code. If the new password is too short, `changeOf`
  // throws and the same link can be tried again.
  const changed = updateAccount(cloud, account, changeOf(cloud, account, action, password));
  actionsOf(cloud).remove(action.code);
  return changed;
}

function changeOf(
  cloud: Cloud,
  account: Account,
  action: Action,
  password: string | undefined,
): Partial<Account> {
  switch (action.kind) {
    // Clearing `failures` also lifts the lock after too many wrong passwords.
    case 'PASSWORD_RESET':
      if (!password) throw new HttpError(400, 'MISSING_PASSWORD');
      // Mark the email address as verified, because whoever can read the mail owns it.
      return {
        ...getPasswordChange(account, password),
        emailVerified: true,
        failures: undefined,
        ...getSessionEndChange(cloud),
      };
    case 'VERIFY_EMAIL':
      return { emailVerified: true };
    case 'VERIFY_AND_CHANGE_EMAIL':
      // Check the address again, because another account may have taken it since the mail was
      // sent.
      return {
        email: checkFreeEmail(cloud, action.newEmail),
        emailVerified: true,
        ...getSessionEndChange(cloud),
      };
  }
}
