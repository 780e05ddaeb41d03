import { operation } from '@/cloud/rest/operation';

/** The app sends no requests to this service. */
export const CoreApi = {
  getDefaultMtuDevices: operation({ method: 'GET', path: '/default_mtu_devices' }),
};
