/**
 * Returns values for a text that mentions an appliance by its kind, such as "your Torvel Cooker". If the user has
 * several of that kind, pass the appliance's name. The `_named` variant of the text then shows this name.
 */
export const getNamedVariantValues = (deviceName: string | undefined) =>
  deviceName ? { context: 'named', deviceName } : undefined;
