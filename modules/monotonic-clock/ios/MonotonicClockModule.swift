import Darwin
import ExpoModulesCore

/// Clock that counts the milliseconds since the phone was started, also while the phone sleeps.
public final class MonotonicClockModule: Module {
  public func definition() -> ModuleDefinition {
    Name("MonotonicClock")

    Function("now") { () -> Double in
      Double(clock_gettime_nsec_np(CLOCK_MONOTONIC_RAW)) / 1_000_000
    }
  }
}
