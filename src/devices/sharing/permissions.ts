import { DeviceAccessRoleEnum } from '@/base/catalogue/access';
import { ApplianceControlOptionsEnum, ApplianceDetailsListEnum } from './applianceDetails';
import { CookControlMoreListEnum as More } from './cookControlMoreList';

/**
 * Maximum number of users with whom an appliance can be shared. Includes users who haven't answered their invitation
 * yet.
 */
export const DEVICE_SHARING_LIMIT = 4;

export const SelectProbeActionsEnum = {
  ProbeConnectivity: 'selectProbeActions.probeConnectivity',
  ProbeInformation: 'selectProbeActions.probeInformation',
  ProbesRename: 'selectProbeActions.probesRename',
  ProbeRemove: 'selectProbeActions.probeRemove',
} as const;

export const CookControlEnum = { JoinCook: 'cookControl.joinCook', EndCook: 'cookControl.endCook' } as const;

/**
 * What a role may do with a menu entry or button. "Read" shows it, but doesn't let the user use it. "None" hides it.
 */
type Level = 'Full' | 'Read' | 'None';

const levels = (owner: Level, control: Level, view: Level): Readonly<Record<string, Level | undefined>> => ({
  [DeviceAccessRoleEnum.Owner]: owner,
  [DeviceAccessRoleEnum.Control]: control,
  [DeviceAccessRoleEnum.View]: view,
});

const ownerOnly = levels('Full', 'None', 'None');
const guestsOnly = levels('None', 'Full', 'Full');
const everybody = levels('Full', 'Full', 'Full');
const notForViewers = levels('Full', 'Full', 'None');

const Row = ApplianceDetailsListEnum;
const Section = ApplianceControlOptionsEnum;

/** For each menu entry or button, what the roles may do with it. Everybody may use those that aren't listed. */
export const permissionConfig: Readonly<Record<string, ReturnType<typeof levels> | undefined>> = {
  [Row.Name]: levels('Full', 'Read', 'Read'),
  [Row.FactoryReset]: ownerOnly,
  [Row.RemoveFromMyAccount]: ownerOnly,
  [Row.RemoveAppliance]: guestsOnly,
  [Row.ShareUsers]: ownerOnly,
  [Row.ShareAppliance]: ownerOnly,
  [Section.MyAppliance]: ownerOnly,
  [Section.SharedAppliance]: guestsOnly,
  [Section.Share]: ownerOnly,
  [More.Rename]: ownerOnly,
  [More.ProbesRename]: ownerOnly,
  [More.ThermometerRename]: ownerOnly,
  [More.AddProbes]: ownerOnly,
  [More.ShareAppliance]: ownerOnly,
  [SelectProbeActionsEnum.ProbeConnectivity]: everybody,
  [SelectProbeActionsEnum.ProbeInformation]: everybody,
  [SelectProbeActionsEnum.ProbesRename]: ownerOnly,
  [SelectProbeActionsEnum.ProbeRemove]: ownerOnly,
  [CookControlEnum.JoinCook]: notForViewers,
  [CookControlEnum.EndCook]: notForViewers,
};

const getLevel = (key: string, role: string | undefined): Level =>
  permissionConfig[key]?.[role ?? DeviceAccessRoleEnum.Owner] ?? 'Full';

export const canRead = (key: string, role: string | undefined): boolean => getLevel(key, role) !== 'None';
export const canWrite = (key: string, role: string | undefined): boolean => getLevel(key, role) === 'Full';
