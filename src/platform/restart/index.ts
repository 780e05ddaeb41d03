import { reloadAppAsync } from 'expo';
import type { Restart } from './types';

export const { restartApp }: Restart = { restartApp: () => reloadAppAsync() };
