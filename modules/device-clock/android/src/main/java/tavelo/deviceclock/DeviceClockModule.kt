package tavelo.deviceclock

import android.provider.Settings
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

class DeviceClockModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("DeviceClock")

    Function("isAutomatic") {
      isOn(Settings.Global.AUTO_TIME) && isOn(Settings.Global.AUTO_TIME_ZONE)
    }
  }

  /** A phone without the setting has nothing that a person could have switched off. */
  private fun isOn(setting: String): Boolean {
    val context = appContext.reactContext ?: throw Exceptions.ReactContextLost()
    return Settings.Global.getInt(context.contentResolver, setting, 1) == 1
  }
}
