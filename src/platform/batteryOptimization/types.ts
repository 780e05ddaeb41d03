/** Android holds back what an app does in the background unless the user exempts it. */
export interface BatteryOptimization {
  /** Asks the user, by the system's own question, to exempt the app. Does nothing on other systems. */
  RequestDisableOptimization(): void;
}
