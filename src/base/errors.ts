/** What a failure action carries and a request's sub-state keeps. */
export interface PromiseError {
  /** A text of the catalogue, or the status number that an appliance or the cloud answered with. */
  code: string | number;
  /** English, for logs and wherever no translation is shown. */
  message: string;
  /** With its namespace: `errors:auth.wrongPassword`. Without one the message itself is shown. */
  translationKey?: string;
  translationVariables?: Record<string, unknown>;
  /** The person has been told already, so a caller that hears of it adds no alert. */
  isKnown?: boolean;
}

/** An entry of the catalogue is an error by itself and makes others like it: `Errors.Unknown({ code: 7 })`. */
type ErrorEntry = AppError & ((overrides?: Partial<PromiseError>) => AppError);

export class AppError extends Error {
  code: PromiseError['code'];
  translationKey: PromiseError['translationKey'];
  translationVariables: PromiseError['translationVariables'];

  constructor({ code, message, translationKey, translationVariables }: PromiseError) {
    super(message);
    this.code = code;
    this.translationKey = translationKey;
    this.translationVariables = translationVariables;
  }

  get promiseError(): PromiseError {
    const { code, message, translationKey, translationVariables } = this;
    return { code, message, translationKey, translationVariables };
  }

  static isAppError(value: unknown): value is AppError {
    return value instanceof AppError;
  }

  static {
    // Else reports would call it "Error".
    AppError.prototype.name = 'AppError';
  }

  static createError(defaults: PromiseError): ErrorEntry {
    const make = (overrides?: Partial<PromiseError>) => new AppError({ ...defaults, ...overrides });
    // With this prototype the maker passes for an error everywhere: when thrown, logged or reported.
    Object.setPrototypeOf(make, AppError.prototype);
    Object.defineProperties(make, {
      name: { value: AppError.prototype.name },
      // An entry is made before anything fails, so it shows where it is read.
      stack: { get: () => make().stack },
    });
    return Object.assign(make, defaults) as unknown as ErrorEntry;
  }
}

/** The codes of the general failures; "unavailabe" is compared as it is written. */
export const APP_ERROR = {
  REQUEST_FAILED: 'request-failed',
  REQUEST_TIMED_OUT: 'request-timed-out',
  REQUEST_CANCELED: 'request-canceled',
  FAILED_TO_CONNECT: 'connection-failed',
  FAILED_TO_DISCONNECT: 'disconnect-failed',
  ALREADY_REGISTERED: 'already-registered',
  NEED_FACTORY_RESET: 'need-factory-reset',
  UNAUTHENTICATED: 'unauthenticated',
  UNAVAILABLE: 'unavailabe',
  SERVER_ERROR: 'server-error',
  GC_NO_RESPONSE: 'gc-no-response',
} as const;

function entry(code: string, message: string, key: string): ErrorEntry {
  return AppError.createError({ code, message, translationKey: `errors:${key}` });
}

