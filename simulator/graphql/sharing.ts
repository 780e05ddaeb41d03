/*
 * Lets owners share their appliances with other users, by an invitation from the owner or a
 * request from somebody else. Both paths end in `requestShare`, which stores a pending share,
 * publishes events and notifies the user who has to answer. Accepting or rejecting goes through
 * `findPendingInvitation` and `change`, and an accepted share then lets `maySeeAppliance` say yes.
 * The shares in the store are the common state. Events must be published under the names that the
 * subscription fields listen to.
 */
import { randomUUID } from 'node:crypto';
import type { Cloud } from '../cloud.ts';
import { checkEmail, findByEmail } from '../identity/accounts.ts';
import type { Caller } from '../identity/tokens.ts';
import { appliancesOf, categoryOf } from '../services/appliances.ts';
import { addNotice } from '../services/userActivity.ts';
import { publish, subscribe } from './events.ts';
import { profileOf, userOf } from './people.ts';
import { type RequestContext, type SchemaPart, throwGraphqlError } from './schemaPart.ts';

/**
 * Seven days in milliseconds: an invitation made on 1 January at noon ends on 8 January at noon.
 */
const VALID_MS = 7 * 24 * 3600 * 1000;

/**
 * An invitation or a request, depending on who asks. For an invitation, the owner is also the
 * requester. For a request, the owner is the one who accepts. The accepter is stored by email
 * address alone, so that somebody without an account can be invited. `permission` is null while a
 * request waits for its answer.
 */
export interface Share {
  shared_device_id: string;
  device_id: string;
  owner_id: string;
  requester_id: string;
  requester_email: string;
  accepter_email: string;
  permission: 'CONTROL' | 'VIEW' | null;
  status: 'PENDING' | 'ACCEPTED' | 'REJECTED';
  expired_at: string;
  created_at: string;
}

export const sharesOf = (cloud: Cloud) => cloud.store.records<Share>('shared devices');

/**
 * Searches all appliances by their `device_id` field. The result is undefined for an unknown id,
 * and callers rely on that.
 */
const findAppliance = (cloud: Cloud, deviceId: string) =>
  appliancesOf(cloud)
    .all()
    .find(({ device_id }) => device_id === deviceId);

/**
 * Looked up again at every use, so an invited address gets its id as soon as an account with it
 * exists. Until then, the result is null.
 */
const accepterId = (cloud: Cloud, { accepter_email }: Share) =>
  findByEmail(cloud, accepter_email)?.id ?? null;

/**
 * The checks below need no more than the account, so `maySeeAppliance` can be called without a
 * complete Caller.
 */
type CheckedUser = Pick<Caller, 'account'>;

const isAccepter = ({ accepter_email }: Share, { account }: CheckedUser) => accepter_email === account.email;

/**
 * Owner and requester are compared by id, the accepter by email address, because a share holds no
 * id for the accepter.
 */
const isPartOf = (share: Share, caller: CheckedUser) =>
  [share.owner_id, share.requester_id].includes(caller.account.id) || isAccepter(share, caller);

/**
 * Adds the nested `model` that the schema's Device type asks for. An appliance that no longer
 * exists gives null, which the nullable `device` field permits.
 */
function showDevice(cloud: Cloud, deviceId: string) {
  const appliance = findAppliance(cloud, deviceId);
  if (!appliance) return null;
  const { model_number } = appliance;
  return { ...appliance, model: { model_number, category_id: categoryOf(model_number) } };
}

/**
 * Turns a stored share into a SharedDevice of the schema. Users, profiles and the device are
 * functions, which the GraphQL library calls when a query selects the field, so a plain list of
 * shares doesn't look them up.
 */
function show(cloud: Cloud, share: Share) {
  const accepter_id = accepterId(cloud, share);
  return {
    ...share,
    accepter_id,
    accepter: () => userOf(cloud, accepter_id),
    accepter_profile: () => profileOf(cloud, accepter_id),
    requester: () => userOf(cloud, share.requester_id),
    requester_profile: () => profileOf(cloud, share.requester_id),
    owner: () => userOf(cloud, share.owner_id),
    owner_profile: () => profileOf(cloud, share.owner_id),
    device: () => showDevice(cloud, share.device_id),
  };
}

