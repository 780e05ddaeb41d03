import type { Restart } from './types';

export const restart: Restart = { restartApp: async () => window.location.reload() };
