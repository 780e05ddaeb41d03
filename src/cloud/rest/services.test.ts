/*
 * Sends the operations of each service table to the simulated cloud, so that the tables and the
 * simulator can't drift apart unnoticed. `callAll` goes through a group, restores the needed
 * records with `prepare` before each call, and collects the answers. It fails if an answer doesn't
 * report success, and otherwise returns them for closer checks. The tests share `cloud`, which is
 * started anew before each of them. The last test continues from a signed address to the upload
 * itself.
 */
import { beforeEach, expect, test } from 'vitest';
import { config } from '@/base/config';
import { mockPhotoDrawing } from '@/testing/mockPhotoDrawing';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { COOKER } from '../../../simulator/services/appliances';
import { AssetsApi } from './assets';
import { AuthApi } from './auth';
import { CalculatorApi } from './calculator';
import { DeviceApi } from './devices';
import { processEndpoint } from './endpoint';
import { HelpApi } from './help';
import { sendHttp } from './http';
import { type ArgsOf, callOperation, type OperationGroup } from './operation';
import { RecipesApi } from './recipes';
import { uploadImage } from './uploadImage';
import { UserApi } from './users';

const drawPhoto = mockPhotoDrawing();

/**
 * Requires an entry with matching arguments for each operation of a group. An operation that is
 * added to a table without arguments here is a type error.
 */
type OperationArgs<Group extends OperationGroup> = { [Name in keyof Group]: ArgsOf<Group[Name]> };

const PROBE = '0b5e7a52-6c1d-4f0e-9a37-2d8c4e61f101';
/**
 * `getClients` is called with this `device_id`, while `updateUserClient` uses the id `c` under
 * which `prepare` stores the record.
 */
const client = { device_id: 'phone', is_tablet: false, region: 'US', language_code: 'en' };
const favorite = { name: 'Rice', model_number: 'TP21-6-WIFI', data: {} };
const history = { type: 2, model_number: 'TP21-6-WIFI', data: { session_id: 's' } };

let cloud: Awaited<ReturnType<typeof startSignedInCloud>>;
beforeEach(async () => {
  cloud = await startSignedInCloud();
});

/** Creates the records that the operations need. Called before each operation. */
function prepare() {
  // The keys are fixed, so a record that one operation deleted is back for the next. For example,
  // `f` is needed both by `deleteCalculatorFavorites` and by `patchCalculatorFavorites`, whichever
  // comes first.
  const { store } = cloud.cloud;
  const { user_id } = cloud.user;
  const created_at = new Date().toISOString();
  const ownerFields = { user_id, created_at };
  store.records('appliances').put(COOKER, {
    device_id: COOKER,
    model_number: 'TP21-6-WIFI',
    signature: 'signed',
    owner: user_id,
  });
  store
    .records('favorite calculations')
    .put('f', { ...favorite, ...ownerFields, favorite_calculation_id: 'f' });
  store.records('cooking history').put('h', { ...history, ...ownerFields, cooking_history_id: 'h' });
  store.records('notices').put('n', { ...ownerFields, notification_id: 'n', title: 'Hello', is_new: true });
  store.records('user clients').put('c', { ...client, ...ownerFields, client_id: 'c' });
}

/**
 * Calls the operations one after another, in the order of the table, because they share the
 * cloud's records. A failure doesn't stop the loop, so a single run shows all operations that were
 * rejected.
 */
async function callAll<Group extends OperationGroup>(
  service: string,
  group: Group,
  argsByOperation: OperationArgs<Group>,
) {
  const responses: Record<string, unknown> = {};
  for (const [name, row] of Object.entries(group)) {
    prepare();
    const accessToken = cloud.issueToken();
    // Operations with an API key don't send the user's token. Add its header to the call, as the app does.
    const options = row.auth === 'apiKey' && { headers: { Authorization: `Bearer ${accessToken}` } };
    // `callOperation` looks for the options right behind the last declared parameter. The
    // arguments of an operation with an API key must therefore be complete, with undefined for
    // those not used, or the options would be taken for one of them.
    const args = argsByOperation[name] as unknown[];
    const response = await callOperation({
      name,
      row,
      params: options ? [...args, options] : args,
      configuration: { accessToken },
      baseUrl: processEndpoint({ endpoint: config.PRISMA_ENDPOINT, service }) ?? '',
      send: sendHttp,
    }).catch((error) => error.response ?? error);
    // An error without a response has no `data`. The undefined that is stored for it counts as a
    // rejection below.
    responses[name] = response.data;
  }
  const rejected = Object.entries(responses).filter(
    ([, answer]) => !(answer as { success?: boolean })?.success,
  );
  // Comparing with an empty list, rather than counting, makes a failure show the names and answers
  // of the rejected operations.
  expect(rejected).toEqual([]);
  return responses;
}

