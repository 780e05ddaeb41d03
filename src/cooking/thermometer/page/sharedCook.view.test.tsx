/*
 * Renders the navigation bar of a shared cook against a test store and an Apollo client whose link
 * answers from within the test. `openRoast` builds this and returns functions that play the
 * server's part: a user joins, the history entry arrives, the cook ends. The hooks in `Page` carry
 * those answers into the store and the bar. The tests then check the bar on screen, the session's
 * detail in the store, and the nickname that `Page` copies into a module variable.
 */
import { ApolloClient, ApolloLink, InMemoryCache } from '@apollo/client';
import { ApolloProvider } from '@apollo/client/react';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { of, Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { useSharingCookSubscription } from '@/devices/sharing/useSharingCookSubscription';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { createCookHistoryResponse, createParticipant } from '@/testing/cookHistory';
import { holdTimers } from '@/testing/holdTimers';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { setTextSize } from '@/testing/textSize';
import { FixedNavBar } from './FixedNavBar';
import { useSessionProbeNickname } from './useSessionProbeNickname';

/**
 * Written by `Page` on each render, so that a test can read the hook's latest result outside
 * React. The first render of the next test overwrites what the last one left.
 */
let nickname: string | undefined;
interface Bar {
  internalTemp?: number;
  rightComponent?: ReactNode;
}
function Page({ isScrolled, internalTemp, rightComponent }: Bar & { isScrolled: boolean }) {
  useSharingCookSubscription('roast');
  nickname = useSessionProbeNickname('roast');
  return (
    <FixedNavBar
      backgroundColor="black"
      showNavBarTemp={isScrolled}
      internalTemp={internalTemp}
      rightComponent={rightComponent}
      sessionId="roast"
      deviceId="hub"
      onBackPress={vi.fn()}
    />
  );
}

/** Opens Ann's roast, which Cy has joined. Its history entry only exists after `record` is called. */
function openRoast(
  { data = '{"probe_nickname":"Left"}', ...bar }: Bar & { data?: string } = {},
  isScrolled = false,
) {
  // The link reads this array whenever it answers, and `join` adds to it before it sends the
  // event. A list that is fetched because of the event therefore contains the new user.
  const joined = ['Cy'];
  const events = new Subject<{ data: object }>();
  const entry = new Subject<{ data: object }>();
  const queries: string[] = [];
  const link = new ApolloLink(({ operationName = '' }) => {
    queries.push(operationName);
    // The single entry stays pending until `record` is called, while the list of entries is
    // answered at once. Any other operation listens to `events`.
    if (operationName === 'GetCookingHistory') return entry;
    if (operationName !== 'GetSessionsCookingHistory') return events;
    return of({ data: createCookHistoryResponse({ starter: 'Ann', joined }) });
  });
  const app = startTestStore({
    state: {
      Auth: { user: { user_id: 'Ann' } },
      Process: { uniqueProcesses: { roast: { sessionId: 'roast', deviceId: 'hub' } } },
    },
  });
  renderView(
    <ApolloProvider client={new ApolloClient({ cache: new InMemoryCache(), link })}>
      <Provider store={app.store}>
        <Page {...bar} isScrolled={isScrolled} />
      </Provider>
    </ApolloProvider>,
  );
  return {
    queries,
    dispatch: app.dispatch,
    // Reads the state anew on each call, so that `vi.waitFor` sees later changes.
    detail: () => app.getState().Process.sessionDetails.roast,
    end: () => app.dispatch(processActionCreators.removeProcessSuccess({ sessionId: 'roast' })),
    join(name: string) {
      joined.push(name);
      events.next({ data: { cookJoined: null } });
    },
    // Works once per roast: after `complete`, the subject emits nothing more.
    record() {
      // The fields after the spread replace those of the same name from `createParticipant`.
      const record = {
        __typename: 'CookingHistory',
        cooking_history_id: 'h1',
        cooking_history_users: [],
        ...createParticipant('Ann'),
        user_id: 'Ann',
        model_number: 'TV12-1-HUB',
        type: 2,
        data,
        created_at: '2026-01-01T00:00:00Z',
        created_by: 'Ann',
        updated_at: '2026-01-01T01:00:00Z',
        updated_by: 'Ann',
      };
      const cookingHistory = {
        __typename: 'CookingHistories',
        after: null,
        has_more: false,
        cooking_history: [record],
      };
      entry.next({ data: { cookingHistory } });
      entry.complete();
    },
  };
}

test('a user who joins the cook is announced, but users who had joined before aren’t', async () => {
  const { join, end } = openRoast();
  // Wait until the first list is on screen, so that Dee's arrival is a change to a known list and
  // not part of it.
  await expect.element(page.getByRole('button', { name: 'Cy is cooking' })).toBeVisible();
  end();
  // The users who took part are still shown.
  await expect.element(page.getByRole('button', { name: 'Cy', exact: true })).toBeVisible();
  // The timers are held before Dee joins, so that the announcement can't give way to the plain
  // list before it has been checked.
  const releaseTimers = holdTimers(5000);
  join('Dee');
  await expect.element(page.getByRole('button', { name: 'Dee joined' })).toBeVisible();
  releaseTimers();
  await expect.element(page.getByRole('button', { name: 'Cy, Dee' })).toBeVisible();
});

test('the temperature replaces the users once the page is scrolled', async () => {
  // The bar rounds to one decimal, so 120.46 must appear as 120.5.
  openRoast({ internalTemp: 120.46 }, true);
  await expect.element(page.getByText('120.5')).toBeVisible();
  await expect.element(page.getByText('is cooking')).not.toBeInTheDocument();
});

test('a large temperature is below the button, and both fit on a small phone', async () => {
  // A narrow screen with enlarged text leaves no room for the temperature beside a button that is
  // 264 wide.
  await page.viewport(320, 640);
  setTextSize(2);
  // Width of the French button "Terminer la cuisson".
  const rightComponent = <View style={{ width: 264, height: 48 }} testID="end" />;
  openRoast({ internalTemp: 120.46, rightComponent }, true);
  const temperature = page.getByText('120.5');
  await expect.element(temperature).toBeVisible();
  const { bottom, right } = page.getByTestId('end').element().getBoundingClientRect();
  expect(right).toBeLessThanOrEqual(320);
  // The temperature starts at or below the button's lower edge, so the two can't overlap.
  expect(temperature.element().getBoundingClientRect().top).toBeGreaterThanOrEqual(bottom);
});

test('a cook saves what its history contains, but no missing values', async () => {
  const { detail, record } = openRoast();
  // The id is known from the list before the entry itself arrives. `toEqual` ignores keys that are
  // undefined, but a null or an additional value would fail here.
  await vi.waitFor(() => expect(detail()).toEqual({ sessionId: 'roast', cookingHistoryId: 'h1' }));
  record();
  await vi.waitFor(() =>
    expect(detail()).toEqual({
      sessionId: 'roast',
      cookingHistoryId: 'h1',
      createdAt: '2026-01-01T00:00:00Z',
      updatedAt: '2026-01-01T01:00:00Z',
      probeNickname: 'Left',
    }),
  );
  expect(nickname).toBe('Left');
});

test('the phone that started a cook knows the probe’s nickname without the history', async () => {
  const { dispatch } = openRoast();
  const historyData = { probe_nickname: 'Right' };
  // `record` isn't called in this test, so the entry stays pending and the nickname can only come
  // from the recorded data.
  dispatch(deviceActionCreators.registerRecordedData({ id: 'roast', data: { historyData } }));
  await expect.poll(() => nickname).toBe('Right');
});

// The cases are JSON that parses to null, text that isn't valid JSON, and a nickname that is a
// number instead of a string.
test.each(['null', '{', '{"probe_nickname":7}'])(
  'there is no nickname if the history’s data is %s',
  async (data) => {
    const { detail, record } = openRoast({ data });
    await vi.waitFor(() => expect(detail()).toBeDefined());
    record();
    // The creation time is saved from the same entry. Without this wait the last check could pass
    // just because the entry hadn't arrived yet.
    await vi.waitFor(() => expect(detail()?.createdAt).toBeDefined());
    expect(nickname).toBeUndefined();
  },
);
