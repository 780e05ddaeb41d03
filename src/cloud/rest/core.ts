import { operation } from './operation';

export const CoreApi = {
  getDefaultMtuDevices: operation({ method: 'GET', path: '/default_mtu_devices' }),
};
