import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { guidedCookingV2Actions as v2 } from '@/state/guidedCookingV2/slice';
import { DialogStage } from '@/testing/DialogStage';
import { pressAgain, repeatedPressesMs } from '@/testing/doublePresses';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { braisedBeef } from '../samples/braisedBeef';
import { salmon } from '../samples/salmon';
import { createPlayingState, type PlayingOptions } from '../testing';
import { ActionButton } from './ActionButton';

const searing: Partial<PlayingOptions> = {
  appliance: 'cooker',
  cook: { operating_state: OPERATING_STATE.COOKING, cooking_method: COOKING_METHOD.SEAR_SAUTE },
};

function showButton(playing: PlayingOptions) {
  const app = startTestStore({ state: createPlayingState(playing) });
  renderView(
    <DialogStage store={app.store}>
      <ActionButton
        onLinkDevice={() => undefined}
        onChooseProbe={() => undefined}
        isWaitingForProbeScan={false}
      />
    </DialogStage>,
  );
  return app;
}

const button = (name: string) => page.getByRole('button', { name });

test.each([
  ['advances two steps', 600, 3, 2],
  ...repeatedPressesMs.map(
    (gapMs) => ['advances only one step if the next one ends the searing', gapMs, 5, 1] as const,
  ),
] as const)('pressing "Next Step" twice %s, with %i ms in between', async (_, gapMs, step, expected) => {
  const app = showButton({ recipe: braisedBeef, step, ...searing });
  await pressAgain(button('Next Step'), gapMs, () => button('Next Step').click({ trial: true }));
  expect(app.actions.filter(v2.advanceToNextStep.match)).toHaveLength(expected);
  expect(app.actions.filter(v2.cancelCook.match)).toEqual([]);
});

test('"Start Timer" reacts to its first press, even soon after a press on "Next Step"', async () => {
  const { actions } = showButton({ recipe: salmon, step: 3, appliance: 'oven', state: 'COOKING' });
  await pressAgain(button('Next Step'), 600, () => button('Start Timer').click({ trial: true }));
  expect(actions.filter(v2.startTimer.match)).toHaveLength(1);
});
