/** Android holds back what an app does in the background unless the user exempts it. Other systems don't. */
export interface BatteryOptimization {
  /** Whether it does so with this app. */
  BatteryOptEnabled(): Promise<boolean>;
  /** Opens the system's list of exempted apps. */
  OpenOptimizationSettings(): void;
  /** Asks the user, by the system's own question, to exempt the app. */
  RequestDisableOptimization(): void;
}
