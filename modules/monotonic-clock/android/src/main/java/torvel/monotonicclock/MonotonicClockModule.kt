package torvel.monotonicclock

import android.os.SystemClock
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Clock that counts the milliseconds since the phone was started, also while the phone sleeps. */
class MonotonicClockModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("MonotonicClock")

    Function("now") {
      SystemClock.elapsedRealtime().toDouble()
    }
  }
}
