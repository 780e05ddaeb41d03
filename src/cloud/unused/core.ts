import { operation } from '@/cloud/rest/operation';

/** No request of the app goes to this service. */
export const CoreApi = {
  getDefaultMtuDevices: operation({ method: 'GET', path: '/default_mtu_devices' }),
};
