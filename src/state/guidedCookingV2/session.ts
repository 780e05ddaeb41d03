/*
 * Builds the initial state of a recipe session, with its progress and timers derived from the
 * normalized document, and the record of a newly linked appliance.
 */
import { randomUuid } from '@/base/randomIds';
import { normalizeRecipe } from './normalizeRecipe';
import { createStepProgress, createTimers, generateRecipeId } from './steps';
import type { GuidedCookingV2Device, GuidedCookingV2Session } from './types';

export const linkDevice = (
  deviceId: string,
  modelNumber: string,
  connectionStatus: GuidedCookingV2Device['connectionStatus'],
): GuidedCookingV2Device => ({ deviceId, modelNumber, connectionStatus, cookingStatus: 'idle' });

export function createGuidedCookingV2Session(recipe: object, deviceId?: string): GuidedCookingV2Session {
  const now = Date.now();
  const read = normalizeRecipe(recipe);
  return {
    id: randomUuid(),
    recipeId: generateRecipeId(read, now),
    recipe,
    status: 'active',
    currentStepNumber: 1,
    stepProgress: createStepProgress(read),
    timers: createTimers(read),
    startedAt: now,
    ...(deviceId && { connectedDevice: linkDevice(deviceId, '', 'disconnected') }),
  };
}
