import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { guidedCookingV2Actions as v2 } from '@/state/guidedCookingV2/slice';
import { DialogStage } from '@/testing/DialogStage';
import { impatience, pressAgain } from '@/testing/doublePresses';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { braisedBeef } from '../samples/braisedBeef';
import { describePlaying, type Playing } from '../testing';
import { ActionButton } from './ActionButton';

const searing: Partial<Playing> = {
  appliance: 'cooker',
  cook: { operating_state: OPERATING_STATE.COOKING, cooking_method: COOKING_METHOD.SEAR_SAUTE },
};

test.each([
  ['leads to the step after', 600, 3, 2],
  ...impatience.map((gapMs) => ['doesn’t end what a pan still heats for', gapMs, 5, 1] as const),
] as const)('"Next Step" that is pressed twice %s, at %i ms', async (_, gapMs, step, expected) => {
  const app = startTestStore({ state: describePlaying({ recipe: braisedBeef, step, ...searing }) });
  renderView(
    <DialogStage store={app.store}>
      <ActionButton
        onLinkDevice={() => undefined}
        onChooseProbe={() => undefined}
        isWaitingForProbeScan={false}
      />
    </DialogStage>,
  );
  const button = page.getByRole('button', { name: 'Next Step' });
  await pressAgain(button, gapMs, () => button.click({ trial: true }));
  expect(app.actions.filter(v2.advanceToNextStep.match)).toHaveLength(expected);
  expect(app.actions.filter(v2.cancelCook.match)).toEqual([]);
});
