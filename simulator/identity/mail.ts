/*
 * Stores sent mails as records with a random id and the cloud's time, and lists them for reading.
 * `readMail` lowers only the address asked for, so `to` must arrive here in lower case.
 */
import { randomUUID } from 'node:crypto';
import type { Cloud } from '../cloud.ts';

interface Mail {
  id: string;
  to: string;
  subject: string;
  link: string;
  sentAt: number;
}

const mailsOf = (cloud: Cloud) => cloud.store.records<Mail>('mail');

export function sendMail(cloud: Cloud, mail: Pick<Mail, 'to' | 'subject' | 'link'>) {
  const id = randomUUID();
  mailsOf(cloud).put(id, { ...mail, id, sentAt: cloud.now() });
}

/** Mails to an address, or all mails. The newest comes first. */
export const readMail = (cloud: Cloud, to?: string) =>
  mailsOf(cloud)
    .all()
    .reverse()
    .filter((mail) => to === undefined || mail.to === to.toLowerCase());
