/**
 * For a text that names the kind of an appliance, as "your Torvel Cooker": where the user has several of that kind, its `_named` variant has
 * the appliance's own name instead. The other one may be called just that.
 */
export const byName = (deviceName: string | undefined) =>
  deviceName ? { context: 'named', deviceName } : undefined;