function findShare({ cloud, caller }: RequestContext, shareId: string): Share {
  const share = sharesOf(cloud).get(shareId);
  // An unknown id and a share of other people give the same error, so the answer doesn't reveal
  // whether the id exists.
  if (!share || !isPartOf(share, caller)) return throwGraphqlError('There is no such share');
  return share;
}

/** Adds the invitation or request to the notices of the user who has to answer it. */
function notify(cloud: Cloud, share: Share) {
  const user_id = accepterId(cloud, share);
  // An invited address without an account has nobody to notify. The share itself is stored all the
  // same.
  if (!user_id) return;
  const { shared_device_id, status, requester_email, device_id } = share;
  // The owner is the one to answer only if somebody else asked for access. `sharedDeviceInvite`
  // refuses the owner's own address, so an invitation doesn't look like a request here.
  const isRequest = user_id === share.owner_id;
  const name = findAppliance(cloud, device_id)?.name ?? 'an appliance';
  addNotice(cloud, {
    user_id,
    title: isRequest ? 'Access request' : 'Invitation',
    body: `${requester_email} ${isRequest ? 'would like to use' : 'shares'} ${name}.`,
    notification_data: { type: 'device_sharing', data: JSON.stringify({ shared_device_id, status }) },
  });
}

type Invitation = Pick<Share, 'device_id' | 'owner_id' | 'accepter_email' | 'permission'>;

/** Creates an invitation or a request for access, or restarts one that was answered or has expired. */
function requestShare({ cloud, caller }: RequestContext, invitation: Invitation) {
  const { id: requester_id, email: requester_email = '' } = caller.account;
  // Device, requester and accepter together identify a share. Asking again therefore finds the
  // earlier record instead of adding a second one, even if it is still pending.
  const known = sharesOf(cloud)
    .all()
    .find(
      (share) =>
        share.device_id === invitation.device_id &&
        share.requester_id === requester_id &&
        share.accepter_email === invitation.accepter_email,
    );
  if (known?.status === 'ACCEPTED') throwGraphqlError('The appliance is already shared with this account');
  const shared_device_id = known?.shared_device_id ?? randomUUID();
  // A restart keeps the id and `created_at`, but replaces the permission, the status and the end.
  // For example, a VIEW invitation of 1 January was rejected and is sent again on 5 January with
  // CONTROL: it is pending again, still created on 1 January, and now ends on 12 January.
  const share = sharesOf(cloud).put(shared_device_id, {
    ...invitation,
    shared_device_id,
    requester_id,
    requester_email,
    status: 'PENDING',
    expired_at: new Date(cloud.now() + VALID_MS).toISOString(),
    created_at: known?.created_at ?? new Date(cloud.now()).toISOString(),
  });
  // The third argument names the field of the share whose value subscribers gave to `subscribe`.
  // One event reaches the invited user, the other those who watch the appliance.
  publish(cloud, 'sharedDeviceInvitedByAccepter', 'accepter_email', share);
  publish(cloud, 'sharedDeviceInvitedByDevice', 'device_id', share);
  notify(cloud, share);
  return show(cloud, share);
}

/**
 * Stores a changed copy of a share and tells both sides. Callers must continue with the returned
 * share, because the one they passed in keeps its old values.
 */
function change({ cloud }: RequestContext, share: Share, part: Partial<Share>) {
  const changed = sharesOf(cloud).put(share.shared_device_id, { ...share, ...part });
  publish(cloud, 'sharedDeviceChangedByAccepter', 'accepter_email', changed);
  publish(cloud, 'sharedDeviceChangedByRequester', 'requester_email', changed);
  return changed;
}

/**
 * Guards both answers, accepting and rejecting. The checks run from general to specific: strangers
 * learn nothing about the share, a requester learns that somebody else has to answer, and the
 * accepter learns that it is too late.
 */
function findPendingInvitation(context: RequestContext, shareId: string): Share {
  const share = findShare(context, shareId);
  if (!isAccepter(share, context.caller))
    throwGraphqlError('Only the invited user or the owner who was asked can answer');
  // Nothing here changes the status when the time runs out, so an expired share is still stored as
  // PENDING and the clock has to be compared, too. At the exact moment of `expired_at`, it has
  // already ended.
  const hasEnded = Date.parse(share.expired_at) <= context.cloud.now();
  if (share.status !== 'PENDING' || hasEnded) throwGraphqlError('The invitation is no longer valid');
  return share;
}

/**
 * Makes the function of a subscription field whose argument is an email address. Callers can
 * subscribe to their own address and get an error for another one. `root` must equal the name
 * under which the event is published.
 */
