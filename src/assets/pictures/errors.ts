// Written by scripts/pictures/make.ts.
import _TP21_6_WIFI_alert from './errors/TP21-6-WIFI/alert.svg';
import _TP21_6_WIFI_closeLockLid from './errors/TP21-6-WIFI/closeLockLid.svg';
import _TP21_6_WIFI_highTemp from './errors/TP21-6-WIFI/highTemp.svg';
import _TP21_6_WIFI_lidCloseLock from './errors/TP21-6-WIFI/lidCloseLock.svg';
import _TP21_6_WIFI_lidLock from './errors/TP21-6-WIFI/lidLock.svg';
import _TP21_6_WIFI_lidUnlocked from './errors/TP21-6-WIFI/lidUnlocked.svg';
import _TP21_6_WIFI_lockLid from './errors/TP21-6-WIFI/lockLid.svg';
import _TP21_6_WIFI_openLid from './errors/TP21-6-WIFI/openLid.svg';
import _TP21_6_WIFI_sensorFail from './errors/TP21-6-WIFI/sensorFail.svg';
import _TP21_6_WIFI_smartCookerError from './errors/TP21-6-WIFI/smartCookerError.svg';
import _TP21_6_WIFI_tempUnusualPreheat from './errors/TP21-6-WIFI/tempUnusualPreheat.svg';
import _TP21_6_WIFI_tempUnusuallyHigh from './errors/TP21-6-WIFI/tempUnusuallyHigh.svg';
import _TP21_6_WIFI_unlockLid from './errors/TP21-6-WIFI/unlockLid.svg';
import _TP21_6_WIFI_unusualHeat from './errors/TP21-6-WIFI/unusualHeat.svg';
import _TP21_6_WIFI_wifiDisable from './errors/TP21-6-WIFI/wifiDisable.svg';
import _TP21_6_WIFI_wifiEnable from './errors/TP21-6-WIFI/wifiEnable.svg';
import _TP24_SQ_WIFI_alert from './errors/TP24-SQ-WIFI/alert.svg';
import _TP24_SQ_WIFI_unusualHeat from './errors/TP24-SQ-WIFI/unusualHeat.svg';
import _TP24_SQ_WIFI_wifiDisable from './errors/TP24-SQ-WIFI/wifiDisable.svg';
import _TP24_SQ_WIFI_wifiEnable from './errors/TP24-SQ-WIFI/wifiEnable.svg';
import _completeStep from './errors/completeStep.svg';
import _timerRunning from './errors/timerRunning.svg';
import _unexpected from './errors/unexpected.svg';
import _warning from './errors/warning.svg';
import _wifiDisable from './errors/wifiDisable.svg';
import _wifiEnable from './errors/wifiEnable.svg';

export const errors = {
  'TP21-6-WIFI/alert': _TP21_6_WIFI_alert,
  'TP21-6-WIFI/closeLockLid': _TP21_6_WIFI_closeLockLid,
  'TP21-6-WIFI/highTemp': _TP21_6_WIFI_highTemp,
  'TP21-6-WIFI/lidCloseLock': _TP21_6_WIFI_lidCloseLock,
  'TP21-6-WIFI/lidLock': _TP21_6_WIFI_lidLock,
  'TP21-6-WIFI/lidUnlocked': _TP21_6_WIFI_lidUnlocked,
  'TP21-6-WIFI/lockLid': _TP21_6_WIFI_lockLid,
  'TP21-6-WIFI/openLid': _TP21_6_WIFI_openLid,
  'TP21-6-WIFI/sensorFail': _TP21_6_WIFI_sensorFail,
  'TP21-6-WIFI/smartCookerError': _TP21_6_WIFI_smartCookerError,
  'TP21-6-WIFI/tempUnusualPreheat': _TP21_6_WIFI_tempUnusualPreheat,
  'TP21-6-WIFI/tempUnusuallyHigh': _TP21_6_WIFI_tempUnusuallyHigh,
  'TP21-6-WIFI/unlockLid': _TP21_6_WIFI_unlockLid,
  'TP21-6-WIFI/unusualHeat': _TP21_6_WIFI_unusualHeat,
  'TP21-6-WIFI/wifiDisable': _TP21_6_WIFI_wifiDisable,
  'TP21-6-WIFI/wifiEnable': _TP21_6_WIFI_wifiEnable,
  'TP24-SQ-WIFI/alert': _TP24_SQ_WIFI_alert,
  'TP24-SQ-WIFI/unusualHeat': _TP24_SQ_WIFI_unusualHeat,
  'TP24-SQ-WIFI/wifiDisable': _TP24_SQ_WIFI_wifiDisable,
  'TP24-SQ-WIFI/wifiEnable': _TP24_SQ_WIFI_wifiEnable,
  'completeStep': _completeStep,
  'timerRunning': _timerRunning,
  'unexpected': _unexpected,
  'warning': _warning,
  'wifiDisable': _wifiDisable,
  'wifiEnable': _wifiEnable,
} as const;
