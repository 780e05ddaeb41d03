/*
 * Plays out a kitchen in simulated time and checks what becomes of one person's data and cooks
 * when another person signs in on the same phone. The first test draws Ann's actions from a seed,
 * signs her out, lets Ben use the phone and then brings Ann back. It compares app state, requests
 * and cloud records at each stage. The second test cooks a fixed dinner and follows it through two
 * kinds of sign-out. In both, time moves on through the home's pass function, and the next person
 * signs in only after the previous user id is gone from the state.
 */
import { expect, test, vi } from 'vitest';
import { watchLostAccount } from '@/account/lostAccount';
import { getUnsentText, keepUnsentText } from '@/comments/sending/unsent';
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
import { inviteCook } from './cookbook';
import { createDice, type Dice } from './dice';
import { type Home, openHome } from './home';
import { invitePerson, pie, roast } from './person';
import { openProvider } from './provider';
import { inviteReader } from './reader';

// Vitest hoists these mocks above the imports, so the app modules already load the replacements.
// The factory hands on the loader of the real module.
vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
// Resolves to the same module as the mock before it, so network listeners and phone events share
// one set of listeners and current values.
vi.mock('@/platform/network', () => import('./phoneInProcess'));

/** `PEOPLE_SEEDS="1 2 3"` opens other kitchens. */
const { PEOPLE_SEEDS: seeds = '4 24' } = process.env;
/**
 * Goes into session ids, searches, a settings key and the unsent text, so that a plain substring
 * search finds whatever Ann left behind.
 */
const MARK = 'of Ann';
const STEW = 'beef-stew';

/** What the state holds of a person, without what waits for somebody else. */
const readPersonal = ({ Waiting: _, ...state }: RootState) =>
  Object.entries(slices).flatMap(([key, { owner }]) =>
    Object.entries(state[key as keyof typeof state] ?? {})
      .filter(([field]) => owner === 'person' || (owner as Record<string, string>)[field] === 'person')
      .map(([field, value]) => `${key}.${field}: ${JSON.stringify(value)}`),
  );

/** Ann's wishes, of which some can't reach the cloud before she leaves. */
function createWishes({ dispatch }: Home, dice: Dice) {
  // Collects each session id as it is posted, whether or not it reaches the cloud. The end of the
  // test compares this list with the cloud's history.
  const posted: string[] = [];
  const wishes = [
    () => {
      // The count is read before the push, which keeps ids unique: "of Ann 0", then "of Ann 1".
      const session_id = `${MARK} ${posted.length}`;
      posted.push(session_id);
      dispatch(historyActionCreators.postHistory({ data: { session_id } }));
    },
    () => dispatch(favoriteActionCreators.likeUnlikeRecipe({ recipeId: STEW, like: dice.happens(0.7) })),
    () => dispatch(searchActionCreators.addSearchHistory(`${MARK} ${dice.between(1, 9)}`)),
    () => dispatch(auth.updateUserSettings({ notifications: { [MARK]: dice.happens(0.5) } })),
    () => keepUnsentText({ recipeId: STEW }, { message: MARK, photos: [] }),
  ];
  return { posted, make: () => dice.pick(wishes)() };
}

/** How many steps are done of each recipe. */
const readPlaces = (sessions: object): Record<string, number> =>
  Object.fromEntries(
    Object.values(sessions as RootState['GuidedCooking']['guidedSessions']).map(({ recipeId, progress }) => [
      recipeId,
      progress.filter(Boolean).length,
    ]),
  );