/** Every failure the app knows. The messages are the English texts of the keys. */
export const Errors = {
  RequestFailed: entry(APP_ERROR.REQUEST_FAILED, 'Request failed', 'requestFailed'),
  RequestTimedOut: entry(APP_ERROR.REQUEST_TIMED_OUT, 'Request timed out', 'requestTimedOut'),
  RequestCanceled: entry(APP_ERROR.REQUEST_CANCELED, 'Request canceled', 'requestCanceled'),
  ConnectionFailed: entry(
    APP_ERROR.FAILED_TO_CONNECT,
    'Failed to connect to your product. Please try again!',
    'connectionFailed',
  ),
  DisconnectFailed: entry(
    APP_ERROR.FAILED_TO_DISCONNECT,
    'Failed to disconnect your product. Please try again!',
    'disconnectFailed',
  ),
  AlreadyRegistered: entry(APP_ERROR.ALREADY_REGISTERED, 'Already registered', 'alreadyRegistered'),
  NeedFactoryReset: entry(APP_ERROR.NEED_FACTORY_RESET, 'Need factory reset', 'needFactoryReset'),
  Unauthenticated: entry(APP_ERROR.UNAUTHENTICATED, 'Unauthenticated', 'unauthenticated'),
  Unavailable: entry(APP_ERROR.UNAVAILABLE, 'Unavailable', 'unavailable'),
  ServerError: entry(APP_ERROR.SERVER_ERROR, 'Server error', 'serverError'),
  GcNoResponse: entry(APP_ERROR.GC_NO_RESPONSE, 'GC no response', 'gcNoResponse'),
  Unknown: entry('unknown', 'Something went wrong. Please try again!', 'unknown'),
  Forbidden: entry('Forbidden', 'Forbidden', 'forbidden'),

  App: {
    InvalidInput: entry('app/invalid-input', 'Invalid input provided', 'app.invalidInput'),
    NotSupported: entry('app/not-supported', 'Not supported', 'app.notSupported'),
    InvalidResponse: entry('app/invalid-response', 'Invalid response', 'app.invalidResponse'),
  },

  Auth: {
    UserNotFound: entry(
      'auth/user-not-found',
      'Incorrect entry. Please check and try again.',
      'auth.userNotFound',
    ),
    InvalidEmail: entry(
      'auth/invalid-email',
      'Invalid email. Please check and try again.',
      'auth.invalidEmail',
    ),
    WrongPassword: entry(
      'auth/wrong-password',
      'Incorrect password. Please try again.',
      'auth.wrongPassword',
    ),
    TooManyRequests: entry(
      'auth/too-many-requests',
      'Too many login attempts. You can try again later or reset your password to unlock.',
      'auth.tooManyRequests',
    ),
    EmailAlreadyInUse: entry(
      'auth/email-already-in-use',
      'Account with this email already exists.',
      'auth.emailAlreadyInUse',
    ),
    InvalidCredential: entry(
      'auth/invalid-credential',
      'Incorrect email or password. Please try again.',
      'auth.invalidCredential',
    ),
    RequiresRecentLogin: entry(
      'auth/requires-recent-login',
      "Please confirm that it's you, then try again.",
      'auth.requiresRecentLogin',
    ),
    SignInFailed: entry('auth/sign-in-failed', 'Sign in failed', 'auth.signInFailed'),
    InvalidResponse: entry('auth/invalid-response', 'Invalid response', 'auth.invalidResponse'),
    DefaultError: entry('auth/default-error', 'Authentication error occurred', 'auth.default'),
    Cancelled: entry('auth/cancelled', 'Sign-in was cancelled', 'auth.cancelled'),
    NoIdentityToken: entry(
      'auth/no-identity-token',
      'Sign-in failed - no identity token returned',
      'auth.noIdentityToken',
    ),
    AppleNotSupported: entry(
      'auth/apple-not-supported',
      'Apple Sign-In is not supported on this device',
      'auth.appleNotSupported',
    ),
    GoogleSignInInProgress: entry(
      'auth/google-sign-in-in-progress',
      'Sign-in is already in progress',
      'auth.googleSignInInProgress',
    ),
    GooglePlayServicesNotAvailable: entry(
      'auth/google-play-services-not-available',
      'Google Play Services not available',
      'auth.googlePlayServicesNotAvailable',
    ),
  },

  Permissions: {
    LocationRequired: entry(
      'permissions/location-required',
      'Torvel needs location access for basic features like connecting to your product.',
      'permissions.locationRequired',
    ),
    BluetoothRequired: entry(
      'permissions/bluetooth-required',
      'Torvel needs Bluetooth access for basic features like connecting to your product.',
      'permissions.bluetoothRequired',
    ),
    CameraRequired: entry(
      'permissions/camera-required',
      'Torvel does not have access to your Camera. Please allow access in order to take a picture.',
      'permissions.cameraRequired',
    ),
  },

  Command: {
    Failed: entry('command/failed', 'Failed to send command. Please try again!', 'command.failed'),
    InvalidCommand: entry('command/invalid-command', 'Error: Invalid command', 'command.invalidCommand'),
    Incompatible: entry('command/incompatible', 'Incompatible version', 'command.incompatible'),
    WrongEnv: entry('command/wrong-env', 'Wrong environment', 'command.wrongEnv'),
    NotSupported: entry('command/not-supported', 'Command not supported', 'command.notSupported'),
    InvalidFormat: entry('command/invalid-format', 'Invalid data format', 'command.invalidFormat'),
    FailedExecution: entry('command/failed-execution', 'Failed execution', 'command.failedExecution'),
    PartiallyExecuted: entry('command/partially-executed', 'Partially executed', 'command.partiallyExecuted'),
  },

  Test: {
    SentryException: entry('test/sentry-exception', 'Sentry test exception', 'test.sentryException'),
  },
};

/** The status that an appliance's answer to a cloud command carries. */
export const MQTTCommandResponseStatus = {
  OK: 0,
  ERR_INCOMPATIBLE: -1,
  ERR_WRONG_ENV: -2,
  ERR_NOT_SUPPORTED: -3,
  ERR_INVALID_FORMAT: -4,
  ERR_FAILED_EXECUTION: -5,
  ERR_PARTIALLY_EXECUTED: -6,
} as const;
export type MQTTCommandResponseStatus =
  (typeof MQTTCommandResponseStatus)[keyof typeof MQTTCommandResponseStatus];

export const APP_ERROR_MESSAGES = {
  CLOUD_CONNECTION_FAILED: 'Cloud Connection Failed.\nPlease try again.',
  WIFI_CONNECTION_FAILED: 'Wi-Fi Connection Failed.\nPlease try again.',
  REQUEST_TIMED_OUT: 'Error: Timeout, please try again!',
} as const;

/** Shown instead of a screen's content while the internet is out of reach, by route name. */
export const OFFLINE_ERROR_MESSAGES: Readonly<Partial<Record<string, string>>> = {
  BasketHistory: 'No internet connection found. Please reconnect and try again.',
  BasketHistoryDetail:
    'No internet connection found. Please reconnect and try again or your changes will not be saved.',
};

const MEMBERS = ['code', 'message', 'translationKey', 'translationVariables'] as const;

export function isErrorWithCode(value: unknown): value is { code: string | number } {
  if (typeof value !== 'object' || value === null || !('code' in value)) return false;
  return typeof value.code === 'string' || typeof value.code === 'number';
}

export function isPromiseErrorLike(value: unknown): value is Partial<PromiseError> {
  return (
    typeof value === 'object' &&
    value !== null &&
    ('code' in value || 'message' in value || 'translationKey' in value)
  );
}

/** Turns whatever was caught into the record that failure actions carry. */
export function getPromiseError(error: unknown): PromiseError {
  if (AppError.isAppError(error)) return error.promiseError;
  if (!isPromiseErrorLike(error)) return Errors.Unknown({ message: String(error) }).promiseError;
  // Not a spread: an error's own message is no enumerable member.
  const carried = MEMBERS.filter((member) => member in error).map((member) => [member, error[member]]);
  return Errors.Unknown(Object.fromEntries(carried)).promiseError;
}
