/** A person's role on an appliance, as the devices service names it. */
export const DeviceAccessRoleEnum = { Control: 'CONTROL', View: 'VIEW', Owner: 'OWNER' } as const;

/** The roles on an appliance that belongs to somebody else. */
export const sharedDeviceRoles: readonly string[] = [DeviceAccessRoleEnum.Control, DeviceAccessRoleEnum.View];