// A seeds value of "4 24" gives two runs, with 4 and with 24. A timeout of 0 switches off Vitest's
// limit.
test.for<number>(seeds.split(' ').map(Number))(
  'what one person leaves on the phone neither reaches the next one nor acts for them, and waits, with seed %i',
  { timeout: 0 },
  async (seed) => {
    // The home and the people draw from this one sequence, so an added or removed draw changes
    // everything after it for the same seed.
    const dice = createDice(seed);
    const home = await openHome(dice.random);
    const { ann, cloud, dispatch, getState, pass } = home;
    const provider = openProvider(home);
    const stopWatching = watchLostAccount();
    const ben = createAccount(cloud, { email: 'ben@example.com', displayName: 'Roe, Ben' });
    await pass(10);
    const cook = inviteCook(home, dice);
    const person = invitePerson(home, dice, cook.has);
    const wishes = createWishes(home, dice);
    let comeBack = () => {};
    const seconds = dice.between(20, 120);
    // Reaches twice as far as the loop, so about half of the runs stay online. With 60 seconds, a
    // draw of 30 cuts the network and a draw of 75 never comes up, which leaves comeBack as the
    // empty function.
    const offlineAt = dice.between(0, 2 * seconds);
    for (let second = 0; second < seconds; second += 1) {
      await pass(1);
      cook.act();
      person.act();
      if (dice.happens(0.1)) wishes.make();
      if (second === offlineAt) comeBack = home.loseNetwork();
    }
    // No simulated time passes between this wish and the sign-out, so it may still be on its way
    // when she leaves.
    wishes.make();
    const mustEndCooks = dice.happens(0.3);
    if (dice.happens(0.3)) await provider.forget();
    else dispatch(auth.signOutUser(mustEndCooks));
    // Somebody looks at something else, and comes back while the sign-out waits.
    if (dice.happens(0.5)) home.lookAtPhone();
    while (getState().Auth.user.user_id) await pass(0.5);
    // Taken before Ben signs in, as the measure for what Ann must find again. It is empty if no
    // recipe of hers waits.
    const { guidedSessions = {} } = getState().Waiting.byPerson[ann.id]?.GuidedCooking ?? {};
    // What was on its way by then has arrived.
    await pass(1);
    const before = home.asked.length;
    if (dice.happens(0.3)) await home.restart(dice.between(0, 60));
    await pass(dice.between(0, 20));
    if (dice.happens(0.5)) home.lookAtPhone();
    // The network returns only now, after a possible restart, so what Ann couldn't send has to
    // wait through all of that.
    comeBack();

    await provider.signIn(ben);
    await pass(120);
    const annes = [
      MARK,
      ann.id,
      ann.email ?? '',
      ...[...home.hubs, ...home.ovens, ...home.cookers].map(({ id }) => id),
    ];
    // Each text starts with its slice and field, so a failure names the place that still holds
    // something of hers.
    const findAnnes = (texts: string[]) => texts.filter((text) => annes.some((one) => text.includes(one)));
    expect(findAnnes(readPersonal(getState()))).toEqual([]);
    // Ben operates no appliance here, so a command or Bluetooth write after the mark can't be his.
    expect(home.asked.slice(before).filter((request) => /\/cmd\/|Bluetooth: write/.test(request))).toEqual(
      [],
    );
    expect(await notifications.getScheduledIds()).toEqual([]);
    const ofBen = [...historyOf(cloud).all(), ...likesOf(cloud).all()].filter(
      ({ user_id }) => user_id === ben.id,
    );
    // Ben neither cooks nor likes anything, so an entry under his id would be one of Ann's sent in
    // his name.
    expect(ofBen).toEqual([]);
    expect(getUnsentText({ recipeId: STEW })).toBeUndefined();

    dispatch(auth.signOutUser(false));
    await pass(20);
    await provider.signIn(ann);
    await pass(120);
    const places = readPlaces(getState().GuidedCooking.guidedSessions);
    const waited = readPlaces(guidedSessions);
    // The same recipes must be back, and none with fewer steps done. If 3 steps of the stew
    // waited, 2 now would fail and 5 would pass.
    expect(Object.keys(places).sort()).toEqual(Object.keys(waited).sort());
    // What cooks has gone on meanwhile.
    expect(Object.entries(waited).filter(([recipe, done]) => (places[recipe] ?? 0) < done)).toEqual([]);
    const kept = historyOf(cloud)
      .all()
      .map(({ data }) => data.session_id);
    // Whole sorted lists are compared, so a lost entry fails, and so does one that the cloud holds
    // twice.
    expect(kept.filter((id) => String(id).startsWith(MARK)).sort()).toEqual(wishes.posted.sort());
    stopWatching();
  },
);

