/*
 * Covers sharing a device between users and joining or leaving a cook. A share can begin as an
 * invitation by email or as a request for a device; accepting, rejecting, changing and removing it
 * then work with its `shared_device_id`. The two queries load full shares through one fragment,
 * while the mutations on shares answer with a few fields each. Joining and leaving a cook use ids
 * of their own and share one answer.
 */
import type { TypedDocumentNode } from '@apollo/client';
import type { SharedDevicePermission, SharedDeviceStatus } from '@/cloud/graphql/enums';
import { fragment, mutation, query } from './define';
import type { CookJoinOrLeave, SharedDevice } from './sharingTypes';

declare module './selections' {
  interface Fragments {
    /**
     * The device of a share can be null, and `keyof` finds no fields in a type that includes null,
     * so null is removed here.
     */
    SharedDevicesDevice: NonNullable<SharedDevice['device']>;
    SharedDevices: SharedDevice;
    /**
     * Lists just the id, although the fragment selects more. `RequireAllFields` reports fields
     * that a selection lacks, not extra ones, so this compiles, but code typed by this entry sees
     * the id alone.
     */
    Invitation: { invitation_id: string };
    UserDevicesUpdate: { user_device_id: string };
    CookJoinOrLeave: CookJoinOrLeave;
  }
}

/**
 * Shared by the accepter, requester and owner of a share and the user of an invitation. A field
 * added here is requested for all of them. As a constant tuple it can be used whole or spread into
 * a longer list, as for the owner with `cognito_id`.
 */
const person = ['email', 'first_name', 'last_name'] as const;
const profile = ['display_picture', 'username'] as const;

export const SharedDevicesDeviceFragmentDoc = fragment('SharedDevicesDevice', 'Device', [
  'device_id',
  'serial_number',
  'name',
  'model_number',
  'model_variant',
  { model: ['category_id', 'model_number'] },
  'hw_version',
  'manifest_version',
  'esp_version',
]);

/**
 * Names three roles: owner, requester and accepter. Each has a record with email and name and a
 * separate profile with username and picture, because these come from different fields.
 */
export const SharedDevicesFragmentDoc = fragment('SharedDevices', 'SharedDevice', [
  { accepter: person },
  'accepter_email',
  'accepter_id',
  { accepter_profile: profile },
  'device_id',
  { device: ['...SharedDevicesDevice'] },
  'owner_id',
  'permission',
  { requester: person },
  'requester_email',
  'requester_id',
  { requester_profile: profile },
  { owner_profile: profile },
  { owner: ['cognito_id', ...person] },
  'shared_device_id',
  'status',
  'expired_at',
  'created_at',
]);

/**
 * The profile adds `user_id` to the shared list, which the profiles in a share do without.
 */
export const InvitationFragmentDoc = fragment('Invitation', 'Invitation', [
  'invitation_id',
  'status',
  'user_id',
  'email',
  'expires_at',
  'receiver_user_id',
  { user: person },
  { profile: [...profile, 'user_id'] },
  {
    user_device: [
      'status',
      'role',
      'device_id',
      { device: ['name', { model: ['category_id'] }, 'model_number'] },
    ],
  },
]);

export const UserDevicesUpdateFragmentDoc = fragment('UserDevicesUpdate', 'UserDevice', [
  'user_device_id',
  'status',
  'user_id',
  'role',
  'device_id',
  'updated_by',
  'created_at',
]);

/**
 * The outer record belongs to one user's part in a cook. The list inside covers the users of that
 * cook with their own `status`, so a single answer is enough to show who takes part.
 */
export const CookJoinOrLeaveFragmentDoc = fragment('CookJoinOrLeave', 'CookingHistoryUser', [
  'cooking_history_user_id',
  'cooking_history_id',
  'user_id',
  'status',
  {
    cooking_history: [
      { cooking_history_users: [{ profile: ['username', 'display_picture'] }, 'status'] },
      'type',
    ],
  },
]);

/**
 * `status` can be a single value or a list, because GraphQL turns a single value for a list
 * variable into a list of one. Note that the page flag is called `has_after` here, not `has_more`
 * as in the home feed.
 */
export const GetSharedDevicesDocument: TypedDocumentNode<
  {
    sharedDevices: {
      after: string | null;
      has_after: boolean | null;
      total: number | null;
      shared_devices: SharedDevice[] | null;
    } | null;
  },
  { status?: SharedDeviceStatus | SharedDeviceStatus[] }
> = query('GetSharedDevices', {
  variables: { status: '[SharedDeviceStatus]' },
  field: 'sharedDevices',
  select: ['after', 'has_after', 'total', { shared_devices: ['...SharedDevices'] }],
});

/**
 * Serves as the variables of operations on an existing share, and also as the answer when one is
 * removed.
 */
interface ShareId {
  shared_device_id: string;
}

