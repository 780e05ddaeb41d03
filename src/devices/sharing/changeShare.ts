import type { ApolloClient, OperationVariables, TypedDocumentNode } from '@apollo/client';
import {
  GetSharedDeviceDocument,
  SharedDeviceAcceptDocument,
  SharedDeviceRejectDocument,
  SharedDeviceRemoveDocument,
} from '@/cloud/graphql/documents/sharing';
import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { PersonLeftError } from '@/cloud/graphql/links/personLinks';
import { isLiveShare } from './shareRecord';

/** By the change that is asked for: whether a share is already as it would make it. */
const goals = new Map<unknown, (share: SharedDevice | null) => boolean>([
  [SharedDeviceAcceptDocument, (share) => share?.status === SharedDeviceStatus.Accepted],
  // One that has run out can't be declined any more, and needn't.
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
 * Asks the sharing service for a change, and throws why it could not be made. A refusal is none where the share is as it was
 * wanted: another phone was quicker, or the client has sent the change twice because the first answer got lost.
 */
export async function changeShare<Data, Variables extends OperationVariables>(
  client: ApolloClient,
  mutation: TypedDocumentNode<Data, Variables>,
  variables: Variables,
): Promise<void> {
  try {
    await client.mutate({ mutation: mutation as TypedDocumentNode<Data, OperationVariables>, variables });
  } catch (failure) {
    // The next person's phone knows nothing of it, which reads as if it were done.
    if (failure instanceof PersonLeftError || !(await isReached(client, mutation, variables))) throw failure;
  }
}
