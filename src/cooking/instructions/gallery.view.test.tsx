import { useEffect, useState } from 'react';
import { afterEach } from 'vitest';
import { getPromiseError } from '@/base/errors';
import { wait } from '@/base/wait';
import { processActionCreators } from '@/state/process/actions';
import { closeDialogs, DialogStage } from '@/testing/DialogStage';
import { testGallery } from '@/testing/gallery';
import { startTestStore } from '@/testing/testStore';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { describeCook } from './testing';

// The name of a moving picture keeps the address as it is.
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

type Outcome = 'loaded' | 'loading' | 'failed';

function Kitchen({ outcome }: { outcome: Outcome }) {
  const [app] = useState(() =>
    startTestStore({ state: describeCook(outcome === 'loaded' ? { steps, tip } : undefined, { 0: true }) }),
  );
  useEffect(() => {
    modalPortal.show('CookInstructionsDrawer', { deviceId: 'cooker' });
    if (outcome !== 'failed') return;
    const error = getPromiseError(new Error('Failed to retrieve instructions'));
    const timer = setTimeout(
      () => app.dispatch(processActionCreators.retrieveSingleProcessInstructionsFailed(error)),
      400,
    );
    return () => clearTimeout(timer);
  }, [app, outcome]);
  return <DialogStage store={app.store} />;
}

afterEach(closeDialogs);

testGallery({
  name: 'instructions',
  leastTexts: 2,
  settle: () => wait(1200),
  views: {
    steps: <Kitchen key="steps" outcome="loaded" />,
    loading: <Kitchen key="loading" outcome="loading" />,
    error: <Kitchen key="error" outcome="failed" />,
  },
});
