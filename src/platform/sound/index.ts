/*
 * Lets videos start with sound at any time on phones.
 */
import type { Sound } from './types';

export const { mayPlaySound }: Sound = { mayPlaySound: () => true };
