import { call, type SagaGenerator, select } from 'typed-redux-saga';
import { config } from '@/base/config';
import type { PromiseError } from '@/base/errors';
import { sagaLog } from '@/base/log';
import { checkAndRefreshToken } from '@/cloud/identityToken';
import { AppConstants } from '@/platform/appConstants';
import { tokenSelector, userIdSelector, userSelector } from '@/state/auth/selectors';
import { checkEmptyUser } from '@/state/auth/user';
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

/** The body of every answer of the maker's services. */
export interface ApiResponseEnvelope {
  success: boolean;
  data?: unknown;
  code?: string;
  message?: string;
}

export interface FetchApiParams<Group extends OperationGroup, Name extends keyof Group> {
  service: Group;
  /**
   * Operations that want to know the person get the token of the person who is signed in; `accessToken` is for one who isn't
   * yet.
   */
  serviceParams?: Configuration;
  functionName: Name;
  /** The arguments in declared order; the call's own options may stand after all of them. */
  functionParams?: ArgsOf<Group[Name]> | [...Required<ArgsOf<Group[Name]>>, CallOptions];
  /** How often the request is sent at most. */
  retryNumber?: number;
  /** The key of the service in its address. */
  prismaService?: string;
}

/** After a refusal nothing was done; a service that fails may have done the work before. */
const mayRepeat = (status: number | undefined, { makesAnother }: Operation) =>
  status === 401 || status === 403 || (status === 500 && !makesAnother);

/** Whether somebody else has signed in since, in whose name it must not be sent again. */
function* isSomebodyElse(userId: string | undefined) {
  const current = yield* select(userIdSelector);
  return Boolean(current) && current !== userId;
}

const passing = new WeakSet<object>();

/** Whether a service failed or was busy: that is over soon, and says nothing about what was asked. */
export const isPassing = (error: unknown): boolean =>
  typeof error === 'object' && error !== null && passing.has(error);

const TOO_MANY_REQUESTS = 429;

const readEnvelope = (response?: HttpResponse) => (response?.data || {}) as Partial<ApiResponseEnvelope>;

/**
 * The data of a good answer; anything else is thrown as {`message`, `code`}. An answer without data gives an empty
 * record, also where a list is meant: ask `Array.isArray`.
 */
export function processFetchResponse(response?: HttpResponse): unknown {
  const { success, data = {}, message, code } = readEnvelope(response);
  const isRefused = !response || response.status < 200 || response.status > 299;
  if (success === true && !isRefused) return data;
  const error: PromiseError = {
    message: message || AppConstants.Error.Server.default,
    code: code || AppConstants.Error.Server.code,
  };
  if (response && (response.status >= 500 || response.status === TOO_MANY_REQUESTS)) passing.add(error);
  throw error;
}

/** Runs one operation of a REST service: `const devices = yield* fetchApi({…})`. */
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
    let refusal: HttpResponse | undefined;
    try {
      const response = yield* call(callOperation, {
        name: functionName,
        row,
        params,
        configuration,
        baseUrl,
        send: defaultHttpInstance,
      });
      yield* checkTimeDrift(response);
      return processFetchResponse(response) as DataOf<Group[Name]>;
    } catch (error) {
      refusal = error instanceof HttpError ? error.response : undefined;
      const { code, message } = refusal ? readEnvelope(refusal) : (error as Partial<PromiseError>);
      const status = refusal?.status;
      // Requests and whole answers stay out of the log: they hold the token and people's data.
      sagaLog.error('errorResponse', { attempt, status, code, message, operation: functionName });
    }
    const isRepeated = attempt < retryNumber - 1 && mayRepeat(refusal?.status, row);
    if (!isRepeated || (yield* isSomebodyElse(userId))) return processFetchResponse(refusal) as never;
    if (!checkEmptyUser(yield* select(userSelector))) {
      // A token that is refused before its time tells of a session that has ended.
      const token = yield* checkAndRefreshToken(refusal?.status === 401);
      if (configuration.accessToken) configuration.accessToken = token;
    }
  }
  return undefined as DataOf<Group[Name]>;
}
