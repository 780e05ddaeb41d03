import { expect, test, vi } from 'vitest';
import { watchLostAccount } from '@/account/lostAccount';
import { getUnsentText, keepUnsentText } from '@/comments/sending/unsent';
import { authService } from '@/platform/identity';
import type { ProviderAccount } from '@/platform/identity/types';
import { notifications } from '@/platform/notifications';
import { authActionCreators as auth } from '@/state/auth/actions';
import { favoriteActionCreators } from '@/state/favorite/actions';
import { historyActionCreators } from '@/state/history/actions';
import { searchActionCreators } from '@/state/search/actions';
import { type RootState, slices } from '@/state/slices';
import { type Account, createAccount } from '../../../simulator/identity/accounts';
import { issueIdToken } from '../../../simulator/identity/tokens';
import { likesOf } from '../../../simulator/services/recipes';
import { historyOf } from '../../../simulator/services/userActivity';
import { inviteCook } from './cookbook';
import { createDice, type Dice } from './dice';
import { type Home, openHome } from './home';
import { invitePerson } from './person';

vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));

/** `PEOPLE_SEEDS="1 2 3"` opens other kitchens. */
const { PEOPLE_SEEDS: seeds = '4 24' } = process.env;
const MARK = 'of Ann';
const STEW = 'beef-stew';

/** The identity provider, which knows who is signed in on the phone. */
function openProvider({ ann, cloud, now, line }: Home) {
  let current: Account | undefined = ann;
  let tell = () => {};
  const issue = () =>
    current ? issueIdToken(cloud, current, 'google.com', Math.floor(now() / 1000)) : undefined;
  vi.spyOn(authService, 'refreshToken').mockImplementation(async () => {
    if (!line.isUp) throw new Error('auth/network-request-failed');
    return { token: issue() };
  });
  vi.spyOn(authService, 'getUserToken').mockImplementation(async () => issue() ?? '');
  vi.spyOn(authService, 'onSignedOut').mockImplementation((listener) => {
    tell = listener;
    return () => {};
  });
  const forget = async () => {
    current = undefined;
    tell();
  };
  vi.spyOn(authService, 'signOut').mockImplementation(forget);
  return {
    /** The account's password was changed on another phone. */
    forget,
    admit(account: Account) {
      vi.spyOn(authService, 'signInWithGoogle').mockImplementation(async () => {
        current = account;
        return { user: { providerData: [] } as unknown as ProviderAccount, isNewUser: false };
      });
    },
  };
}

/** What the state holds of a person, without what waits for somebody else. */
const readPersonal = ({ Waiting: _, ...state }: RootState) =>
  Object.entries(slices).flatMap(([key, { owner }]) =>
    Object.entries(state[key as keyof typeof state] ?? {})
      .filter(([field]) => owner === 'person' || (owner as Record<string, string>)[field] === 'person')
      .map(([field, value]) => `${key}.${field}: ${JSON.stringify(value)}`),
  );

/** Ann's wishes, of which some can't reach the cloud before she leaves. */
function createWishes({ dispatch }: Home, dice: Dice) {
  const posted: string[] = [];
  const wishes = [
    () => {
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

test.for<number>(seeds.split(' ').map(Number))(
  'what one person leaves on the phone neither reaches the next one nor acts for them, and waits, with seed %i',
  { timeout: 0 },
  async (seed) => {
    const dice = createDice(seed);
    const home = await openHome(dice.random);
    const { ann, cloud, dispatch, getState, pass } = home;
    const provider = openProvider(home);
    const stopWatching = watchLostAccount();
    const ben = createAccount(cloud, { email: 'ben@example.com', displayName: 'Roe, Ben' });
    async function signIn(account: Account) {
      provider.admit(account);
      dispatch(auth.signIn({ method: 'google' }));
      await pass(60);
      expect(getState().Auth.user.user_id).toBe(account.id);
    }

    await pass(10);
    const cook = inviteCook(home, dice);
    const person = invitePerson(home, dice, cook.has);
    const wishes = createWishes(home, dice);
    let comeBack = () => {};
    const seconds = dice.between(20, 120);
    const offlineAt = dice.between(0, 2 * seconds);
    for (let second = 0; second < seconds; second += 1) {
      await pass(1);
      cook.act();
      person.act();
      if (dice.happens(0.1)) wishes.make();
      if (second === offlineAt) comeBack = home.loseNetwork();
    }
    wishes.make();
    const mustEndCooks = dice.happens(0.3);
    if (dice.happens(0.3)) await provider.forget();
    else dispatch(auth.signOutUser(mustEndCooks));
    // Somebody looks at something else, and comes back while the sign-out waits.
    if (dice.happens(0.5)) home.lookAtPhone();
    while (getState().Auth.user.user_id) await pass(0.5);
    const { guidedSessions = {} } = getState().Waiting.byPerson[ann.id]?.GuidedCooking ?? {};
    // What was on its way by then has arrived.
    await pass(1);
    const before = home.asked.length;
    if (dice.happens(0.3)) await home.restart(dice.between(0, 60));
    await pass(dice.between(0, 20));
    if (dice.happens(0.5)) home.lookAtPhone();
    comeBack();

    await signIn(ben);
    await pass(120);
    const annes = [
      MARK,
      ann.id,
      ann.email ?? '',
      ...[...home.hubs, ...home.ovens, ...home.cookers].map(({ id }) => id),
    ];
    const findAnnes = (texts: string[]) => texts.filter((text) => annes.some((one) => text.includes(one)));
    expect(findAnnes(readPersonal(getState()))).toEqual([]);
    expect(home.asked.slice(before).filter((request) => /\/cmd\/|Bluetooth: write/.test(request))).toEqual(
      [],
    );
    expect(await notifications.getScheduledIds()).toEqual([]);
    const ofBen = [...historyOf(cloud).all(), ...likesOf(cloud).all()].filter(
      ({ user_id }) => user_id === ben.id,
    );
    expect(ofBen).toEqual([]);
    expect(getUnsentText({ recipeId: STEW })).toBeUndefined();

    dispatch(auth.signOutUser(false));
    await pass(20);
    await signIn(ann);
    await pass(120);
    const places = readPlaces(getState().GuidedCooking.guidedSessions);
    const waited = readPlaces(guidedSessions);
    expect(Object.keys(places).sort()).toEqual(Object.keys(waited).sort());
    // What cooks has gone on meanwhile.
    expect(Object.entries(waited).filter(([recipe, done]) => (places[recipe] ?? 0) < done)).toEqual([]);
    const kept = historyOf(cloud)
      .all()
      .map(({ data }) => data.session_id);
    expect(kept.filter((id) => String(id).startsWith(MARK)).sort()).toEqual(wishes.posted.sort());
    stopWatching();
  },
);
