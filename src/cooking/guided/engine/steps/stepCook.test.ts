import { expect, test, vi } from 'vitest';
import { CTAVariantEnum as CTA } from '@/state/guidedCooking/model';
import { openHome } from '@/testing/soak/home';
import { inviteReader } from '@/testing/soak/reader';
import type { OvenCook } from '../../../../../simulator/appliances/oven/cook';
import type { Oven } from '../../../../../simulator/appliances/oven/oven';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const PATIENCE = 400;

/** Somebody bakes by a recipe, up to a stage of the oven's. */
async function bake(recipeId: string, stage: string) {
  const home = await openHome(() => 0.5);
  await home.pass(5);
  const oven = home.ovens[0] as Oven;
  const reader = inviteReader(home, recipeId, oven);
  await reader.open();
  /** For how long each cook has had its food in the heat, in seconds. */
  const heats = new Map<OvenCook, number>();
  const goOnUntil = async (isThere: () => boolean) => {
    for (let turn = 0; turn < PATIENCE && !isThere(); turn += 1) {
      await reader.act();
      // It calls somebody to turn the food.
      if (oven.cook?.stage === 'alert' && !isThere()) oven.handle({ press: 'start' });
      if (oven.cook) heats.set(oven.cook, oven.cook.run.spentSec);
    }
  };
  await goOnUntil(() => oven.cook?.stage === stage);
  expect(oven.cook?.stage).toBe(stage);
  return {
    home,
    oven,
    reader,
    async finish() {
      await goOnUntil(() => !!reader.progress()?.endsWith('x'));
      return [...heats.values()].map((seconds) => Math.round(seconds / 60));
    },
  };
}

type Kitchen = Awaited<ReturnType<typeof bake>>;
type Event = (kitchen: Kitchen) => Promise<unknown>;

const giveUp =
  (ending: string): Event =>
  async ({ home, oven }) => {
    oven.handle({ ending });
    await home.pass(10);
  };
const forget: Event = ({ home }) => home.pass(330);

test.each<[string, string, string, Event, string, number[]]>([
  [
    'chocolate-chip-cookies',
    'cooking',
    'gives up, as its door stands open',
    giveUp('doorOpen'),
    CTA.SET_UNIT,
    [0, 11],
  ],
  [
    'margherita-pizza',
    'insertion',
    'gives up, as nobody puts food in',
    giveUp('nobodyThere'),
    CTA.SET_UNIT,
    [0, 11],
  ],
  ['rosemary-potatoes', 'complete', 'has forgotten the food that was done', forget, CTA.NEXT, [22]],
])('food of "%s" in the oven (%s) that %s', async (recipeId, stage, _, happen, button, minutes) => {
  const kitchen = await bake(recipeId, stage);
  await happen(kitchen);
  expect(kitchen.reader.look()).toMatchObject({ variant: button, canPress: true, asks: false });
  expect(await kitchen.finish()).toEqual(minutes);
});
