/** Brand name in texts that aren't translated. */
export const APP_NAME = 'Torvel®';
