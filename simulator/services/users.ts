/*
 * Serves the signed-in user's own data: the names in the user record, the app installations
 * registered as clients, and the settings. Routes with a user id in the path first compare it with
 * the caller through `checkSelf`, whereas clients are matched by the `user_id` stored in them.
 * User records are obtained through `getOrCreateUserRecord`, which takes the email address and its
 * verification from the account. Deleting a user also touches the clients, appliances, settings
 * and account.
 */
import { randomUUID } from 'node:crypto';
import type { Cloud } from '../cloud.ts';
import { HttpError } from '../frame/http.ts';
import { route } from '../frame/rest.ts';
import type { ShapedData } from '../frame/shape.ts';
import { accountsOf } from '../identity/accounts.ts';
import type { Caller } from '../identity/tokens.ts';
import { appliancesOf } from './appliances.ts';
import { getOrCreateUserRecord, usersOf } from './userRecords.ts';

/**
 * Used for registering and for updating a client, so an update carries the same required fields as
 * a registration.
 */
const clientShape = {
  device_id: 'text',
  device_name: 'text?',
  brand: 'text?',
  manufacturer: 'text?',
  model_number: 'text?',
  system_name: 'text?',
  system_version: 'text?',
  app_version: 'text?',
  is_tablet: 'boolean',
  notification_token: 'text?',
  push_to_start_token: 'text?',
  region: 'text',
  language_code: 'text',
} as const;

/**
 * The two ids are added by the server and aren't part of the request's shape.
 */
export type Client = ShapedData<typeof clientShape> & { client_id: string; user_id: string };

export const clientsOf = (cloud: Cloud) => cloud.store.records<Client>('user clients');

interface Settings {
  notifications: Record<string, unknown>;
  shopping: Record<string, unknown>;
}

/**
 * Stored under the user's id, so there is at most one record per user.
 */
export const settingsOf = (cloud: Cloud) => cloud.store.records<Settings>('user settings');

/**
 * Must run before any data is read or changed for the id in the path, because the routes use that
 * id directly afterwards.
 */
function checkSelf(userId: string, caller: Caller) {
  if (userId !== caller.account.id) throw new HttpError(403, 'Forbidden', "This is another user's record");
}

export const users = [
  route({
    method: 'PATCH',
    path: '/users/{user_id}',
    auth: 'bearer',
    body: { first_name: 'text?', last_name: 'text?', email: 'text?', email_verified: 'boolean?' },
    handle({ params, body: { first_name, last_name, email, email_verified }, caller }, cloud) {
      checkSelf(params.user_id, caller);
      // The two names count as one change. Sending both gives a length of 1 and passes; a first
      // name with an email address gives 2, and an empty body gives 0, and both are rejected.
      const changes = [first_name ?? last_name, email, email_verified].filter((value) => value !== undefined);
      if (changes.length !== 1) {
        throw new HttpError(
          400,
          'BadRequest',
          'Change either the names, the email address or its verification',
        );
      }
      // Change only the names. The email address and whether it is verified come from the identity provider.
      const record = getOrCreateUserRecord(cloud, caller.account);
      // For a change of the email address or its verification, the answer is the record as just
      // refreshed from the account, not the values sent.
      if (first_name === undefined && last_name === undefined) return record;
      // A name that wasn't sent keeps its stored value, so the display name below is built from
      // both.
      const names = {
        first_name: first_name ?? record.first_name,
        last_name: last_name ?? record.last_name,
      };
      // Last name first, as in "Doe, Jane", the format that `getOrCreateUserRecord` splits.
      // Dropping a missing name avoids a stray comma.
      const display_name = [names.last_name, names.first_name].filter(Boolean).join(', ');
      return usersOf(cloud).put(record.user_id, { ...record, ...names, display_name });
    },
  }),
  route({
    method: 'DELETE',
    path: '/users/{user_id}',
    auth: 'bearer',
    handle({ params, caller }, cloud) {
      checkSelf(params.user_id, caller);
      for (const { client_id, user_id } of clientsOf(cloud).all()) {
        if (user_id === params.user_id) clientsOf(cloud).remove(client_id);
      }
      // Appliances outlive their owner: destructuring takes `owner` out, and the rest is stored
      // again as an appliance without one.
      for (const { owner, ...appliance } of appliancesOf(cloud).all()) {
        if (owner === params.user_id) appliancesOf(cloud).put(appliance);
      }
      settingsOf(cloud).remove(params.user_id);
      usersOf(cloud).remove(params.user_id);
      accountsOf(cloud).remove(params.user_id);
    },
  }),
  route({
    method: 'GET',
    path: '/clients',
    auth: 'bearer',
    query: { device_id: 'text?' },
    handle({ query, caller }, cloud) {
      const own = clientsOf(cloud)
        .all()
        .filter(({ user_id }) => user_id === caller.account.id);
      // Without `device_id` in the query, `undefined` is found in each list, so all of the
      // caller's clients are returned.
      return { data: own.filter(({ device_id }) => [undefined, device_id].includes(query.device_id)) };
    },
  }),
  route({
    method: 'POST',
    path: '/clients',
    auth: 'bearer',
    body: clientShape,
    handle({ body, caller }, cloud) {
      const client_id = randomUUID();
      return clientsOf(cloud).put(client_id, { ...body, client_id, user_id: caller.account.id });
    },
  }),
  route({
    method: 'PATCH',
    path: '/clients/{client_id}',
    auth: 'bearer',
    body: clientShape,
    handle({ params, body, caller }, cloud) {
      const client = clientsOf(cloud).get(params.client_id);
      // For an unknown id, the optional chaining gives `undefined`, which differs from the account
      // id, so it ends in the same 404 as another user's client.
      if (client?.user_id !== caller.account.id)
        throw new HttpError(404, 'NotFound', 'There is no such client');
      // The shape has no ids, so the client keeps its id and owner.
      return clientsOf(cloud).put(client.client_id, { ...client, ...body });
    },
  }),
  route({
    method: 'GET',
    path: '/settings',
    auth: 'bearer',
    handle({ caller }, cloud) {
      const settings = settingsOf(cloud).get(caller.account.id);
      // The answer is a list even though a user has one record at most; it is empty until settings
      // are first saved.
      return settings ? [settings] : [];
    },
  }),
  route({
    method: 'PUT',
    path: '/settings/{user_id}',
    auth: 'bearer',
    body: { notifications: 'record', shopping: 'record' },
    handle({ params, body, caller }, cloud) {
      checkSelf(params.user_id, caller);
      // Replaces the whole record instead of merging, so the body has to contain both groups of
      // settings.
      return settingsOf(cloud).put(params.user_id, body);
    },
  }),
];
