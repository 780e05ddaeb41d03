import { call, type SagaGenerator, select } from 'typed-redux-saga';
import { config } from '@/base/config';
import type { PromiseError } from '@/base/errors';
import { sagaLog } from '@/base/log';
import { checkAndRefreshToken } from '@/cloud/identityToken';
import { AppConstants } from '@/platform/appConstants';
import { tokenSelector, userIdSelector, userSelector } from '@/state/auth/selectors';
import { checkEmptyUser } from '@/state/auth/user';
import { isServerFailure, serverErrors } from '@/state/network/serverErrors';
import { processEndpoint } from './endpoint';
import { processFeatureFlagsParams } from './featureFlagHeader';
import { setHttpHeaders } from './headers';
import { HttpError, type HttpResponse } from './http';
import { defaultHttpInstance } from './instances';
import {
  type ArgsOf,
  type CallOptions,
  type Configuration,
  callOperation,
  type DataOf,
  listParameters,
  type Operation,
  type OperationGroup,
} from './operation';
import { checkTimeDrift } from './timeDrift';

/** Body of every response from the maker's services. */
export interface ApiResponseEnvelope {
  success: boolean;
  data?: unknown;
  code?: string;
  message?: string;
}

export interface FetchApiParams<Group extends OperationGroup, Name extends keyof Group> {
  service: Group;
  /**
   * Authorisation and address of the call. Operations that require a user get the signed-in user's token. Set
   * `accessToken` for a user who isn't signed in yet.
   */
  serviceParams?: Configuration;
  functionName: Name;
  /** Arguments in the declared order. Options for this call may follow. */
  functionParams?: ArgsOf<Group[Name]> | [...Required<ArgsOf<Group[Name]>>, CallOptions];
  /** Maximum number of attempts. */
  retryNumber?: number;
  /** Key of the service in its address. */
  prismaService?: string;
}

/**
 * Whether a failed request may be repeated at once. A request that was rejected for its token has changed nothing. After
 * a server error, the service may already have done the work, so only requests that can safely run twice are repeated.
 */
const mayRepeat = (status: number | undefined, { isNonIdempotent }: Operation) =>
  status === 401 || status === 403 || (status === 500 && !isNonIdempotent);

/**
 * Whether another user has signed in. Then the request must not be repeated, because it would use that user's token.
 */
function* hasUserChanged(userId: string | undefined) {
  const current = yield* select(userIdSelector);
  return Boolean(current) && current !== userId;
}

const temporaryErrors = new WeakSet<object>();

/**
 * Whether the service failed or was busy. Such an error is temporary, and doesn't mean that the request itself was
 * wrong.
 */
export const isTemporaryFailure = (error: unknown): boolean =>
  typeof error === 'object' && error !== null && temporaryErrors.has(error);

const readEnvelope = (response?: HttpResponse) => (response?.data || {}) as Partial<ApiResponseEnvelope>;

/**
 * Returns the data of a successful response. Otherwise throws `{ message, code }`. Without data, the result is an empty
 * record, even if a list is expected. So check lists with `Array.isArray`.
 */
export function processFetchResponse(response?: HttpResponse): unknown {
  const { success, data = {}, message, code } = readEnvelope(response);
  const hasErrorStatus = !response || response.status < 200 || response.status > 299;
  if (success === true && !hasErrorStatus) return data;
  const error: PromiseError = {
    message: message || AppConstants.Error.Server.default,
    code: code || AppConstants.Error.Server.code,
  };
  if (response && isServerFailure(response.status)) temporaryErrors.add(error);
  throw error;
}

/** Runs an operation of a REST service: `const devices = yield* fetchApi({…})`. */
export function* fetchApi<Group extends OperationGroup, Name extends keyof Group & string>({
  service,
  serviceParams = {},
  functionName,
  functionParams = [] as never,
  retryNumber = 4,
  prismaService,
}: FetchApiParams<Group, Name>): SagaGenerator<DataOf<Group[Name]>> {
  const userId = yield* select(userIdSelector);
  const { baseOptions } = serviceParams;
  const headers = setHttpHeaders(baseOptions?.headers);
  const configuration: Configuration = { ...serviceParams, baseOptions: { ...baseOptions, headers } };
  const baseUrl =
    processEndpoint({ endpoint: config.PRISMA_ENDPOINT, service: prismaService }) ??
    config.API_ENDPOINT + config.API_VERSION;
  const row = service[functionName] as Group[Name];
  if (row.auth === 'bearer') {
    const { accessToken = yield* select(tokenSelector) } = serviceParams;
    configuration.accessToken = (yield* checkAndRefreshToken()) || accessToken;
  }
  const declared = listParameters(row).length;
  const params = yield* processFeatureFlagsParams({ functionParams, declared });

  for (let attempt = 0; attempt < retryNumber; attempt += 1) {
    let errorResponse: HttpResponse | undefined;
    try {
      const response = yield* call(callOperation, {
        name: functionName,
        row,
        params,
        configuration,
        baseUrl,
        send: defaultHttpInstance,
      });
      serverErrors.reset();
      // Ignore the clock of other servers, such as the router that responds with a hotel's login page.
      if (readEnvelope(response).success !== undefined) yield* checkTimeDrift(response);
      return processFetchResponse(response) as DataOf<Group[Name]>;
    } catch (error) {
      errorResponse = error instanceof HttpError ? error.response : undefined;
      const { code, message } = errorResponse
        ? readEnvelope(errorResponse)
        : (error as Partial<PromiseError>);
      const status = errorResponse?.status;
      // Don't log the request or the whole response. They contain the token and personal data.
      sagaLog.error('errorResponse', { attempt, status, code, message, operation: functionName });
    }
    if (errorResponse && isServerFailure(errorResponse.status)) serverErrors.add();
    // If other requests have failed, too, don't repeat this one: the cloud is probably overloaded.
    const isOverloaded = errorResponse?.status === 500 && serverErrors.count >= retryNumber;
    const isRepeated = attempt < retryNumber - 1 && !isOverloaded && mayRepeat(errorResponse?.status, row);
    if (!isRepeated || (yield* hasUserChanged(userId))) return processFetchResponse(errorResponse) as never;
    if (!checkEmptyUser(yield* select(userSelector))) {
      // After a 401, request a new token even if the old one hasn't expired, because its session has ended.
      const token = yield* checkAndRefreshToken(errorResponse?.status === 401);
      if (configuration.accessToken) configuration.accessToken = token;
    }
  }
  return undefined as DataOf<Group[Name]>;
}
