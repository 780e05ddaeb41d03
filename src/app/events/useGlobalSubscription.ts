/*
 * Keeps the user's shared appliances up to date with sharing events from the cloud. watchSharing
 * follows the email address of the signed-in user and replaces the running subscriptions when it
 * changes. For each address, subscribe loads the GraphQL modules, opens five subscriptions and
 * passes their events to handlers, which dispatch a sync or a change of role. Its `stops` list
 * gathers what must be undone, and the function it returns works through that list.
 */
import type { OperationVariables, TypedDocumentNode } from '@apollo/client';
import { useEffect } from 'react';
import { loadWithRetry } from '@/base/loadWithRetry';
import { graphqlLog } from '@/base/log';
import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { SharedDevicePermission, SharedDeviceStatus } from '@/cloud/graphql/enums';
import { resetRoot } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { splash } from '@/platform/splash';
import { type AppStore, getStore } from '@/state/access/store';
import { watchState } from '@/state/access/watchState';
import { userEmailSelector, userIdSelector } from '@/state/auth/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import { screenLocationSelector } from '@/state/screen/selectors';

const { syncSharedDevices, updateDevice } = deviceActionCreators;

/**
 * The fields changeRole needs, which the change events for accepter and requester have in common.
 */
type Change = Pick<SharedDevice, 'status' | 'device_id' | 'permission' | 'owner_id'>;

/**
 * Loads an appliance that its owner has just allowed the user to use. If the screen for requesting access is still
 * open, replaces it with the Cook Control tab, which shows the new appliance.
 */
function handleAccessGranted({ dispatch, getState }: AppStore): void {
  if (screenLocationSelector(getState()) === SCREENS.REQUEST_DEVICE_ACCESS) {
    const tabs = { index: 0, routes: [{ name: SCREENS.COOK_CONTROL }] };
    resetRoot({ index: 0, routes: [{ name: SCREENS.MAIN, state: tabs }] });
  }
  dispatch(syncSharedDevices({ shouldReconnectIot: true }));
}

/** Opens an invitation if the user is choosing an appliance to add. Does nothing on other screens. */
function offerInvitation({ dispatch, getState }: AppStore): void {
  if (screenLocationSelector(getState()) !== SCREENS.SELECT_DEVICE) return;
  dispatch(syncSharedDevices({ shouldNavigate: true }));
}

function changeRole({ dispatch, getState }: AppStore, change: Change | null | undefined): void {
  // A missing change has no status and ends here too, so the lines below can rely on `change`.
  if (change?.status !== SharedDeviceStatus.Accepted) return;
  // The user owns this appliance, so the permission in the event describes someone else's access.
  if (change.owner_id === userIdSelector(getState())) return;
  const deviceId = change.device_id ?? '';
  // Without a permission the user gets the lesser role: null becomes VIEW, while CONTROL stays
  // CONTROL.
  const role = change.permission ?? SharedDevicePermission.View;
  // If the appliance isn't on this phone yet, the user has accepted the invitation on another phone. Load the
  // appliance.
  if (!uniqueDevicesSelector(getState())[deviceId]) dispatch(syncSharedDevices({ shouldReconnectIot: true }));
  else dispatch(updateDevice({ deviceId, device: { role } }));
}

/**
 * Returns the stop function at once, while `start` is still loading. Stopping must therefore work
 * both before and after the subscriptions exist.
 */
function subscribe(store: AppStore, email: string): () => void {
  const stops: (() => void)[] = [];
  let isStopped = false;

  async function start(): Promise<void> {
    await splash.hidden;
    const [{ graphqlClient }, { onRealtimeReconnect }, { refetchSharedDevices }, events] =
      await loadWithRetry(() =>
        Promise.all([
          import('@/cloud/graphql/client'),
          import('@/cloud/graphql/links/realtimeLink'),
          import('@/cloud/graphql/refetchSharedDevices'),
          import('@/cloud/graphql/documents/sharingEvents'),
        ]),
      );
    // If the user signed out during loading, the stop function has already run through an empty
    // list. Without this check, subscriptions would open that nothing closes.
    if (isStopped) return;

    function listen<Data, Variables extends OperationVariables>(
      query: TypedDocumentNode<Data, Variables>,
      variables: Variables,
      react?: (data: Data | null | undefined) => void,
    ): void {
      const subscription = graphqlClient
        .subscribe<Data, OperationVariables>({ query, variables, fetchPolicy: 'network-only' })
        .subscribe({
          next({ data, error }) {
            // Ignore a refused subscription. The client has already logged the error.
            if (error) return;
            react?.(data as Data | null | undefined);
            // Runs after each event without an error, even if the handler did nothing, such as for
            // an invitation on another screen.
            refetchSharedDevices(graphqlClient);
          },
        });
      stops.push(() => subscription.unsubscribe());
    }

    // Events sent during an interruption don't arrive later, so a reconnection syncs everything
    // instead.
    stops.push(
      onRealtimeReconnect(() => {
        store.dispatch(syncSharedDevices({ shouldReconnectIot: true }));
        refetchSharedDevices(graphqlClient);
      }),
    );
    // The user can be on either side of a share: accepter for appliances offered to them,
    // requester for those they asked for.
    const accepter = { accepter_email: email };
    const requester = { requester_email: email };
    listen(events.OnSharedDeviceInviteCreatedDocument, accepter, () => offerInvitation(store));
    listen(events.OnSharedDeviceAcceptedByRequesterDocument, requester, () => handleAccessGranted(store));
    listen(events.OnSharedDeviceChangedByAccepterDocument, accepter, (data) =>
      changeRole(store, data?.sharedDeviceChangedByAccepter),
    );
    listen(events.OnSharedDeviceChangedByRequesterDocument, requester, (data) =>
      changeRole(store, data?.sharedDeviceChangedByRequester),
    );
    // Has no handler: a rejection dispatches nothing and only refetches the shares.
    listen(events.OnSharedDeviceRejectedByRequesterDocument, requester);
  }

  // Nothing awaits `start`, so a failure must be caught here. The app then goes on without sharing
  // events.
  start().catch((error) => graphqlLog.error('Sharing events can not be received:', error));
  return () => {
    // Set before the list is processed, so a `start` that is still loading gives up when it
    // continues.
    isStopped = true;
    for (const stop of stops) stop();
  };
}

export function watchSharing(store: AppStore): () => void {
  let stop: (() => void) | undefined;
  const follow = (email: string | undefined) => {
    // The old subscriptions end before new ones start, so events for two addresses never mix.
    // Without an address, as after signing out, none are opened.
    stop?.();
    stop = email ? subscribe(store, email) : undefined;
  };
  const stopWatching = watchState(store, userEmailSelector, follow);
  // Covers a user who is signed in already, for whom no change of address would follow.
  follow(userEmailSelector(store.getState()));
  return () => {
    // Ends the watching first, so no change of address can open subscriptions after the last ones
    // are stopped.
    stopWatching();
    stop?.();
  };
}

export function useGlobalSubscription(): void {
  useEffect(() => watchSharing(getStore()), []);
}
