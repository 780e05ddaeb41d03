/*
 * Typed subscription documents for changes in shared appliances and cooks. Subscribers pass one
 * email or id, which also selects the events they receive. In the declarations, the type arguments
 * repeat the root field, the variable and the selection that `subscription` gets as strings, so
 * both sides must change together. Appliance events select plain fields, while cook events spread
 * a shared fragment.
 */
import type { TypedDocumentNode } from '@apollo/client';
import { subscription } from './define';
// Imported because it defines the fragment that events of a cook use.
import './sharing';
import type { CookJoinOrLeave, SharedDevice } from './sharingTypes';

/**
 * Document of a subscription with one variable. Subscribers only receive events that have the variable's value in the
 * field of the same name.
 */
type EventDocument<Root extends string, Variable extends string, Event> = TypedDocumentNode<
  { [Key in Root]: Event | null },
  { [Key in Variable]: string }
>;

/**
 * `accepter_email` is the filter and also part of the selection, so the event repeats the address
 * that the subscriber passed.
 */
export const OnSharedDeviceInviteCreatedDocument: EventDocument<
  'sharedDeviceInvitedByAccepter',
  'accepter_email',
  Pick<SharedDevice, 'shared_device_id' | 'device_id' | 'accepter_email'>
> = subscription('onSharedDeviceInviteCreated', {
  variables: { accepter_email: 'String!' },
  field: 'sharedDeviceInvitedByAccepter',
  select: ['shared_device_id', 'device_id', 'accepter_email'],
});

/**
 * Follows a single sharing by its id, so a view with several sharings needs one subscription for
 * each. `ID!` and `String!` are both `string` in TypeScript, so the compiler doesn't notice if an
 * email is passed here.
 */
export const OnSharedDeviceRemovedDocument: EventDocument<
  'sharedDeviceRemoved',
  'shared_device_id',
  Pick<SharedDevice, 'shared_device_id'>
> = subscription('onSharedDeviceRemoved', {
  variables: { shared_device_id: 'ID!' },
  field: 'sharedDeviceRemoved',
  select: ['shared_device_id'],
});

/**
 * `ByRequester` names the field that filters the events. The accepter responds, and the requester
 * hears of it.
 */
export const OnSharedDeviceAcceptedByRequesterDocument: EventDocument<
  'sharedDeviceAcceptedByRequester',
  'requester_email',
  Pick<SharedDevice, 'shared_device_id' | 'requester_email' | 'accepter_email' | 'device_id' | 'status'>
> = subscription('onSharedDeviceAcceptedByRequester', {
  variables: { requester_email: 'String!' },
  field: 'sharedDeviceAcceptedByRequester',
  select: ['shared_device_id', 'requester_email', 'accepter_email', 'device_id', 'status'],
});

/**
 * The event returns just the id that the subscriber passed in. It is a signal, and details of the
 * request must come from elsewhere.
 */
export const OnDeviceRequestCreatedDocument: EventDocument<
  'sharedDeviceInvitedByDevice',
  'device_id',
  Pick<SharedDevice, 'device_id'>
> = subscription('onDeviceRequestCreated', {
  variables: { device_id: 'ID!' },
  field: 'sharedDeviceInvitedByDevice',
  select: ['device_id'],
});

/**
 * The part that both change events have in common. Each adds the email that it is filtered by.
 * `permission` can be null here, as in `SharedDevice`.
 */
type Change = Pick<SharedDevice, 'shared_device_id' | 'status' | 'device_id' | 'permission' | 'owner_id'>;

/**
 * An account can be the accepter of one sharing and the requester of another, so following all its
 * changes takes this subscription and the next one.
 */
export const OnSharedDeviceChangedByAccepterDocument: EventDocument<
  'sharedDeviceChangedByAccepter',
  'accepter_email',
  Change & Pick<SharedDevice, 'accepter_email'>
> = subscription('onSharedDeviceChangedByAccepter', {
  variables: { accepter_email: 'String!' },
  field: 'sharedDeviceChangedByAccepter',
  select: ['shared_device_id', 'status', 'device_id', 'accepter_email', 'permission', 'owner_id'],
});

export const OnSharedDeviceChangedByRequesterDocument: EventDocument<
  'sharedDeviceChangedByRequester',
  'requester_email',
  Change & Pick<SharedDevice, 'requester_email'>
> = subscription('onSharedDeviceChangedByRequester', {
  variables: { requester_email: 'String!' },
  field: 'sharedDeviceChangedByRequester',
  select: ['shared_device_id', 'status', 'device_id', 'requester_email', 'permission', 'owner_id'],
});

/**
 * Selects no `status`, unlike the accepted event: the arrival of the event itself says that the
 * sharing was rejected.
 */
export const OnSharedDeviceRejectedByRequesterDocument: EventDocument<
  'sharedDeviceRejectedByRequester',
  'requester_email',
  Pick<SharedDevice, 'shared_device_id' | 'requester_email'>
> = subscription('onSharedDeviceRejectedByRequester', {
  variables: { requester_email: 'String!' },
  field: 'sharedDeviceRejectedByRequester',
  select: ['shared_device_id', 'requester_email'],
});

/**
 * The spread refers to the GraphQL fragment. The TypeScript interface of the same name is
 * separate, so a field added to one must also be added to the other.
 */
export const OnCookJoinedDocument: EventDocument<'cookJoined', 'cooking_history_id', CookJoinOrLeave> =
  subscription('onCookJoined', {
    variables: { cooking_history_id: 'ID!' },
    field: 'cookJoined',
    select: ['...CookJoinOrLeave'],
  });

export const OnCookLeftDocument: EventDocument<'cookLeft', 'cooking_history_id', CookJoinOrLeave> =
  subscription('onCookLeft', {
    variables: { cooking_history_id: 'ID!' },
    field: 'cookLeft',
    select: ['...CookJoinOrLeave'],
  });
