import { expect, test, vi } from 'vitest';
import { watchInvalidAccount } from '@/account/invalidAccount';
import { getUnsentText, storeUnsentText } from '@/comments/sending/unsent';
import { createProtocol } from '@/devices/protocol/createProtocol';
import { getRequestId } from '@/devices/protocol/requestId';
import { notifications } from '@/platform/notifications';
import { authActionCreators as auth } from '@/state/auth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { favoriteActionCreators } from '@/state/favorite/actions';
import { historyActionCreators } from '@/state/history/actions';
import { searchActionCreators } from '@/state/search/actions';
import { type RootState, slices } from '@/state/slices';
import { toasts } from '@/ui/design/toast/toasts';
import type { Hub } from '../../../simulator/appliances/hub/hub';
import type { Oven } from '../../../simulator/appliances/oven/oven';
import { createAccount } from '../../../simulator/identity/accounts';
import { likesOf } from '../../../simulator/services/recipes';
import { historyOf } from '../../../simulator/services/userActivity';
import { createDice, type Dice } from './dice';
import { type Home, startHomeSimulation } from './homeSimulation';
import { createIdentityProvider } from './identityProvider';
import { createHubCook, createKitchenUser, createOvenCook } from './kitchenUser';
import { createRecipeFollower } from './recipeFollower';
import { createRecipeUser } from './recipeUser';

vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));

/** `PEOPLE_SEEDS="1 2 3"` runs other seeds. */
const { PEOPLE_SEEDS: seeds = '4 24' } = process.env;
const MARK = 'of Ann';
const STEW = 'beef-stew';

/** Returns the personal data in the state, without what is stored for the return of other users. */
const readPersonal = ({ Waiting: _, ...state }: RootState) =>
  Object.entries(slices).flatMap(([key, { owner }]) =>
    Object.entries(state[key as keyof typeof state] ?? {})
      .filter(([field]) => owner === 'user' || (owner as Record<string, string>)[field] === 'user')
      .map(([field, value]) => `${key}.${field}: ${JSON.stringify(value)}`),
  );

/** Random actions by Ann. Some can't reach the cloud before she logs out. */
function createRandomActions({ dispatch }: Home, dice: Dice) {
  const posted: string[] = [];
  const actions = [
    () => {
      const session_id = `${MARK} ${posted.length}`;
      posted.push(session_id);
      dispatch(historyActionCreators.postHistory({ data: { session_id } }));
    },
    () => dispatch(favoriteActionCreators.likeUnlikeRecipe({ recipeId: STEW, like: dice.happens(0.7) })),
    () => dispatch(searchActionCreators.addSearchHistory(`${MARK} ${dice.between(1, 9)}`)),
    () => dispatch(auth.updateUserSettings({ notifications: { [MARK]: dice.happens(0.5) } })),
    () => storeUnsentText({ recipeId: STEW }, { message: MARK, photos: [] }),
  ];
  return { posted, make: () => dice.pick(actions)() };
}

/** Returns the number of finished steps of each recipe. */
const readPlaces = (sessions: object): Record<string, number> =>
  Object.fromEntries(
    Object.values(sessions as RootState['GuidedCooking']['guidedSessions']).map(({ recipeId, progress }) => [
      recipeId,
      progress.filter(Boolean).length,
    ]),
  );

test.for<number>(seeds.split(' ').map(Number))(
  'one user’s data stays hidden from the next and waits for their return, with seed %i',
  { timeout: 0 },
  async (seed) => {
    const dice = createDice(seed);
    const home = await startHomeSimulation(dice.random);
    const { ann, cloud, dispatch, getState, pass } = home;
    const provider = createIdentityProvider(home);
    const stopWatching = watchInvalidAccount();
    const ben = createAccount(cloud, { email: 'ben@example.com', displayName: 'Roe, Ben' });
    await pass(10);
    const recipeUser = createRecipeUser(home, dice);
    const kitchenUser = createKitchenUser(home, dice, recipeUser.has);
    const randomActions = createRandomActions(home, dice);
    let reconnect = () => {};
    const seconds = dice.between(20, 120);
    const offlineAt = dice.between(0, 2 * seconds);
    for (let second = 0; second < seconds; second += 1) {
      await pass(1);
      recipeUser.act();
      kitchenUser.act();
      if (dice.happens(0.1)) randomActions.make();
      if (second === offlineAt) reconnect = home.loseNetwork();
    }
    randomActions.make();
    const mustEndCooks = dice.happens(0.3);
    if (dice.happens(0.3)) await provider.logOut();
    else dispatch(auth.signOutUser(mustEndCooks));
    // The user may switch to another app and back while the logout is pending.
    if (dice.happens(0.5)) home.reopenApp();
    while (getState().Auth.user.user_id) await pass(0.5);
    const { guidedSessions = {} } = getState().Waiting.byPerson[ann.id]?.GuidedCooking ?? {};
    // Wait for requests that were already sent.
    await pass(1);
    const before = home.sentRequests.length;
    if (dice.happens(0.3)) await home.restart(dice.between(0, 60));
    await pass(dice.between(0, 20));
    if (dice.happens(0.5)) home.reopenApp();
    reconnect();

    await provider.signIn(ben);
    await pass(120);
    const annsMarks = [
      MARK,
      ann.id,
      ann.email ?? '',
      ...[...home.hubs, ...home.ovens, ...home.cookers].map(({ id }) => id),
    ];
    const findAnnsData = (texts: string[]) =>
      texts.filter((text) => annsMarks.some((one) => text.includes(one)));
    expect(findAnnsData(readPersonal(getState()))).toEqual([]);
    expect(
      home.sentRequests.slice(before).filter((request) => /\/cmd\/|Bluetooth: write/.test(request)),
    ).toEqual([]);
    expect(await notifications.getScheduledIds()).toEqual([]);
    const bensRecords = [...historyOf(cloud).all(), ...likesOf(cloud).all()].filter(
      ({ user_id }) => user_id === ben.id,
    );
    expect(bensRecords).toEqual([]);
    expect(getUnsentText({ recipeId: STEW })).toBeUndefined();

    dispatch(auth.signOutUser(false));
    await pass(20);
    await provider.signIn(ann);
    await pass(120);
    const places = readPlaces(getState().GuidedCooking.guidedSessions);
    const storedPlaces = readPlaces(guidedSessions);
    expect(Object.keys(places).sort()).toEqual(Object.keys(storedPlaces).sort());
    // Cooks have continued meanwhile, so recipes may have advanced, but none may have lost steps.
    expect(Object.entries(storedPlaces).filter(([recipe, done]) => (places[recipe] ?? 0) < done)).toEqual([]);
    const storedIds = historyOf(cloud)
      .all()
      .map(({ data }) => data.session_id);
    expect(storedIds.filter((id) => String(id).startsWith(MARK)).sort()).toEqual(randomActions.posted.sort());
    stopWatching();
  },
);

