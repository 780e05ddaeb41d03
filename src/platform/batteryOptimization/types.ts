/**
 * Access to Android's battery optimization, which limits what apps do in the background unless the user exempts them.
 * Other systems have none.
 */
export interface BatteryOptimization {
  /** Whether Android limits this app. */
  BatteryOptEnabled(): Promise<boolean>;
  /** Opens the system's list of exempted apps. */
  OpenOptimizationSettings(): void;
  /** Shows the system's dialog that asks the user to exempt this app. */
  RequestDisableOptimization(): void;
}
