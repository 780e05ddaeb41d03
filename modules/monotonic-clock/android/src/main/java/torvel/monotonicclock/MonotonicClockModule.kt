package torvel.monotonicclock

import android.os.SystemClock
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Counts from the phone's start, also while it sleeps. */
class MonotonicClockModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("MonotonicClock")

    Function("now") {
      SystemClock.elapsedRealtime().toDouble()
    }
  }
}
