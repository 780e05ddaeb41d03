/*
 * Registers three gallery views of the cooking instructions drawer: with steps, still loading, and
 * after a failed request. Each view starts a store from a prepared state, renders the dialog stage
 * and shows the drawer for the same cooker. The error view then goes on to change the store by
 * dispatching a failure.
 */
import { afterEach, expect } from 'vitest';
import { getPromiseError } from '@/base/errors';
import { processActionCreators as process } from '@/state/process/actions';
import { closeDialogs, DialogStage } from '@/testing/DialogStage';
import { testGallery } from '@/testing/gallery';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { createPreparationState } from './testing';

// The address contains ".gif", so the app uses it unchanged.
const picture = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 120" id="lid.gif"><circle cx="120" cy="60" r="50" fill="#c96"/></svg>',
)}`;
const steps = [
  { description: 'Rincez le riz jusqu’à ce que l’eau reste claire.' },
  { description: 'Ajoutez 200 g de riz dans la cuve.', data: { weight: 200 } },
  { description: 'Préparez une zone de chaleur indirecte.', data: { is_indirect_heat: true } },
  { description: 'Fermez le couvercle et tournez-le jusqu’au déclic.', image: picture },
];
const tip = 'Laissez le couvercle fermé 10 minutes après la cuisson.';

/**
 * Step 0 is ticked in advance, so with steps given, the first one without a tick is index 1.
 * Without an argument, the state has no result node and the drawer has no steps to show.
 */
function open(preparation?: Parameters<typeof createPreparationState>[0]) {
  const app = startTestStore({ state: createPreparationState(preparation, { 0: true }) });
  renderView(<DialogStage store={app.store} />);
  modalPortal.show('CookInstructionsDrawer', { deviceId: 'cooker' });
  return app;
}

afterEach(closeDialogs);

testGallery({
  name: 'instructions',
  minTexts: 2,
  views: {
    steps: () => open({ steps, tip }),
    loading: () => open(),
    async error() {
      const { actions, dispatch } = open();
      // The failure answers a request, so wait until that request has been recorded before
      // dispatching it.
      await expect.poll(() => actions.some(process.retrieveSingleProcessInstructions.match)).toBe(true);
      const error = getPromiseError(new Error('Failed to retrieve instructions'));
      dispatch(process.retrieveSingleProcessInstructionsFailed(error));
    },
  },
});
