/** A user's role on an appliance, as the devices service names it. */
export const DeviceAccessRoleEnum = { Control: 'CONTROL', View: 'VIEW', Owner: 'OWNER' } as const;

/** Roles on an appliance that another user owns. */
export const sharedDeviceRoles: readonly string[] = [DeviceAccessRoleEnum.Control, DeviceAccessRoleEnum.View];
