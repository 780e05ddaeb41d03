/** Description of a failure, as in failure actions and in the state of requests. */
export interface PromiseError {
  /** Text code from `Errors`, or the status number from an appliance or the cloud. */
  code: string | number;
  /** English text for logs, and for places without a translation. */
  message: string;
  /** Key with its namespace, for example `errors:auth.wrongPassword`. Without a key, the message itself is shown. */
  translationKey?: string;
  translationVariables?: Record<string, unknown>;
  /** Whether the user has already been informed. Callers then show no alert. */
  isKnown?: boolean;
}

/**
 * An entry of `Errors`. It is an error, and also a function that creates similar errors: `Errors.Unknown({ code: 7 })`.
 */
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
    // Set the name for crash reports, which would otherwise call every error "Error".
    AppError.prototype.name = 'AppError';
  }

  static createError(defaults: PromiseError): ErrorEntry {
    const createAppError = (overrides?: Partial<PromiseError>) => new AppError({ ...defaults, ...overrides });
    // With this prototype, the function counts as an error when it is thrown, logged or reported.
    Object.setPrototypeOf(createAppError, AppError.prototype);
    Object.defineProperties(createAppError, {
      name: { value: AppError.prototype.name },
      // Entries are created at start-up, so create the stack trace when it is read.
      stack: { get: () => createAppError().stack },
    });
    return Object.assign(createAppError, defaults) as unknown as ErrorEntry;
  }
}

/** Codes of general failures. Keep the spelling "unavailabe", because codes are compared as they are. */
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

/** All failures that the app knows. The messages are the English texts of the translation keys. */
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

/** Status in an appliance's response to a cloud command. */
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

/** Texts shown instead of a screen's content while offline, by route name. */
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

/** Converts any caught value to the description that failure actions have. */
export function getPromiseError(error: unknown): PromiseError {
  if (AppError.isAppError(error)) return error.promiseError;
  if (!isPromiseErrorLike(error)) return Errors.Unknown({ message: String(error) }).promiseError;
  // Copy the members by name. A spread would lose the error's message, which isn't enumerable.
  const carried = MEMBERS.filter((member) => member in error).map((member) => [member, error[member]]);
  return Errors.Unknown(Object.fromEntries(carried)).promiseError;
}