/**
 * Starts a pizza and a stew by recipe, and a pie and a steak manually. When it returns, the steak's hub and the stew's
 * cooker have no Wi-Fi.
 */
async function cookDinner(home: Home) {
  const { dispatch, pass, hubs, ovens, cookers } = home;
  const [hub, oven, otherOven, cooker] = [hubs[0], ovens[0], ovens[1], cookers[0]];
  if (!hub || !oven || !otherOven || !cooker) throw new Error('The kitchen lacks an appliance');
  await home.connectHubs();
  hub.setConnectivity({ isOnWifi: false });
  const pizza = createRecipeFollower(home, 'margherita-pizza', oven);
  const stew = createRecipeFollower(home, 'beef-stew', cooker);
  await pizza.open();
  while (oven.cook?.stage !== 'cooking') await pizza.act();
  await stew.open();
  while (cooker.state !== 'cooking') await stew.act();
  cooker.setConnectivity({ isOnWifi: false });

  const dice = createDice(3);
  const [probe] = hub.probes as [(typeof hub.probes)[number]];
  hub.handle({ probe: probe.address, food: 'roast', place: 'grill' });
  function start({ id: deviceId, hardware }: Hub | Oven, sessionId: string, data: Record<string, unknown>) {
    const requestId = getRequestId(createProtocol(hardware.model_number).protocolVersion);
    dispatch(deviceActionCreators.startCookPromise({ deviceId, sessionId, requestId, data }));
  }
  start(hub, 'steak', createHubCook(probe, dice));
  start(otherOven, 'pie', createOvenCook(dice));
  await pass(5);
  otherOven.handle({ press: 'start' });
  await pass(10);
  return {
    pizza,
    cooker,
    getRunningCooks: () => ({
      steak: hub.sessions.length,
      pie: !!otherOven.cook,
      pizza: !!oven.cook,
      stew: cooker.state === 'cooking',
    }),
  };
}

const dinner = { steak: 1, pie: true, pizza: true, stew: true };
const COOKER_WARNING = expect.stringMatching(/^.+ didn't respond and may still be cooking/);

test.each([
  // Signing out ends only the recipes, as the confirmation dialog says.
  ['signs out', true, { ...dinner, pizza: false }, COOKER_WARNING, undefined],
  // The pizza's recipe must continue after the login. Otherwise the oven would stay hot until it stops by itself.
  ['is signed out by a password change', false, dinner, undefined, 'xxxxx.'],
])(
  'a user who %s while food cooks is told, and gets its alerts after logging in again',
  { timeout: 600_000 },
  async (_, isUserAction, runningCooks, warning, progress) => {
    const home = await startHomeSimulation(() => 0.5);
    const { ann, cloud, dispatch, getState, pass } = home;
    const provider = createIdentityProvider(home);
    const stopWatching = watchInvalidAccount();
    const ben = createAccount(cloud, { email: 'ben@example.com', displayName: 'Roe, Ben' });
    await pass(10);
    const { pizza, cooker, getRunningCooks } = await cookDinner(home);
    expect(getRunningCooks()).toEqual(dinner);

    let knownCount = home.phoneAlerts.length;
    function takeNewAlerts() {
      const newAlerts = home.phoneAlerts.slice(knownCount).map(({ title, body }) => `${title}: ${body}`);
      knownCount += newAlerts.length;
      return newAlerts;
    }
    toasts.hide();
    if (isUserAction) dispatch(auth.signOutUser(true));
    else await provider.logOut();
    while (getState().Auth.user.user_id) await pass(0.5);
    expect(getRunningCooks()).toEqual(runningCooks);
    expect(toasts.getShown()?.text2).toEqual(warning);
    // Look only at the last message. The cloud may have sent an alert for the oven before it.
    expect(takeNewAlerts().at(-1)).toMatch(/^You've Been Signed Out/);

    await provider.signIn(ben);
    await pass(60);
    expect(takeNewAlerts()).toEqual([]);
    dispatch(auth.signOutUser(false));
    await pass(20);

    cooker.setConnectivity({ isOnWifi: true });
    await provider.signIn(ann);
    expect(Object.keys(getState().Process.uniqueProcesses)).toEqual(expect.arrayContaining(['steak', 'pie']));
    expect(Object.keys(getState().GuidedCooking.activeRecipes)).toContain(STEW);
    home.lock();
    await pass(2 * 3600);
    expect(takeNewAlerts()).toEqual(expect.arrayContaining([expect.stringMatching('Flip Food')]));
    expect([getRunningCooks().pizza, pizza.progress()]).toEqual([false, progress]);
    stopWatching();
  },
);
