/** As texts write it that no translation covers. */
export const APP_NAME = 'Torvel®';
