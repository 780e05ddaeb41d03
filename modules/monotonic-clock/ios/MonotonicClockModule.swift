import Darwin
import ExpoModulesCore

/// Counts from the phone's start, also while it sleeps.
public final class MonotonicClockModule: Module {
  public func definition() -> ModuleDefinition {
    Name("MonotonicClock")

    Function("now") { () -> Double in
      Double(clock_gettime_nsec_np(CLOCK_MONOTONIC_RAW)) / 1_000_000
    }
  }
}
