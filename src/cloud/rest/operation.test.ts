/*
 * Passes rows of the real service tables through `callOperation` and `sendHttp`, and inspects what
 * reaches the stubbed `fetch`. This covers the building of requests as well as the rows
 * themselves. `runOperation` supplies the fixed name and base address, so a test only chooses the
 * row, its arguments and, for credentials, the configuration.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AuthApi } from './auth';
import { CalculatorApi } from './calculator';
import { DeviceApi } from './devices';
import { HelpApi } from './help';
import { sendHttp } from './http';
import { callOperation, type Operation } from './operation';
import { RecipesApi } from './recipes';
import { UserApi } from './users';

const request = vi.fn<typeof fetch>();

beforeEach(() => {
  // Creates a response for each call, because the body of a `Response` can be read only once.
  request.mockReset().mockImplementation(async () => new Response('{}'));
  vi.stubGlobal('fetch', request);
});
afterEach(() => {
  vi.unstubAllGlobals();
});

const runOperation = (row: Operation, params: unknown[], configuration = {}) =>
  callOperation({ name: 'it', row, params, configuration, baseUrl: 'base', send: sendHttp });

/**
 * Built in UTC, so the expected timestamp doesn't depend on the time zone of the machine.
 */
const noon = new Date(Date.UTC(2030, 0, 1, 12));

// Undefined arguments and empty lists leave no key, null is sent as the word "null", and an empty
// string keeps its key. A list repeats its key unless the row has a list format: then `['1', '2']`
// becomes `1%2C2`, and an empty list becomes an empty value. `getDynamicRecipesScreen` takes the
// category as its last argument but sends it first, because of `queryOrder`.
test.each<[Operation, unknown[], string]>([
  [DeviceApi.getUserDevices, [false, 'a b'], '/devices?hidden=false&device_id=a+b'],
  [DeviceApi.checkForUpdate, [], '/check-for-updates'],
  [DeviceApi.getProbeByAddress, ['C0:FF/ 1'], '/probes-by-address/C0%3AFF%2F%201'],
  [DeviceApi.iotThingSearchIndex, ['1,2'], '/iot-thing-search-index?device_ids=1%2C2'],
  [
    DeviceApi.sessionGraph,
    ['s', undefined, null, ['a', 'b'], []],
    '/session-graph?session_id=s&end_time=null&measures=a&measures=b',
  ],
  [
    RecipesApi.getDynamicRecipesScreen,
    [4, 0, noon, 'c'],
    '/dynamic-recipes-screen?device_category_id=c&limit=4&offset=0&timestamp=2030-01-01T12%3A00%3A00.000Z',
  ],
  [
    RecipesApi.getDynamicRecipesScreen,
    [4, 4, 'as stored'],
    '/dynamic-recipes-screen?limit=4&offset=4&timestamp=as+stored',
  ],
  [RecipesApi.getUserRecipesLiked, [true, '', 20], '/likes?include_dependencies=true&after=&limit=20'],
  [CalculatorApi.getAppTree, [['1', '2'], [], 5], '/app-tree-paginate?ids=1%2C2&path=&levels=5'],
  [CalculatorApi.calculatorSearch, ['', '', ''], '/search?query=&version=&calculator_type='],
  [
    HelpApi.searchHelp,
    ['lid', ['faq', 'troubleshooting'], ['2', 'NULL'], true, 20],
    '/search?query=lid&indices=faq%2Ctroubleshooting&device_category_id=2%2CNULL&group_by_device_category=true&size=20',
  ],
  [HelpApi.getTroubleshootingSolutions, [''], '/troubleshooting//solutions'],
])('address of the request for %o with the arguments %j', async (row, params, url) => {
  await runOperation(row, params);
  expect(request.mock.lastCall?.[0]).toBe(`base${url}`);
});

test('a body leaves out undefined members, keeps nulls and has a content type', async () => {
  await runOperation(UserApi.createUserClient, [{ region: 'US', brand: undefined, model_number: null }]);
  expect(request.mock.lastCall?.[1]).toMatchObject({
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: '{"region":"US","model_number":null}',
  });
  await runOperation(UserApi.updateNotification, []);
  expect(request.mock.lastCall?.[1]).toMatchObject({ method: 'PATCH', headers: {}, body: undefined });
});

// The error names the first missing argument in camel case, so `calculator_type` is reported as
// `calculatorType`. An empty string counts as present, which is why the search fails only at its
// third argument.
test.each<[Operation, unknown[], string]>([
  [DeviceApi.patchOtaStatus, [undefined, {}], 'deviceId'],
  [DeviceApi.getProbes, [null], 'serialNumber'],
  [AuthApi.sendPasswordReset, [], 'sendPasswordResetBody'],
  [CalculatorApi.calculatorSearch, ['', '1'], 'calculatorType'],
])('no request is sent if a required argument is missing: %o', async (row, params, field) => {
  await expect(runOperation(row, params)).rejects.toMatchObject({ name: 'RequiredError', field });
  expect(request).not.toHaveBeenCalled();
});

test.each<[string, Operation, object]>([
  ['the token', DeviceApi.getUserDevices, { Authorization: 'Bearer token', 'Accept-Language': 'en' }],
  ['an API key', DeviceApi.checkForUpdate, { 'x-api-key': 'key of x-api-key', 'Accept-Language': 'en' }],
  ['nothing', DeviceApi.getActions, { 'Accept-Language': 'en' }],
])('%s is sent if the operation requires it', async (_case, row, headers) => {
  // Both credentials are available in each case, so only the row's `auth` decides which one is
  // sent. The key's function receives the name of the header.
  const configuration = {
    accessToken: async () => 'token',
    apiKey: (header: string) => `key of ${header}`,
    baseOptions: { headers: { 'Accept-Language': 'en' } },
  };
  await runOperation(row, [], configuration);
  // Compares all headers, so a credential that the operation doesn't ask for would fail the test.
  expect(request.mock.lastCall?.[1]?.headers).toEqual(headers);
});