/** A pizza and a stew by recipes, and by hand a pie, and a steak at a hub without Wi-Fi. The pot has lost its own by now. */
async function cookDinner(home: Home) {
  const { dispatch, pass, hubs, ovens, cookers } = home;
  const [hub, oven, otherOven, pot] = [hubs[0], ovens[0], ovens[1], cookers[0]];
  if (!hub || !oven || !otherOven || !pot) throw new Error('The kitchen lacks an appliance');
  await home.meetHubs();
  hub.place({ isOnWifi: false });
  const pizza = inviteReader(home, 'margherita-pizza', oven);
  const stew = inviteReader(home, 'beef-stew', pot);
  await pizza.open();
  while (oven.cook?.stage !== 'cooking') await pizza.act();
  await stew.open();
  while (pot.state !== 'cooking') await stew.act();
  // Only after the stew cooks, because the reader's start still has to reach the pot. From here on
  // a request to end it gets no answer.
  pot.place({ isOnWifi: false });

  const dice = createDice(3);
  const [probe] = hub.probes as [(typeof hub.probes)[number]];
  hub.handle({ probe: probe.address, food: 'roast', place: 'grill' });
  function start({ id: deviceId, make }: Hub | Oven, sessionId: string, data: Record<string, unknown>) {
    // The form of the request id depends on the protocol version of the appliance's model.
    const requestId = getRequestId(createProtocol(make.model_number).protocolVersion);
    dispatch(deviceActionCreators.startCookPromise({ deviceId, sessionId, requestId, data }));
  }
  start(hub, 'steak', roast(probe, dice));
  start(otherOven, 'pie', pie(dice));
  await pass(5);
  // The oven waits for somebody to press Start, and the five seconds before let the app's request
  // arrive first.
  otherOven.handle({ press: 'start' });
  await pass(10);
  return {
    pizza,
    pot,
    // Reads the simulated appliances and not the app's state, so it also tells what cooks while
    // nobody is signed in.
    look: () => ({
      steak: hub.sessions.length,
      pie: !!otherOven.cook,
      pizza: !!oven.cook,
      stew: pot.state === 'cooking',
    }),
  };
}

const dinner = { steak: 1, pie: true, pizza: true, stew: true };
const STOP_POT = expect.stringMatching(/^.+ didn't answer and may still be cooking/);

test.each([
  // Only the recipes end, as the question says.
  ['signs out', true, { ...dinner, pizza: false }, STOP_POT, undefined],
  // Else the oven would stay as hot until it gives up.
  ['is signed out by a new password', false, dinner, undefined, 'xxxxx.'],
])(
  'a person who %s while food cooks is told so, and called for it once they are back',
  { timeout: 600_000 },
  async (_, isAsked, left, said, progress) => {
    const home = await openHome(() => 0.5);
    const { ann, cloud, dispatch, getState, pass } = home;
    const provider = openProvider(home);
    const stopWatching = watchLostAccount();
    const ben = createAccount(cloud, { email: 'ben@example.com', displayName: 'Roe, Ben' });
    await pass(10);
    const { pizza, pot, look } = await cookDinner(home);
    expect(look()).toEqual(dinner);

    let known = home.rings.length;
    // Returns the rings since the last call and moves the mark on. With 4 known and 6 rung, it
    // returns 2 and the next call starts after the sixth.
    function takeHeard() {
      const heard = home.rings.slice(known).map(({ title, body }) => `${title}: ${body}`);
      known += heard.length;
      return heard;
    }
    // Clears earlier toasts, so that the one read below comes from the sign-out.
    toasts.hide();
    if (isAsked) dispatch(auth.signOutUser(true));
    else await provider.forget();
    while (getState().Auth.user.user_id) await pass(0.5);
    expect(look()).toEqual(left);
    expect(toasts.getShown()?.text2).toEqual(said);
    // Until then the cloud may have called for the oven.
    expect(takeHeard().at(-1)).toMatch(/^You've Been Signed Out/);

    await provider.signIn(ben);
    await pass(60);
    expect(takeHeard()).toEqual([]);
    dispatch(auth.signOutUser(false));
    await pass(20);

    // Before Ann signs in, so that the app can reach the pot again. The hub stays without Wi-Fi,
    // and its steak must still show up.
    pot.place({ isOnWifi: true });
    await provider.signIn(ann);
    expect(Object.keys(getState().Process.uniqueProcesses)).toEqual(expect.arrayContaining(['steak', 'pie']));
    expect(Object.keys(getState().GuidedCooking.activeRecipes)).toContain(STEW);
    home.lock();
    await pass(2 * 3600);
    expect(takeHeard()).toEqual(expect.arrayContaining([expect.stringMatching('Flip Food')]));
    // The pizza is over in both cases by now: ended with the sign-out, or no longer in the oven
    // after two more hours.
    expect([look().pizza, pizza.progress()]).toEqual([false, progress]);
    stopWatching();
  },
);
