import type { Restart } from './types';

export const { restartApp }: Restart = { restartApp: async () => window.location.reload() };
