/**
 * Names of the actions that the app requests from appliances. They are also stored with the outcome of each command.
 */
export const DeviceSetCommand = {
  setHaptic: 'device.setHaptic',
  startScanProbes: 'device.startScanProbes',
  stopScanProbes: 'device.stopScanProbes',
  ovenIOUpdate: 'device.ovenIOUpdate',
} as const;

export const DeviceGetCommand = {
  getState: 'device.getState',
  getProbe: 'device.getProbe',
} as const;

/**
 * `as const` keeps each value as a literal type. Without it, the values would be plain strings,
 * and `ProtocolAction` would accept any text.
 */
export const CookingSessionCommand = {
  startCook: 'cookingSession.startCook',
  replaceCook: 'cookingSession.replaceCook',
  updateCook: 'cookingSession.updateCook',
  pauseCook: 'cookingSession.pauseCook',
  cancelCook: 'cookingSession.cancelCook',
  cancelAllCooks: 'cookingSession.cancelAllCooks',
  ackCookAlert: 'cookingSession.acknowledgeCookAlert',
  startCookAction: 'cookingSession.startCookAction',
  addCookAction: 'cookingSession.addCookAction',
  updateCookAction: 'cookingSession.updateCookAction',
  removeCookMethod: 'cookingSession.removeCookMethod',
  keepWarm: 'cookingSession.keepWarm',
  delay: 'cookingSession.delay',
  addTime: 'cookingSession.addTime',
  adjustTime: 'cookingSession.adjustTime',
  resumeCook: 'cookingSession.resumeCook',
  skipPreheat: 'cookingSession.skipPreheat',
} as const;

/**
 * Turns a table into the union of its values: for `DeviceGetCommand`, that is `'device.getState' |
 * 'device.getProbe'`.
 */
type ValueOf<Table> = Table[keyof Table];
/**
 * A new entry in one of the three tables joins this union by itself, but a further table has to be
 * added here.
 */
export type ProtocolAction =
  ValueOf<typeof DeviceSetCommand> | ValueOf<typeof DeviceGetCommand> | ValueOf<typeof CookingSessionCommand>;