const byEmail =
  (root: string, argument: string) =>
  (args: Record<string, string>, { cloud, caller }: RequestContext) => {
    const email = args[argument];
    return email === caller.account.email ? subscribe(cloud, root, email) : throwGraphqlError('Unauthorized');
  };

/**
 * These names are shared between the fields and the code that publishes, except that
 * `requestShare` spells out the first one. Change both places together.
 */
const invited = 'sharedDeviceInvitedByAccepter';
const accepted = 'sharedDeviceAcceptedByRequester';
const rejected = 'sharedDeviceRejectedByRequester';

/**
 * The keys of `fields` must match the root fields declared in `types`, because the library finds
 * the functions by name.
 */
export const sharing: SchemaPart = {
  types: `
    enum SharedDeviceStatus { PENDING ACCEPTED REJECTED }
    enum SharedDevicePermission { CONTROL VIEW }
    type Model { category_id: ID! model_number: String! }
    type Device {
      device_id: ID!
      serial_number: String
      name: String
      model_number: String
      model_variant: String
      model: Model
      hw_version: String
      manifest_version: String
      esp_version: String
    }
    type SharedDevice {
      shared_device_id: ID!
      device_id: ID!
      device: Device
      owner_id: ID!
      owner: User
      owner_profile: Profile
      requester_id: ID!
      requester_email: String!
      requester: User
      requester_profile: Profile
      accepter_id: ID
      accepter_email: String!
      accepter: User
      accepter_profile: Profile
      permission: SharedDevicePermission
      status: SharedDeviceStatus!
      expired_at: String
      created_at: String!
    }
    type SharedDevices { after: String has_after: Boolean total: Int shared_devices: [SharedDevice!]! }

    extend type Query {
      sharedDevices(status: [SharedDeviceStatus]): SharedDevices
      sharedDevice(shared_device_id: ID!): SharedDevice
    }
    extend type Mutation {
      sharedDeviceInvite(device_id: ID!, email: String!, permission: SharedDevicePermission!): SharedDevice
      sharedDeviceRequest(device_id: ID!): SharedDevice
      sharedDeviceAccept(shared_device_id: ID!, permission: SharedDevicePermission): SharedDevice
      sharedDeviceReject(shared_device_id: ID!): SharedDevice
      sharedDeviceRemove(shared_device_id: ID!): SharedDevice
      sharedDeviceUpdate(shared_device_id: ID!, permission: SharedDevicePermission!): SharedDevice
    }
    extend type Subscription {
      sharedDeviceInvitedByAccepter(accepter_email: String!): SharedDevice
      sharedDeviceInvitedByDevice(device_id: ID!): SharedDevice
      sharedDeviceAcceptedByRequester(requester_email: String!): SharedDevice
      sharedDeviceRejectedByRequester(requester_email: String!): SharedDevice
      sharedDeviceChangedByAccepter(accepter_email: String!): SharedDevice
      sharedDeviceChangedByRequester(requester_email: String!): SharedDevice
      sharedDeviceRemoved(shared_device_id: ID!): SharedDevice
    }`,
  fields: {
    // Without a status filter, all shares of the caller are returned. An empty filter list matches
    // none. Everything comes in one page, so there is never a cursor.
    sharedDevices({ status }, { cloud, caller }) {
      const shares = sharesOf(cloud)
        .all()
        .filter((share) => isPartOf(share, caller) && (!status || status.includes(share.status)));
      const shared_devices = shares.map((share) => show(cloud, share));
      return { after: null, has_after: false, total: shares.length, shared_devices };
    },
    sharedDevice({ shared_device_id }, { cloud, caller }) {
      const share = sharesOf(cloud).get(shared_device_id);
      // Returns null for a share that is unknown or belongs to others, whereas the mutations
      // report an error through `findShare`.
      return share && isPartOf(share, caller) ? show(cloud, share) : null;
    },
    sharedDeviceInvite({ device_id, email, permission }, context) {
      const owner_id = context.caller.account.id;
      // An unknown appliance has no owner and so fails the same comparison as one that belongs to
      // somebody else.
      if (findAppliance(context.cloud, device_id)?.owner !== owner_id)
        throwGraphqlError('This is not your appliance');
      // `checkEmail` also puts the address in lower case. This has to happen before the comparison
      // below and before the share is stored, because addresses are later compared exactly.
      const accepter_email = checkEmail(email);
      if (accepter_email === context.caller.account.email)
        throwGraphqlError('The appliance is already yours');
      return requestShare(context, { device_id, owner_id, accepter_email, permission });
    },
    sharedDeviceRequest({ device_id }, context) {
      // The empty object stands in for an unknown appliance, so that a missing appliance, a
      // missing owner and an owner without an address all end in the error below.
      const { owner } = findAppliance(context.cloud, device_id) ?? {};
      const accepter_email = userOf(context.cloud, owner ?? null)?.email;
      if (!owner || !accepter_email || owner === context.caller.account.id) {
        return throwGraphqlError('There is no other owner to ask');
      }
      // The permission stays open, because the owner chooses it when accepting.
      return requestShare(context, { device_id, owner_id: owner, accepter_email, permission: null });
    },
    sharedDeviceAccept({ shared_device_id, permission }, context) {
      const share = findPendingInvitation(context, shared_device_id);
      // Use the chosen permission only if the owner accepts. Others can't choose their own.
      const isOwner = share.owner_id === context.caller.account.id;
      // An owner who answers a request with CONTROL grants CONTROL. If the owner names nothing,
      // the request's permission is null and VIEW is used. An invited user who sends CONTROL for a
      // VIEW invitation still gets VIEW.
      const chosen = (isOwner && permission) || share.permission || 'VIEW';
      const updatedShare = change(context, share, { status: 'ACCEPTED', permission: chosen });
      // The requester gets this event in addition to the general one from `change`.
      publish(context.cloud, accepted, 'requester_email', updatedShare);
      return show(context.cloud, updatedShare);
    },
    sharedDeviceReject({ shared_device_id }, context) {
      const updatedShare = change(context, findPendingInvitation(context, shared_device_id), {
        status: 'REJECTED',
      });
      publish(context.cloud, rejected, 'requester_email', updatedShare);
      return show(context.cloud, updatedShare);
    },
    sharedDeviceRemove({ shared_device_id }, context) {
      // Read the share before removing it, because the event and the answer still need its values.
      // The owner, the requester and the accepter may all remove it, whatever its status.
      const share = findShare(context, shared_device_id);
      sharesOf(context.cloud).remove(shared_device_id);
      publish(context.cloud, 'sharedDeviceRemoved', 'shared_device_id', share);
      return show(context.cloud, share);
    },
    sharedDeviceUpdate({ shared_device_id, permission }, context) {
      const share = findShare(context, shared_device_id);
      // `findShare` has already turned strangers away, so this message reaches the other user of
      // the share.
      if (share.owner_id !== context.caller.account.id)
        throwGraphqlError('Only the owner can change the permission');
      return show(context.cloud, change(context, share, { permission }));
    },

    [invited]: byEmail(invited, 'accepter_email'),
    [accepted]: byEmail(accepted, 'requester_email'),
    [rejected]: byEmail(rejected, 'requester_email'),
    sharedDeviceChangedByAccepter: byEmail('sharedDeviceChangedByAccepter', 'accepter_email'),
    sharedDeviceChangedByRequester: byEmail('sharedDeviceChangedByRequester', 'requester_email'),
    // This event is selected by appliance instead of by address, so the right to see the appliance
    // decides.
    sharedDeviceInvitedByDevice: ({ device_id }, { cloud, caller }) =>
      maySeeAppliance({ cloud, caller }, device_id)
        ? subscribe(cloud, 'sharedDeviceInvitedByDevice', device_id)
        : throwGraphqlError('Unauthorized'),
    sharedDeviceRemoved: ({ shared_device_id }, { cloud }) =>
      subscribe(cloud, 'sharedDeviceRemoved', shared_device_id),
  },
};

/** Whether a user may see the reports of an appliance. */
export function maySeeAppliance(
  { cloud, caller }: { cloud: Cloud; caller: CheckedUser },
  deviceId: unknown,
): boolean {
  // The id may come from unchecked input, hence its type `unknown`.
  if (typeof deviceId !== 'string') return false;
  if (findAppliance(cloud, deviceId)?.owner === caller.account.id) return true;
  // A pending or rejected share gives no access. `expired_at` doesn't matter here: it limits the
  // time to answer, and an accepted share continues after it.
  return sharesOf(cloud)
    .all()
    .some((share) => share.device_id === deviceId && share.status === 'ACCEPTED' && isPartOf(share, caller));
}
