// Written by scripts/pictures/make.ts.
import _ambientTemp from './illustrations/ambientTemp.svg';
import _appDownload from './illustrations/appDownload.svg';
import _appError from './illustrations/appError.svg';
import _bonappetit1 from './illustrations/bonappetit1.svg';
import _bonappetit2 from './illustrations/bonappetit2.svg';
import _btConnecting from './illustrations/btConnecting.svg';
import _btError from './illustrations/btError.svg';
import _btSuccess from './illustrations/btSuccess.svg';
import _cookControl from './illustrations/cookControl.svg';
import _darkLightMode from './illustrations/darkLightMode.svg';
import _dateAccess from './illustrations/dateAccess.svg';
import _firmware1 from './illustrations/firmware1.svg';
import _firmware2 from './illustrations/firmware2.svg';
import _firmware3 from './illustrations/firmware3.svg';
import _fwFailed from './illustrations/fwFailed.svg';
import _illustration1 from './illustrations/illustration1.svg';
import _illustration2 from './illustrations/illustration2.svg';
import _illustration3 from './illustrations/illustration3.svg';
import _illustration4 from './illustrations/illustration4.svg';
import _incompleteSetup from './illustrations/incompleteSetup.svg';
import _largeLock from './illustrations/largeLock.svg';
import _missing1 from './illustrations/missing1.svg';
import _missing2 from './illustrations/missing2.svg';
import _missing3 from './illustrations/missing3.svg';
import _missing4 from './illustrations/missing4.svg';
import _missing5 from './illustrations/missing5.svg';
import _missing6 from './illustrations/missing6.svg';
import _missing7 from './illustrations/missing7.svg';
import _missing8 from './illustrations/missing8.svg';
import _no_internet from './illustrations/no-internet.svg';
import _onboarding1 from './illustrations/onboarding1.svg';
import _onboarding2 from './illustrations/onboarding2.svg';
import _onboarding3 from './illustrations/onboarding3.svg';
import _regErrorThermo from './illustrations/regErrorThermo.svg';
import _selectIngredient from './illustrations/selectIngredient.svg';
import _sensorFailure from './illustrations/sensorFailure.svg';
import _setupComplete from './illustrations/setupComplete.svg';
import _setupWifi from './illustrations/setupWifi.svg';
import _smallLight from './illustrations/smallLight.svg';
import _smartcooker from './illustrations/smartcooker.svg';
import _smartcookerSleeping from './illustrations/smartcookerSleeping.svg';
import _smartsConnecting from './illustrations/smartsConnecting.svg';
import _smartsFailed from './illustrations/smartsFailed.svg';
import _smartsSuccesful from './illustrations/smartsSuccesful.svg';
import _snapShare from './illustrations/snapShare.svg';
import _startStop from './illustrations/startStop.svg';
import _thermoError from './illustrations/thermoError.svg';
import _thermoErrorBT from './illustrations/thermoErrorBT.svg';
import _thermoErrorWifi from './illustrations/thermoErrorWifi.svg';
import _thermoSuccess from './illustrations/thermoSuccess.svg';
import _thermoSuccessBT from './illustrations/thermoSuccessBT.svg';
import _thermoSuccessWifi from './illustrations/thermoSuccessWifi.svg';
import _updateFirmware from './illustrations/updateFirmware.svg';
import _whatsNew1 from './illustrations/whatsNew1.svg';

export const illustrations = {
  'ambientTemp': _ambientTemp,
  'appDownload': _appDownload,
  'appError': _appError,
  'bonappetit1': _bonappetit1,
  'bonappetit2': _bonappetit2,
  'btConnecting': _btConnecting,
  'btError': _btError,
  'btSuccess': _btSuccess,
  'cookControl': _cookControl,
  'darkLightMode': _darkLightMode,
  'dateAccess': _dateAccess,
  'firmware1': _firmware1,
  'firmware2': _firmware2,
  'firmware3': _firmware3,
  'fwFailed': _fwFailed,
  'illustration1': _illustration1,
  'illustration2': _illustration2,
  'illustration3': _illustration3,
  'illustration4': _illustration4,
  'incompleteSetup': _incompleteSetup,
  'largeLock': _largeLock,
  'missing1': _missing1,
  'missing2': _missing2,
  'missing3': _missing3,
  'missing4': _missing4,
  'missing5': _missing5,
  'missing6': _missing6,
  'missing7': _missing7,
  'missing8': _missing8,
  'no-internet': _no_internet,
  'onboarding1': _onboarding1,
  'onboarding2': _onboarding2,
  'onboarding3': _onboarding3,
  'regErrorThermo': _regErrorThermo,
  'selectIngredient': _selectIngredient,
  'sensorFailure': _sensorFailure,
  'setupComplete': _setupComplete,
  'setupWifi': _setupWifi,
  'smallLight': _smallLight,
  'smartcooker': _smartcooker,
  'smartcookerSleeping': _smartcookerSleeping,
  'smartsConnecting': _smartsConnecting,
  'smartsFailed': _smartsFailed,
  'smartsSuccesful': _smartsSuccesful,
  'snapShare': _snapShare,
  'startStop': _startStop,
  'thermoError': _thermoError,
  'thermoErrorBT': _thermoErrorBT,
  'thermoErrorWifi': _thermoErrorWifi,
  'thermoSuccess': _thermoSuccess,
  'thermoSuccessBT': _thermoSuccessBT,
  'thermoSuccessWifi': _thermoSuccessWifi,
  'updateFirmware': _updateFirmware,
  'whatsNew1': _whatsNew1,
} as const;