test('the simulated cloud accepts all operations of the auth and users services', async () => {
  const { user_id, email } = cloud.user;
  await callAll('auth', AuthApi, {
    getCognitoCredentials: [],
    sendEmailVerification: [],
    sendPasswordReset: [{ email }],
    signin: [],
    signup: [],
  });
  // Deleting the user is kept for last, since the other operations act on that user's account and
  // records.
  const { deleteUser, ...others } = UserApi;
  await callAll('users', others, {
    createUserClient: [client],
    deleteCalculatorFavorites: ['f'],
    deleteCookingHistory: ['h'],
    deleteNotification: ['n'],
    getCalculatorFavorites: [],
    getClients: ['phone'],
    getCookAgain: [''],
    getNotification: [20],
    getRecentlyMade: [20],
    getSessionsCookingHistoryJoin: ['s'],
    getUserSettings: [],
    patchCalculatorFavorites: ['f', favorite],
    postCalculatorFavorites: [favorite],
    postCookingHistory: [history],
    updateLiveActivity: ['l', { activity_state: 'dismissed' }],
    updateNotification: [],
    updateUser: [user_id, { first_name: 'Ann', last_name: 'Lee' }],
    updateUserClient: ['c', client],
    updateUserSettings: [user_id, { notifications: { cooking: false }, shopping: {} }],
  });
  await callAll('users', { deleteUser }, { deleteUser: [user_id] });
});

// The signature and the model number repeat those of the appliance that `prepare` stores. In
// `sessionGraph`, undefined holds the places of arguments that aren't sent, so that the later ones
// keep their positions.
test('the simulated cloud accepts all operations of the devices service', async () => {
  await callAll('devices', DeviceApi, {
    activateWarranty: [{ device_id: COOKER, signature: 'signed' }],
    checkForUpdate: ['TP21-6-WIFI', '1.0.0'],
    checkRegistrationStatus: [COOKER],
    deregisterDevice: [{ device_id: COOKER }],
    getActionValues: [],
    getActions: [],
    getCertificates: ['string', 'root.ca.bundle.pem'],
    getDevicesCategories: ['appliance'],
    getDevicesModels: ['appliance'],
    getFeatureCompatibilities: [],
    getFileTransfer: [COOKER, 'string', 'config'],
    getNotificationCategories: [],
    getOtaStatus: [COOKER],
    getProbeByAddress: ['C0:FF:EE:00:00:01', 'appearance'],
    getProbeBySerialNumber: ['PRD-0000001', 'appearance'],
    getProbes: ['PRD-0000001'],
    getUserDevices: [false],
    iotThingSearchIndex: [COOKER],
    patchOtaStatus: [COOKER, { is_new: false }],
    putOtaStatus: [COOKER, { ota_status: 1 }],
    registerDevice: [{ device_id: COOKER, signature: 'signed', factory_reset: false }],
    registerProbe: [{ serial_number: 'PRD-0000001' }],
    sessionGraph: ['s', undefined, undefined, ['internal_temp'], ['probe'], undefined, '5s'],
    updateDevice: [COOKER, { name: 'Big pot' }],
    updateProbe: [PROBE, { name: 'Roast' }],
  });
});

