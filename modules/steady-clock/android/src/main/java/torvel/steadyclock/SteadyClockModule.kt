package torvel.steadyclock

import android.os.SystemClock
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Counts from the phone's start, also while it sleeps. */
class SteadyClockModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("SteadyClock")

    Function("now") {
      SystemClock.elapsedRealtime().toDouble()
    }
  }
}
