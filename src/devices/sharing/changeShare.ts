import type { ApolloClient, OperationVariables, TypedDocumentNode } from '@apollo/client';
import {
  GetSharedDeviceDocument,
  SharedDeviceAcceptDocument,
  SharedDeviceRejectDocument,
  SharedDeviceRemoveDocument,
} from '@/cloud/graphql/documents/sharing';
import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { SignedOutError } from '@/cloud/graphql/links/userLinks';
import { isLiveShare } from './shareRecord';

/**
 * Functions that check whether a share is already in the state that a change would lead to, keyed by the change's
 * request.
 */
const goals = new Map<unknown, (share: SharedDevice | null) => boolean>([
  [SharedDeviceAcceptDocument, (share) => share?.status === SharedDeviceStatus.Accepted],
  // An expired invitation also counts as declined. The service would refuse to decline it.
  [SharedDeviceRejectDocument, (share) => share === null || !isLiveShare(share, Date.now())],
  [SharedDeviceRemoveDocument, (share) => share === null],
]);

async function isReached(client: ApolloClient, mutation: unknown, { shared_device_id }: OperationVariables) {
  const goal = goals.get(mutation);
  if (!goal || !shared_device_id) return false;
  try {
    const query = GetSharedDeviceDocument;
    const { data } = await client.query({ query, variables: { shared_device_id }, fetchPolicy: 'no-cache' });
    return data !== undefined && goal(data.sharedDevice);
  } catch {
    return false;
  }
}

/**
 * Requests a change from the sharing service. Throws if it fails. A refusal is ignored if the share is already in the
 * wanted state: another phone may have been faster, or the request was sent twice because the first response was lost.
 */
export async function changeShare<Data, Variables extends OperationVariables>(
  client: ApolloClient,
  mutation: TypedDocumentNode<Data, Variables>,
  variables: Variables,
): Promise<void> {
  try {
    await client.mutate({ mutation: mutation as TypedDocumentNode<Data, OperationVariables>, variables });
  } catch (failure) {
    // Report the failure if another user has signed in. The share isn't visible to them, so it would look as if the
    // change had been made.
    if (failure instanceof SignedOutError || !(await isReached(client, mutation, variables))) throw failure;
  }
}
