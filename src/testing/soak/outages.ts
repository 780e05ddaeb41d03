import type { UnknownAction } from '@reduxjs/toolkit';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import type { RootState } from '@/state/slices';
import type { Cooker } from '../../../simulator/appliances/cooker/cooker';
import type { Oven } from '../../../simulator/appliances/oven/oven';
import { findRecipe, hasCook } from './countdowns';
import type { Home } from './home';

/** How the app says that an appliance has forgotten what it cooked. */
const news = ['power_lost', 'cook_interrupted'];

/** It waits for nobody to begin, and isn't done. */
const isCooking = (appliance: Cooker | Oven): boolean =>
  appliance.kind === 'oven'
    ? ['preheat', 'insertion', 'cooking', 'alert', 'paused'].includes(appliance.cook?.stage ?? '')
    : ['preheating', 'buildPressure', 'cooking', 'stop'].includes(appliance.state);

/** Closer to its end a cook may have come to it by itself, for all that the phone can tell when the appliance is back. */
const NEARLY_DONE_SEC = 300;

const readRest = (appliance: Cooker | Oven): number =>
  Number(
    appliance.kind === 'oven'
      ? appliance.cook?.report(appliance.cavity).remaining_cooking_time
      : appliance.reportState().state_remaining_time,
  );

/** Whether the phone has ever heard that somebody has set the appliance going: else nobody can tell it that this has ended. */
function hasHeardStart(
  { Device, Process }: RootState,
  { id, kind }: Cooker | Oven,
  sessionId: string,
): boolean {
  if (kind === 'cooker') return String(Device.uniqueDevices[id]?.state?.session_id) === sessionId;
  const { state } = Process.uniqueProcesses[sessionId]?.applianceSession ?? {};
  return state !== undefined && state !== ApplianceSessionState.ATTENDED_BLOCK;
}

/** Remembers whose power went in the middle of a recipe: somebody must hear that the food lies there half done. */
export function createOutageVerdict({ getState, onStart, ovens, cookers }: Home) {
  const outages: { appliance: Cooker | Oven; guidedId: string; sessionId: string }[] = [];
  const told = new Set<string>();
  for (const appliance of [...ovens, ...cookers]) follow(appliance);

  function follow(appliance: Cooker | Oven) {
    const { cutPower } = appliance;
    appliance.cutPower = (seconds) => {
      const { guidedId = '', sessionId = '' } = findRecipe(getState(), appliance) ?? {};
      const isHalfDone = isCooking(appliance) && readRest(appliance) > NEARLY_DONE_SEC;
      const isKnown = hasCook(appliance, sessionId) && hasHeardStart(getState(), appliance, sessionId);
      if (guidedId && isKnown && isHalfDone) {
        outages.push({ appliance, guidedId, sessionId });
        told.delete(appliance.id);
      }
      cutPower.call(appliance, seconds);
    };
  }

  /** Whoever opens the app after its end sees on the recipe's page that the step is to be cooked again. */
  onStart(() => {
    for (const { appliance, guidedId } of outages) {
      if (getState().GuidedCooking.guidedSessions[guidedId]?.lostStep !== undefined) told.add(appliance.id);
    }
  });

  return {
    hear(action: UnknownAction) {
      if (!globalErrorActionCreators.processErrorMessage.match(action)) return;
      const { code, deviceId = '', removeFlag } = action.payload;
      if (!removeFlag && news.includes(code)) told.add(deviceId);
    },
    /** Gives what was kept from people who still follow the recipe and have not set the appliance going again. */
    judge: (): string[] =>
      outages
        .splice(0)
        .filter(({ guidedId }) => getState().GuidedCooking.guidedSessions[guidedId])
        .filter(({ appliance, sessionId }) => !told.has(appliance.id) && !hasCook(appliance, sessionId))
        .map(
          ({ appliance }) => `${appliance.id} lost its power in the middle of a recipe, and nobody was told`,
        ),
  };
}
