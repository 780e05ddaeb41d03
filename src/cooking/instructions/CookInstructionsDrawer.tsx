/*
 * Shows the preparation checklist of one cook, found by its device and probe, and fetches the
 * steps if the store has none on opening. Steps, tip and ticks are all read from the store, and a
 * tick goes back there as an update, so the drawer keeps no copy of them. It also closes itself
 * when steps that it has shown disappear.
 */
import { memo, useEffect, useEffectEvent, useRef } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { singleInstructionsStateSelector } from '@/state/process/selectors';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { PortalDrawer } from '@/ui/design/legacy/drawer/PortalDrawer';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { CookInstructionsError } from './CookInstructionsError';
import { CookInstructionsLoader } from './CookInstructionsLoader';
import {
  checkedStepsSelector,
  cookSessionIdSelector,
  preparationStepsSelector,
  preparationTipSelector,
} from './cookPreparation';
import { toggleStep } from './preparation';
import { TimesTempsPrepView } from './TimesTempsPrepView';

/**
 * One shared object, so that the fallback for missing ticks keeps its identity between renders.
 */
const NONE = {};

/** Preparation steps of the running cook. The user's ticks are saved with the cook. */
export const CookInstructionsDrawer = memo(function CookInstructionsDrawer({
  deviceId,
  probeAddress,
}: DialogProps['CookInstructionsDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'cookInstructionsDrawer' });
  const hide = useDialogHide();
  const { retrieveSingleProcessInstructions, updateProcessInstructions } = useSliceActions('Process');
  const cook = { deviceId, probeAddress };
  const sessionId = useAppSelector((state) => cookSessionIdSelector(state, cook));
  const checkedSteps = useAppSelector((state) => checkedStepsSelector(state, cook)) ?? NONE;
  const steps = useAppSelector((state) => preparationStepsSelector(state, cook));
  const tip = useAppSelector((state) => preparationTipSelector(state, cook));
  const { loading, error } = useAppSelector(singleInstructionsStateSelector);

  const fetchSteps = () => retrieveSingleProcessInstructions({ sessionId });
  // As an effect event this reads the current steps without making them a dependency, so the
  // effect below runs on mount and not again when steps arrive or vanish.
  const fetchMissing = useEffectEvent(() => {
    if (!steps) fetchSteps();
  });
  useEffect(() => fetchMissing(), []);

  // Tells steps that were removed from steps that have not arrived yet. Without it the drawer
  // would close as soon as it opened for a cook whose steps still have to be fetched.
  const hadSteps = useRef(false);
  useEffect(() => {
    if (hadSteps.current && !steps) hide();
    hadSteps.current = !!steps;
  }, [steps, hide]);

  // Sends the complete set of ticks, not just the change: with step 0 ticked, pressing step 2
  // sends `{ 0: true, 2: true }`.
  const tick = (index: number) =>
    updateProcessInstructions({
      sessionId,
      processInstructions: { checkedSteps: toggleStep(checkedSteps, index) },
    });

  // Steps in the store win over loading and error, so a later fetch doesn't hide them. Loading
  // comes before error, so a retry shows the loader even if the last error is still stored. With
  // none of the three, the checklist is empty.
  function getBody() {
    if (!steps && loading) return <CookInstructionsLoader />;
    if (!steps && error) return <CookInstructionsError refetchInstructions={fetchSteps} />;
    return (
      <TimesTempsPrepView
        steps={steps}
        tip={tip}
        checkedSteps={checkedSteps}
        onStepPress={tick}
        disableScale={true}
      />
    );
  }
  return (
    <PortalDrawer
      size="large"
      title={t('title')}
      noScrollView={true}
      buttons={[{ text: t('backButton'), variant: 'text', color: 'text', onPress: hide }]}
    >
      {getBody()}
    </PortalDrawer>
  );
});
