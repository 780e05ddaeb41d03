import ActivityKit
import ExpoModulesCore

/// What the person allows in the phone's settings.
public final class LiveActivitySettingsModule: Module {
  public func definition() -> ModuleDefinition {
    Name("LiveActivitySettings")

    Function("isEnabled") { () -> Bool in
      ActivityAuthorizationInfo().areActivitiesEnabled
    }

    Function("isFrequentUpdatesEnabled") { () -> Bool in
      ActivityAuthorizationInfo().frequentPushesEnabled
    }
  }
}
