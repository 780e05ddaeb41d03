import { expect, test } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import type { DeviceRecord } from '@/state/device/types';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import type { DocumentRecord } from '@/state/guidedCookingV2/record';
import { guidedCookingV2Actions } from '@/state/guidedCookingV2/slice';
import type { slices } from '@/state/slices';
import { startTestStore } from '@/testing/testStore';
import { processActionCreators } from './actions';
import { endRecipeOrCook, findOccupant, getLoss } from './ending';

const type = COOKING_CATEGORY.GUIDED_COOKING;
const pot = (device: DeviceRecord = {}): DeviceRecord => ({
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
const link: DocumentRecord['linkedDevice'] = {
  deviceId: 'it',
  modelNumber: 'TP21-6-WIFI',
  connectionStatus: 'connected',
  cookingStatus: 'idle',
};

const endCook = (sessionId?: string) => processActionCreators.endCook({ deviceId: 'it', sessionId });
const endPizza = guidedCookingActions.deleteGuidedSession({ recipeId: 'pizza' });

test.each<[string, DeviceRecord, Record<string, DocumentRecord>, string, object]>([
  ['a cook set by hand', oven('toast'), { toast: { deviceId: 'it' } }, 'cook', endCook('toast')],
  ['a recipe', oven('g'), { g: pizza }, 'recipe', endPizza],
  ['a recipe that only waits', oven(), { g: pizza }, 'recipe', endPizza],
  [
    'somebody’s toast in the oven of a recipe',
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
  ['one that has the pot', pot(linked), {}, 'othersRecipe', endCook()],
  ['a recipe whose cook is lost', pot({ ...linked, recipeId: 'pizza' }), {}, 'recipe', endPizza],
  ['a document’s cook', oven('d'), { d: { ...document, deviceId: 'it' } }, 'cook', endCook('d')],
  [
    'a document that keeps the pot',
    pot(linked),
    { d: { ...document, linkedDevice: link } },
    'recipe',
    guidedCookingV2Actions.endRecipe({ sessionId: 'd' }),
  ],
])(
  'a person who needs an appliance that has %s ends the right thing',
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
    const cook = { deviceId: 'it', sessionId: findOccupant(getState(), { deviceId: 'it' }) };
    expect([getLoss(getState(), cook), endRecipeOrCook(getState(), cook)]).toEqual([loss, action]);
  },
);
