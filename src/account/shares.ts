import { SharedDeviceStatus } from '@/cloud/graphql/enums';

/** Who shares which appliance with whom, also where an answer is still awaited. The cache may not know of the latest. */
export async function readShares() {
  const [{ graphqlClient }, { GetSharedDevicesDocument }] = await Promise.all([
    import('@/cloud/graphql/client'),
    import('@/cloud/graphql/documents/sharing'),
  ]);
  const { data } = await graphqlClient.query({
    query: GetSharedDevicesDocument,
    variables: { status: [SharedDeviceStatus.Accepted, SharedDeviceStatus.Pending] },
    fetchPolicy: 'network-only',
  });
  return data?.sharedDevices?.shared_devices ?? [];
}