export const GetSharedDeviceDocument: TypedDocumentNode<{ sharedDevice: SharedDevice | null }, ShareId> =
  query('GetSharedDevice', {
    variables: { shared_device_id: 'ID!' },
    field: 'sharedDevice',
    select: ['...SharedDevices'],
  });

/**
 * `arguments` names the same three values as `variables` in a different order. GraphQL matches
 * arguments by name, so the order has no effect on the result.
 */
export const SendDeviceSharingInviteDocument: TypedDocumentNode<
  { sharedDeviceInvite: Pick<SharedDevice, 'shared_device_id' | 'device_id' | 'accepter_email'> | null },
  { device_id: string; permission: SharedDevicePermission; email: string }
> = mutation('SendDeviceSharingInvite', {
  variables: { device_id: 'ID!', permission: 'SharedDevicePermission!', email: 'String!' },
  field: 'sharedDeviceInvite',
  arguments: ['device_id', 'email', 'permission'],
  select: ['shared_device_id', 'device_id', 'accepter_email'],
});

/**
 * Needs just the device; the answer tells whose email address the request went to. It has no
 * `shared_device_id`, so code that goes on to work with the share has to load it first.
 */
export const SendDeviceSharingRequestDocument: TypedDocumentNode<
  { sharedDeviceRequest: Pick<SharedDevice, 'device_id' | 'accepter_email' | 'requester_email'> | null },
  { device_id: string }
> = mutation('SendDeviceSharingRequest', {
  variables: { device_id: 'ID!' },
  field: 'sharedDeviceRequest',
  select: ['device_id', 'accepter_email', 'requester_email'],
});

/**
 * Common answer to accepting and rejecting. It already includes null, so the result types below
 * don't add it again.
 */
type ShareResponse = Pick<
  SharedDevice,
  'shared_device_id' | 'device_id' | 'accepter_email' | 'requester_email'
> | null;

/**
 * `permission` may be left out here, as its GraphQL type has no `!`. `UpdateRole` requires it.
 */
export const SharedDeviceAcceptDocument: TypedDocumentNode<
  { sharedDeviceAccept: ShareResponse },
  ShareId & { permission?: SharedDevicePermission }
> = mutation('SharedDeviceAccept', {
  variables: { shared_device_id: 'ID!', permission: 'SharedDevicePermission' },
  field: 'sharedDeviceAccept',
  select: ['shared_device_id', 'device_id', 'accepter_email', 'requester_email'],
});

export const SharedDeviceRejectDocument: TypedDocumentNode<{ sharedDeviceReject: ShareResponse }, ShareId> =
  mutation('SharedDeviceReject', {
    variables: { shared_device_id: 'ID!' },
    field: 'sharedDeviceReject',
    select: ['shared_device_id', 'device_id', 'accepter_email', 'requester_email'],
  });

/**
 * Answers with the id alone, which is enough to find the share in a list and drop it.
 */
export const SharedDeviceRemoveDocument: TypedDocumentNode<{ sharedDeviceRemove: ShareId | null }, ShareId> =
  mutation('SharedDeviceRemove', {
    variables: { shared_device_id: 'ID!' },
    field: 'sharedDeviceRemove',
    select: ['shared_device_id'],
  });

/**
 * Changes the permission of an existing share. Besides the new permission, the answer repeats the
 * share's status, device and owner, so a view can update its entry without loading the share
 * again.
 */
export const UpdateRoleDocument: TypedDocumentNode<
  {
    sharedDeviceUpdate: Pick<
      SharedDevice,
      | 'shared_device_id'
      | 'status'
      | 'device_id'
      | 'permission'
      | 'requester_email'
      | 'accepter_email'
      | 'owner_id'
    > | null;
  },
  ShareId & { permission: SharedDevicePermission }
> = mutation('UpdateRole', {
  variables: { permission: 'SharedDevicePermission!', shared_device_id: 'ID!' },
  field: 'sharedDeviceUpdate',
  arguments: ['shared_device_id', 'permission'],
  select: [
    'shared_device_id',
    'status',
    'device_id',
    'permission',
    'requester_email',
    'accepter_email',
    'owner_id',
  ],
});

/**
 * Joining also takes a `client_id`, which leaving doesn't need. Both answers have the same shape,
 * so the same code can handle them.
 */
export const CookJoinDocument: TypedDocumentNode<
  { cookJoin: CookJoinOrLeave | null },
  { client_id: string; cooking_history_id: string }
> = mutation('CookJoin', {
  variables: { client_id: 'ID!', cooking_history_id: 'ID!' },
  field: 'cookJoin',
  select: ['...CookJoinOrLeave'],
});

export const CookLeaveDocument: TypedDocumentNode<
  { cookLeave: CookJoinOrLeave | null },
  { cooking_history_id: string }
> = mutation('CookLeave', {
  variables: { cooking_history_id: 'ID!' },
  field: 'cookLeave',
  select: ['...CookJoinOrLeave'],
});
