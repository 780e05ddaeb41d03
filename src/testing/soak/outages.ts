import type { UnknownAction } from '@reduxjs/toolkit';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { fateAlerts } from '@/devices/cooks/tracking/tellFate';
import { deviceActionCreators } from '@/state/device/actions';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import type { RootState } from '@/state/slices';
import type { Cooker } from '../../../simulator/appliances/cooker/cooker';
import type { Oven } from '../../../simulator/appliances/oven/oven';
import { findRecipe, hasCook } from './countdowns';
import type { Home } from './home';

/** How the app says that an appliance has a cook no more. */
const news: readonly string[] = Object.values(fateAlerts).flatMap((alerts) => Object.values(alerts));

/** It waits for nobody to begin, and isn't done. */
const isCooking = (appliance: Cooker | Oven): boolean =>
  appliance.kind === 'oven'
    ? ['preheat', 'insertion', 'cooking', 'alert', 'paused'].includes(appliance.cook?.stage ?? '')
    : ['preheating', 'buildPressure', 'cooking', 'stop'].includes(appliance.state);

const isInUse = (appliance: Cooker | Oven): boolean =>
  appliance.kind === 'oven' ? !!appliance.cook : appliance.state !== 'standby';

/** Closer to its end a cook may have come to it by itself, for all that the phone can tell when the appliance is back. */
const NEARLY_DONE_SEC = 300;

function readRest(appliance: Cooker | Oven): number {
  if (appliance.kind !== 'oven') return Number(appliance.reportState().state_remaining_time);
  const { remaining_cooking_time, state_remaining_time } = appliance.cook?.report(appliance.cavity) ?? {};
  const heatingSec = appliance.cook?.stage === 'preheat' ? Number(state_remaining_time) : 0;
  return heatingSec + Number(remaining_cooking_time);
}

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

interface Outage {
  appliance: Cooker | Oven;
  guidedId: string;
  sessionId: string;
  /** When the cook would have come to its end. */
  dueAt: number;
  /** When the phone heard again what the appliance does. */
  heardAt?: number;
  /** By then somebody cooked something else there, and has seen what became of the food. */
  isTaken?: boolean;
}

/** Remembers whose power went in the middle of a recipe: somebody must hear that the food lies there half done. */
export function createOutageVerdict({ getState, onStart, ovens, cookers, now }: Home) {
  const outages: Outage[] = [];
  const told = new Set<string>();
  for (const appliance of [...ovens, ...cookers]) follow(appliance);

  function follow(appliance: Cooker | Oven) {
    const { cutPower } = appliance;
    appliance.cutPower = (seconds) => {
      const { guidedId = '', sessionId = '' } = findRecipe(getState(), appliance) ?? {};
      const restSec = readRest(appliance);
      const isHalfDone = isCooking(appliance) && restSec > NEARLY_DONE_SEC;
      const isKnown = hasCook(appliance, sessionId) && hasHeardStart(getState(), appliance, sessionId);
      if (guidedId && isKnown && isHalfDone) {
        outages.push({ appliance, guidedId, sessionId, dueAt: now() + restSec * 1000 });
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
      if (deviceActionCreators.updateDevice.match(action)) {
        const { deviceId, device } = action.payload;
        const tellsOfCook =
          device?.device_state !== undefined || device?.state?.operating_state !== undefined;
        for (const outage of outages) {
          const { appliance, sessionId, heardAt } = outage;
          if (!tellsOfCook || appliance.id !== deviceId || heardAt) continue;
          outage.heardAt = now();
          outage.isTaken = isInUse(appliance) && !hasCook(appliance, sessionId);
        }
      }
      if (!globalErrorActionCreators.processErrorMessage.match(action)) return;
      const { code, deviceId = '', removeFlag } = action.payload;
      if (!removeFlag && news.includes(code)) told.add(deviceId);
    },
    /** Gives what was kept from people who still follow the recipe and have not set the appliance going again. */
    judge: (): string[] =>
      outages
        .splice(0)
        .filter(({ guidedId }) => getState().GuidedCooking.guidedSessions[guidedId])
        // A phone that was away for so long can't know that the food isn't done.
        .filter(({ heardAt = 0, dueAt, isTaken }) => heardAt < dueAt && !isTaken)
        .filter(({ appliance, sessionId }) => !told.has(appliance.id) && !hasCook(appliance, sessionId))
        .map(
          ({ appliance }) => `${appliance.id} lost its power in the middle of a recipe, and nobody was told`,
        ),
  };
}
