/*
 * Runs `getCardTap` for every display state and compares the page it opens. States missing from
 * `destinations` are expected to open the cook, so a new state fails here unless it does that or
 * gets an entry.
 */
import { expect, test } from 'vitest';
import { type ProbeDisplay, ProbeDisplayEnum } from '@/base/catalogue/probeDisplay';
import { getCardTap } from './cardTap';

const probe = { to: 'probe' };
const destinations: Partial<Record<ProbeDisplay, object | undefined>> = {
  errorOverheatNoSession: undefined,
  errorSensorFailNoSession: undefined,
  gcUnavailable: undefined,
  gcLinked: { to: 'recipe', recipeId: 'r1' },
  cookingWithOtherDevice: { to: 'oven', deviceId: 'oven' },
  liveReading: probe,
  charging: probe,
  disconnected: probe,
  standby: probe,
};

test.each(Object.values(ProbeDisplayEnum))(
  'pressing a card in the state %s opens the right page',
  (state) => {
    // `in` tells a state listed with undefined, where pressing does nothing, from one that isn't
    // listed.
    const expected = state in destinations ? destinations[state] : { to: 'cook' };
    expect(getCardTap(state, { recipeId: 'r1', deviceId: 'oven' })).toEqual(expected);
  },
);

// An empty session stands for a cook without `recipeId` and `deviceId`.
test.each(['gcLinked', 'cookingWithOtherDevice'] as const)(
  "pressing a card in the state %s opens the probe if the cook's page is unknown",
  (state) => expect(getCardTap(state, {})).toEqual(probe),
);
