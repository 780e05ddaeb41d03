export const BT_NOT_CONNECTED = 'Please connect to Bluetooth to enable file transfer';
export const FIRMWARE_UPDATE_NEEDED = 'Please update firmware to enable file transfer';

export const DESCRIPTION = [
  'This will factory reset the device after the file transfer.',
  "Please make sure you don't have any cooking session running on the device.",
  'Please do not turn off the device and start in the foreground of the app during the process.',
].join('\n\n');
export const FILE_TRANSFER_SUCCESS_MESSAGE = 'Config file transfer successfully, factory resetting ...';
export const modalData = { title: 'Are you sure?', description: 'This will factory reset the device.' };