test('the simulated cloud accepts all operations of the recipes service', async () => {
  const responses = await callAll('recipes', RecipesApi, {
    deleteRecipeUserLiked: ['beef-stew'],
    getAppliances: [],
    getCategories: [],
    getChefTips: [],
    getDynamicRecipesScreen: [4, 0, new Date()],
    getFilterPresets: [],
    getGreetings: [new Date()],
    getHowtos: [],
    getKitchenInsights: [],
    getMoreLikeThisRecipes: ['beef-stew'],
    getRecipes: [true],
    getRecipesLinkedRecipes: ['beef-stew'],
    getRecipesMoreLikeThis: ['beef-stew'],
    getRecipesSourceRecipes: ['beef-stew'],
    getSearchSuggest: ['pi'],
    getTags: [true],
    getTrending: [],
    getUserRecipesLiked: [true, '', 20],
    postRecipeUserLiked: ['beef-stew'],
    searchRecipes: [undefined, 'stew', 'recipe_id,tags.tag.name', 15, 0, '', 'Easy,Medium'],
  });
  // Success alone wouldn't show that the search text arrived. An array must match in length here,
  // so a second hit would fail the test too.
  expect(responses.searchRecipes).toMatchObject({
    data: { hits: { total: { value: 1 }, hits: [{ _source: { recipe_id: 'beef-stew' } }] } },
  });
});

test('the simulated cloud accepts all operations of the calculator and help services', async () => {
  const responses = await callAll('calculator', CalculatorApi, {
    calculatorSearch: ['steak', '1.0.0', 'AST', undefined, ['category', 'cut'], true, true, 15],
    getAppTree: [[], ['root'], 5],
    getCalculatorTypes: ['3', 'app', true, '1.0.0', '0.9.0'],
    getResultOptions: [true, 'ASC'],
  });
  // The answer only contains the address of the presets, so the file behind it is fetched
  // separately.
  const types = responses.getCalculatorTypes as { data: { versions: { tree_url: string }[] }[] };
  const presets = await fetch(types.data[0]?.versions[0]?.tree_url ?? '');
  // The file itself is compressed, so `fetch` doesn't unpack it as it would a compressed transfer.
  const inflated = presets.body?.pipeThrough(new DecompressionStream('gzip'));
  // `toHaveProperty` splits a string at dots. This one has none, so it is looked up as a single
  // key.
  expect(await new Response(inflated).json()).toHaveProperty(
    'root|beef|steaks|ribeye_steak|1_in|medium|results',
  );

  await callAll('help', HelpApi, {
    createSupportCase: [{ reason: 'Other', description: 'Hello', orgid: '1', origin: 'Torvel Mobile App' }],
    getFaqInstructionsSteps: ['clean-lid'],
    getHelpFaq: [],
    getHelpSectionsAbout: [],
    getHelpSectionsFaq: ['NULL'],
    getHelpSectionsTroubleshooting: ['2'],
    getSupportDevices: [],
    getTroubleshootingSolutions: ['wifi'],
    searchHelp: ['lid', ['faq'], [], true, 20],
  });
});

test('a copy of a picture can only be uploaded to its signed address', async () => {
  // The answer's `data` is the signed address itself, not an object.
  const { upload } = (await callAll('assets', AssetsApi, {
    upload: [{ category: 'profiles', media_type: 'image', media_path: 'me.png' }],
  })) as { upload: { data: string } };
  // Upload the redrawn copy: the original photo may contain the place where it was taken.
  const imagePath = 'data:image/png;base64,BAUG';
  // Stands for the redrawn copy, whose bytes differ from those in `imagePath`. Finding 1, 2, 3 in
  // the cloud below proves that the copy was stored and not the photo that was passed in.
  drawPhoto.mockResolvedValueOnce('data:image/png;base64,AQID');
  const stored = await uploadImage({ imagePath, url: upload.data });
  expect(stored.headers.get('x-amz-version-id')).toBeTruthy();
  const shown = await fetch(`${cloud.cloud.url}/media/profiles/images/512/me.png`);
  expect([...new Uint8Array(await shown.arrayBuffer())]).toEqual([1, 2, 3]);
  // The signature belongs to one file name, so the same address with another name is refused.
  // `uploadImage` returns this response instead of throwing.
  expect((await uploadImage({ imagePath, url: upload.data.replace('me.png', 'you.png') })).status).toBe(403);
});
