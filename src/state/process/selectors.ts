import { smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { createSelector } from '@/state/access/createSelector';
import {
  deviceIdFromPropsSelector,
  OptionalSubDeviceIdFromPropsSelector,
  probeAddressFromPropsSelector,
} from '@/state/access/propsSelectors';
import type { OvenSession, SessionId } from '@/state/device/cookReports';
import type { RootState } from '@/state/slices';
import { getProbeWarning } from './cookEnd';
import type { CookProcess, SessionDetail } from './types';

export const uniqueProcessesSelector = (state: RootState) => state.Process.uniqueProcesses;
export const uniqueProcessesInstructionsSelector = (state: RootState) =>
  state.Process.uniqueProcessesInstructions;
/** Ids of the cooks that the user ended since the app started. */
export const deletedProcessesSelector = (state: RootState) => state.Process.deletedProcesses;
/** Returns the id of a cook. A cooker's cook has it only in the cooker's report. */
export const getCookId = ({ sessionId, data }: CookProcess): SessionId | undefined =>
  sessionId || data?.state.session_id;

/** Whether this phone is ending a cook, alone or with its recipe. The appliance hasn't confirmed the end yet. */
export const isCookEndingSelector = (
  state: RootState,
  { sessionId }: { sessionId?: SessionId | undefined },
) => !!sessionId && state.Process.endingCooks.includes(String(sessionId));
export const singleInstructionsStateSelector = (state: RootState) => state.Process.singleInstructionsState;
export const sessionDetailsSelector = (state: RootState) => state.Process.sessionDetails;

/** Whether any cook is stored, including recipes that wait for their appliance. */
export const isInProgressSelector = (state: RootState) =>
  Object.keys(state.Process.uniqueProcesses).length > 0;

interface ProcessProps {
  /** Session id of the cook. */
  processId: SessionId | undefined;
}

export function uniqueProcessSelector(state: RootState, { processId }: ProcessProps) {
  return processId ? state.Process.uniqueProcesses[processId] : undefined;
}

/** The user's changes to a hub's cook that the hub hasn't confirmed yet. */
export const pendingCookChangeSelector = (state: RootState, { sessionId }: { sessionId: SessionId }) =>
  state.Process.wishes[sessionId];

const processField =
  <Field extends keyof CookProcess>(field: Field) =>
  (state: RootState, props: ProcessProps): CookProcess[Field] =>
    uniqueProcessSelector(state, props)?.[field];

export const applianceSessionSelector = processField('applianceSession');
export const cookingSessionsSelector = processField('cookingSessions');
export const processTypeSelector = processField('type');
export const sessionNotificationsSelector = processField('session_notifications');
export const sessionNotificationStatusSelector = processField('session_notification_status');

export const applianceStateSelector = (state: RootState, props: ProcessProps) =>
  applianceSessionSelector(state, props)?.state;

const ovenCookField =
  <Field extends keyof OvenSession>(field: Field) =>
  (state: RootState, props: ProcessProps): OvenSession[Field] =>
    cookingSessionsSelector(state, props)?.[0]?.[field];

const ovenCookSettingsSelector = ovenCookField('settings');
export const currentMethodIdSelector = ovenCookField('method_id');
export const stateReasonSelector = ovenCookField('state_reason');
export const cookingStateNotificationsSelector = ovenCookField('state_notification');
export const localAckTimerSelector = ovenCookField('local_ack_timer');

export const cookingMethodsSelector = (state: RootState, props: ProcessProps) =>
  ovenCookSettingsSelector(state, props)?.cooking_methods;

interface SessionProps {
  sessionId: SessionId | undefined;
}

export function graphDataSelector(state: RootState, { sessionId }: SessionProps) {
  return sessionId ? state.Process.graphDataById[sessionId] : undefined;
}

/** End of the period for which a cook's graph was last requested. */
export const graphEndSelector = (state: RootState, { sessionId }: SessionProps) =>
  state.Process.askedGraphs.find(({ id }) => id === String(sessionId))?.endTime;

export const graphDataStateLoadingSelector = (state: RootState, props: SessionProps) =>
  graphDataSelector(state, props)?.loading;

export function sessionDetailBySessionIdSelector(state: RootState, { sessionId }: Partial<SessionProps>) {
  return sessionId ? state.Process.sessionDetails[sessionId] : undefined;
}

/**
 * The probe warning of a thermometer's cook. To read the appliance's own warning, use the selector of the same name in
 * `state/device`.
 */
export function operatingWarningSelector(state: RootState, { sessionId }: SessionProps) {
  const process = uniqueProcessSelector(state, { processId: sessionId });
  return process && getProbeWarning(process);
}

/** The newest session detail of a probe. `subDeviceId` is the probe's address. */
export const sessionDetailByDeviceIdSelector = createSelector(
  [sessionDetailsSelector, OptionalSubDeviceIdFromPropsSelector],
  (details, subDeviceId) => {
    let newest: SessionDetail | undefined;
    if (!subDeviceId) return newest;
    for (const detail of Object.values(details)) {
      if (detail.subDeviceId !== subDeviceId || !detail.createdAt) continue;
      if (!newest?.createdAt || detail.createdAt > newest.createdAt) newest = detail;
    }
    return newest;
  },
);

interface DeviceProps {
  deviceId: string | undefined;
}

/**
 * The cook that represents an appliance, together with its id. A hub has a cook for each probe in use, of which the
 * first one is returned. Recipes that only wait for the appliance come last.
 */
const firstProcessOfDevice = createSelector(
  [uniqueProcessesSelector, deviceIdFromPropsSelector],
  (processes, deviceId) => {
    if (!deviceId) return undefined;
    const cooks = Object.entries(processes).filter(([, process]) => process.deviceId === deviceId);
    const hasBegun = ({ guidedId, inSession, applianceSession }: CookProcess) =>
      !guidedId || inSession || applianceSession;
    return cooks.find(([, process]) => hasBegun(process)) ?? cooks[0];
  },
);

export const hasProcessSelector = (state: RootState, props: DeviceProps) =>
  firstProcessOfDevice(state, props) !== undefined;

export const processByDeviceIdSelector = (state: RootState, props: DeviceProps) =>
  firstProcessOfDevice(state, props)?.[1];

export const processSessionIdSelector = (state: RootState, props: DeviceProps) =>
  firstProcessOfDevice(state, props)?.[0];

export const sessionIdSelector = processSessionIdSelector;

/** Whether this phone is ending an appliance's current cook. */
export const isCurrentCookEndingSelector = (state: RootState, props: DeviceProps) =>
  isCookEndingSelector(state, { sessionId: processSessionIdSelector(state, props) });

export const operatingWarningByProbeAddressSelector = createSelector(
  [uniqueProcessesSelector, probeAddressFromPropsSelector],
  (processes, probeAddress) =>
    probeAddress
      ? Object.values(processes).find((process) => process.probe_address === probeAddress)?.operating_warning
      : undefined,
);

/** Cooks on appliances whose errors open a drawer. */
export const errorDrawerProcessesSelector = createSelector([uniqueProcessesSelector], (processes) =>
  Object.values(processes).filter(({ type, deviceUsed, model_number }) => {
    // Cooks of recipes on other phones have no `deviceUsed`. Use the model number that the appliance reports.
    const model = (type === COOKING_CATEGORY.GUIDED_COOKING && deviceUsed) || model_number;
    return model !== undefined && (smartToafTypes.includes(model) || thermometerTypes.includes(model));
  }),
);
