import { expect, test } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import type { DeviceRecord } from '@/state/device/types';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import type { DocumentCook } from '@/state/guidedCookingV2/record';
import { guidedCookingV2Actions } from '@/state/guidedCookingV2/slice';
import type { slices } from '@/state/slices';
import { startTestStore } from '@/testing/testStore';
import { processActionCreators } from './actions';
import { findActiveCookId, getCookEndScope, getEndRecipeOrCookAction } from './ending';

const type = COOKING_CATEGORY.GUIDED_COOKING;
const createCooker = (device: DeviceRecord = {}): DeviceRecord => ({
  device_id: 'it',
  device: { model_number: 'TP21-6-WIFI' },
  ...device,
});
const oven = (session_id?: string): DeviceRecord => ({
  device_id: 'it',
  device: { model_number: 'TV11' },
  device_state: session_id ? 'DEV_STATE_COOKING_SESSION_RUNNING' : 'DEV_STATE_STANDBY',
  cooking_sessions: [{ session_id }],
});
const linked = { state: { gc_link: 1 as const, session_id: 3 } };
const pizza = { type, recipeId: 'pizza', guidedId: 'g', deviceId: 'it' };
const document = { type, engine: 'v2', guidedId: 'd', recipeKey: 'stew' };
const link: DocumentCook['linkedDevice'] = {
  deviceId: 'it',
  modelNumber: 'TP21-6-WIFI',
  connectionStatus: 'connected',
  cookingStatus: 'idle',
};

const endCook = (sessionId?: string) => processActionCreators.endCook({ deviceId: 'it', sessionId });
const endPizza = guidedCookingActions.deleteGuidedSession({ recipeId: 'pizza' });

test.each<[string, DeviceRecord, Record<string, DocumentCook>, string, object]>([
  ['a manual cook', oven('toast'), { toast: { deviceId: 'it' } }, 'cook', endCook('toast')],
  ['a recipe', oven('g'), { g: pizza }, 'recipe', endPizza],
  ['a recipe that is only waiting', oven(), { g: pizza }, 'recipe', endPizza],
  [
    'another user’s toast in the oven of a recipe',
    oven('toast'),
    { g: pizza, toast: { deviceId: 'it' } },
    'cook',
    endCook('toast'),
  ],
  [
    'a recipe of another phone',
    oven('theirs'),
    { theirs: { type, deviceId: 'it' } },
    'othersRecipe',
    endCook('theirs'),
  ],
  [
    'a recipe of another phone that keeps the cooker reserved',
    createCooker(linked),
    {},
    'othersRecipe',
    endCook(),
  ],
  [
    'a recipe whose cook is no longer known',
    createCooker({ ...linked, recipeId: 'pizza' }),
    {},
    'recipe',
    endPizza,
  ],
  ['a cook of a recipe document', oven('d'), { d: { ...document, deviceId: 'it' } }, 'cook', endCook('d')],
  [
    'a recipe document that keeps the cooker reserved',
    createCooker(linked),
    { d: { ...document, linkedDevice: link } },
    'recipe',
    guidedCookingV2Actions.endRecipe({ sessionId: 'd' }),
  ],
])(
  'freeing an appliance that has %s ends the right cook or recipe',
  (_, device, uniqueProcesses, loss, action) => {
    const { getState } = startTestStore<typeof slices>({
      state: {
        Device: { uniqueDevices: { it: device } },
        Process: { uniqueProcesses },
        GuidedCooking: {
          activeRecipes: { pizza: { recipeId: 'pizza', guidedId: 'g', deviceTypes: [] } },
          guidedSessions: { g: { connectedDevices: { it: { deviceId: 'it' } } } } as never,
        },
      },
    });
    const cook = { deviceId: 'it', sessionId: findActiveCookId(getState(), { deviceId: 'it' }) };
    expect([getCookEndScope(getState(), cook), getEndRecipeOrCookAction(getState(), cook)]).toEqual([
      loss,
      action,
    ]);
  },
);
