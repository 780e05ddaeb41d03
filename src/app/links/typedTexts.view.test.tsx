/*
 * Renders the app in a browser and checks mainly that a typed text stays with its page: it
 * survives screens opened above, isn't shown for another appliance, and disappears once it was
 * sent. The tests fill a field, open screens through `openUrl`, `openAppLink` or navigation calls,
 * go back and read the field again. Replaced screens and the captured link listener are shared at
 * module level, so a change made by one test reaches the tests after it unless it is undone.
 */
import { type GestureResponderEvent, Text, TextInput } from 'react-native';
import { put, takeEvery } from 'typed-redux-saga';
import { beforeEach, expect, onTestFinished, test } from 'vitest';
import { commands, page } from 'vitest/browser';
import { OPERATING_ERROR } from '@/base/catalogue/cookerCodes';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { config } from '@/base/config';
import { Errors } from '@/base/errors';
import { graphqlClient } from '@/cloud/graphql/client';
import { showSendFailure } from '@/comments/sending/showSendFailure';
import { useCookingStoppedError } from '@/devices/alerts/cookErrors/useErrorDrawerConfig';
import { openAppLink } from '@/links/useAppLink';
import { getCurrentRoute, goBack, navigate, returnToControl } from '@/navigation/navigationService';
import type { ScreenName } from '@/navigation/screens';
import { incomingLinks } from '@/platform/links';
import { startProfileService } from '@/profile/social/testing';
import { authActionCreators as auth } from '@/state/auth/actions';
import { helpActionCreators as help } from '@/state/help/actions';
import { renderApp } from '@/testing/renderApp';
import { replaceScreens } from '@/testing/replaceScreens';
import { nextFrame } from '@/testing/waitUntil';
import { toasts } from '@/ui/design/toast/toasts';
import { navigateToTarget } from '@/ui/shared/navigateToTarget';

// Load the modules first, so that loading doesn't count towards a test's timeout.
await Promise.all([
  import('@/comments/screen/Comments'),
  import('@/account/information/AccountInformation'),
  import('@/comments/thread/Replies'),
  import('@/help/feedback/Feedback'),
  import('@/help/support/WriteUs'),
  import('@/profile/social/EditProfile'),
  import('@/recipes/home/RecipesHome'),
]);

/**
 * Does nothing until the app subscribes to `incomingLinks.onUrl`. From then on, a call acts like
 * an address that the platform delivers to the running app.
 */
let openUrl = (_url: string): void => {};
Object.assign(incomingLinks, {
  onUrl(listener: typeof openUrl) {
    openUrl = listener;
    return () => {};
  },
});

const navigation = JSON.stringify({ routeName: 'Comments', params: { recipeId: 'R9' } });

/** Taps on notifications, each with the screen that it opens. */
const notifications: [screen: ScreenName, tap: () => unknown][] = [
  ['OvenControl', () => openUrl('torvel://devices/oven/oven')],
  ['CookerControl', () => openUrl('torvel://devices/cooker/pot')],
  ['ThermometerActiveCook', () => openUrl('torvel://devices/thermometer/hub/sessions/7')],
  ['ApplianceShareInvitation', () => openUrl('torvel://appliance-share-invitation')],
  ['RecipeOverview', () => openAppLink({ data: { type: 'recipe', category: '3', recipe_id: 'R9' } })],
  ['Comments', () => openAppLink({ data: { type: 'navigation', navigation } })],
];
/**
 * Read while the module loads, before `beforeEach` runs, so that the test with a cloud can set
 * this link again.
 */
const { link } = graphqlClient;
// Replace the opened screens: only the navigation is tested.
const { Comments } = replaceScreens(
  Object.fromEntries(notifications.map(([name]) => [name, () => <Text>{name}</Text>])),
);

const devices = {
  hub: { device_id: 'hub', name: 'Grill', category_id: '3', device: { model_number: 'TV12-4D-HUB' } },
};
const user = { user_id: 'U1', email: 'ann@example.com', first_name: 'Ann', last_name: 'Doe' };

beforeEach(async () => {
  await graphqlClient.clearStore();
  startProfileService({ username: 'Ann', profile_default_image_id: 'gold', use_default_picture: true });
});

test.each<[ScreenName, object?]>([
  ['Feedback'],
  ['WriteUs'],
  ['EditProfile'],
  ['UpdateName'],
  ['UpdateEmail'],
  ['Help'],
  ['UpdateAppliance', { deviceId: 'hub' }],
  ['ApplianceInvite', { deviceId: 'hub' }],
  ['OnboardingModal', { screen: 'OtherNetwork', params: { deviceId: 'hub', deviceCategory: '3' } }],
])('a text typed on "%s" is still there after returning from each notification', async (name, params) => {
  const app = await renderApp({
    routes: [{ name: 'Main' }, { name, params }],
    state: { Auth: { user }, Device: { uniqueDevices: devices } },
  });
  // The locator is evaluated anew at each use, so `field` is the last text field in the document
  // at that moment, not a fixed element.
  const field = page.getByRole('textbox').last();
  await field.fill('Something long');
  // The key belongs to this one entry in the navigation state. Comparing names wouldn't notice a
  // new, empty copy of the page.
  const { key } = getCurrentRoute() ?? {};
  for (const [screen, tap] of notifications) {
    tap();
    // Without this wait, `goBack` could run before the screen has opened and close the page with
    // the text.
    await expect.poll(app.getScreen).toBe(screen);
    goBack();
    await expect.poll(() => getCurrentRoute()?.key).toBe(key);
    await expect.element(field).toHaveValue('Something long');
  }
});

test('after a comment couldn\'t be sent, "Back" restores the text that was typed on the page below', async () => {
  const app = await renderApp({
    routes: [{ name: 'Main' }, { name: 'Comments', params: { recipeId: 'R9' } }, { name: 'Feedback' }],
    state: { Auth: { user } },
  });
  const field = page.getByRole('textbox').last();
  await field.fill('Something long');
  showSendFailure({ recipe_id: 'R9', parent_id: null, recipe: null });
  toasts.getShown()?.onPress?.();
  // `Comments` has to open a second time above `Feedback`. Going back to the first one would
  // remove `Feedback` together with its text.
  await expect.poll(app.getRootScreens).toEqual(['Main', 'Comments', 'Feedback', 'Comments']);
  goBack();
  await expect.element(field).toHaveValue('Something long');
});

test.each(['UpdateAppliance', 'ApplianceInvite'] as const)(
  'a text typed on "%s" isn\'t shown for another appliance',
  async (name) => {
    const uniqueDevices = { ...devices, oven: { device_id: 'oven', name: 'Oven', category_id: '5' } };
    const app = await renderApp({
      routes: [{ name: 'Main' }, { name, params: { deviceId: 'hub' } }],
      state: { Auth: { user }, Device: { uniqueDevices } },
    });
    const field = page.getByRole('textbox').last();
    await field.fill('Something long');
    // With the oven's page on top, `navigate` starts from another screen, and the expected stack
    // holds `name` twice: for 'hub' below and for 'oven' above.
    openUrl('torvel://devices/oven/oven');
    await expect.poll(app.getScreen).toBe('OvenControl');
    navigate(name, { deviceId: 'oven' });
    await expect.poll(app.getRootScreens).toEqual(['Main', name, 'OvenControl', name]);
    // `field` now means the page for 'oven'. A text stored under the screen's name alone would
    // show up here.
    await expect.element(field).toHaveValue('');
  },
);

let setUpAgain = (): unknown => undefined;
/** A screen with a text field. `setUpAgain` does what the button in the drawer about a stopped cook does. */
function Writing() {
  const stop = { sessionId: 'cook', deviceId: 'oven', operatingError: OPERATING_ERROR.ABORT_ON_DOOR_OPEN };
  const [button] = useCookingStoppedError(stop).buttons ?? [];
  setUpAgain = () => button?.onPress?.({} as GestureResponderEvent);
  return <TextInput placeholder="Text" />;
}

test('after setting up a stopped cook again, "Back" restores the text that was typed on the screen below', async () => {
  const replaced = replaceScreens({ Feedback: Writing });
  // `replaceScreens` returns the previous components. Put them back, because a later test uses the
  // real `Feedback`.
  onTestFinished(() => void replaceScreens(replaced));
  const settings = { cooking_methods: [{ cooking_method: CookingMethod.Bake }] };
  const app = await renderApp({
    routes: [{ name: 'Main' }, { name: 'SetupCookModal' }, { name: 'Feedback' }],
    state: {
      Auth: { user },
      Process: { uniqueProcesses: { cook: { deviceId: 'oven', cookingSessions: [{ settings }] } } },
    },
  });
  const field = page.getByPlaceholder('Text');
  await field.fill('Something long');
  setUpAgain();
  // The set-up opens above the text, with the oven's page beneath it. The older `SetupCookModal`
  // at index 1 stays where it is.
  const open = ['Main', 'SetupCookModal', 'Feedback', 'OvenControl', 'SetupCookModal'];
  await expect.poll(app.getRootScreens).toEqual(open);
  // The page of the new cook replaces its set-up.
  returnToControl('OvenControl', { deviceId: 'oven' });
  // Only the upper set-up is gone, so one step back from `OvenControl` leads to `Feedback`.
  await expect.poll(app.getRootScreens).toEqual(open.slice(0, 4));
  goBack();
  await expect.element(field).toHaveValue('Something long');
});

test.each<[ScreenName, object]>([
  ['Comments', { recipeId: 'beef-stew' }],
  ['Replies', { parentCommentId: 'ribeye-steak-1' }],
])(
  'when a text was sent on "%s", it also disappears from the same page if that is open a second time below',
  async (name, params) => {
    const cloud = await commands.openCloud();
    const { GRAPHQL_ENDPOINT } = config;
    config.GRAPHQL_ENDPOINT = `${cloud.url}/graphql`;
    // Runs after a failure too, so later tests don't send requests to a closed cloud.
    onTestFinished(async () => {
      config.GRAPHQL_ENDPOINT = GRAPHQL_ENDPOINT;
      await commands.closeCloud(cloud.url);
    });
    graphqlClient.setLink(link);
    // Bring back the real `Comments`, which was replaced at the top. The other page, `Replies`,
    // never was.
    replaceScreens({ Comments });
    const app = await renderApp({
      routes: [{ name: 'Main' }, { name, params }],
      state: { Auth: { user: cloud.user } },
    });
    const field = page.getByRole('textbox').last();
    // The second wait lasts until the page that is left no longer offers a text field. Before
    // that, `last()` could find the wrong one.
    const open = async (count: number) => {
      await expect.poll(() => app.getRootScreens().length).toBe(count);
      await expect.poll(() => page.getByRole('textbox').elements()).toHaveLength(1);
    };
    await field.fill('Half');
    openUrl('torvel://appliance-share-invitation');
    await expect.poll(app.getScreen).toBe('ApplianceShareInvitation');
    openAppLink({
      data: { type: 'navigation', navigation: JSON.stringify({ routeName: name, params }) },
    });
    await open(4);
    // Both copies have the same parameters, so the upper one starts with the text typed below.
    await expect.element(field).toHaveValue('Half');
    await field.fill('All of it');
    await page.getByRole('button', { name: 'Send', exact: true }).last().click();
    await expect.element(field).toHaveValue('');
    // A new text shows that the lower page follows the shared text. An empty field there could
    // also mean that it had merely lost its own.
    await field.fill('The next');

    // The first step closes the upper copy, the second the invitation: 4 screens become 2.
    goBack();
    goBack();
    await open(2);
    await expect.element(field).toHaveValue('The next');
  },
);

const requestError = Errors.RequestFailed.promiseError;
/** Fakes the saga for support cases: the user's appliances can't be loaded. */
function* supportSaga() {
  yield* takeEvery(help.getSalesforceDevices, function* () {
    yield* put(help.getSalesforceDevicesFailed({ ...requestError }));
  });
}

/**
 * `isSent` recognizes the request among the recorded actions. The test dispatches `failure` or
 * `success` itself as the answer.
 */
const written = {
  isSent: help.saveSalesforceCase.match,
  failure: help.saveSalesforceCaseFailed(requestError),
  success: help.saveSalesforceCaseSuccess({ success: true }),
};
const changed = {
  isSent: auth.updateUser.match,
  failure: auth.updateUserFailed(requestError),
  success: auth.updateUserSuccess(),
};

// The third value is the button that closes the page after a success. It is undefined where no
// press is needed.
test.each([
  ['Feedback', 'Submit', 'Close', written],
  ['WriteUs', 'Submit', 'Got it', written],
  ['UpdateName', 'Update', undefined, changed],
  ['UpdateEmail', 'Update', undefined, changed],
] as const)(
  'a text that couldn\'t be sent on "%s" stays there, even if the same page opens again above and sends another text',
  async (name, send, close, request) => {
    const app = await renderApp({
      routes: [{ name: 'Main' }, { name }],
      state: { Auth: { user } },
      families: [supportSaga],
    });
    const field = page.getByRole('textbox').last();
    let sent = 0;
    async function write(text: string) {
      await field.fill(text);
      await page.getByRole('button', { name: send }).last().click();
      // `app.actions` keeps earlier requests, so the second text is expected to make the count 2,
      // not 1.
      sent += 1;
      await expect.poll(() => app.actions.filter(request.isSent)).toHaveLength(sent);
    }
    await write('half@example.com');
    app.dispatch(request.failure);
    openUrl('torvel://appliance-share-invitation');
    await expect.poll(app.getScreen).toBe('ApplianceShareInvitation');
    openAppLink({ data: { type: 'navigation', navigation: JSON.stringify({ routeName: name }) } });
    await expect.poll(() => app.getRootScreens().length).toBe(4);
    await write('all@example.com');
    app.dispatch(request.success);
    if (close) await page.getByRole('button', { name: close }).click();
    // Index 3 is the place of the upper copy in `Main`, `name`, invitation, `name`. The condition
    // holds if it is closed, and also if another screen has opened on top.
    await expect.poll(() => app.getRootScreens().slice(3)).not.toEqual([name]);

    // The number of screens left after a success can differ between pages, so go back until two
    // remain. `nextFrame` lets a step take effect before the length is read again.
    while (app.getRootScreens().length > 2) {
      goBack();
      await nextFrame();
    }
    await expect.element(field).toHaveValue('half@example.com');
    expect(app.getRootScreens()).toEqual(['Main', name]);
  },
);

test('the tabs can be pressed whenever they are visible, even if a search below has hidden its own tabs', async () => {
  await renderApp({
    routes: [{ name: 'Main', params: { screen: 'Recipes' } }],
    state: {
      Auth: { user },
      Network: { netInfo: { isInternetReachable: true } },
      // With a category selected, no dialog asks for it. That dialog would cover the search.
      RecipesHome: { currentDeviceCategoryId: '3' },
    },
  });
  const tabs = () => page.getByRole('tab').elements();
  await page.getByRole('textbox').click();
  await expect.poll(tabs).toEqual([]);
  navigate('RecipeOverview');
  // This opens `Main` again above the recipe, while the lower `Main` still has its search open and
  // its tabs hidden.
  navigateToTarget({ name: 'Main', params: { screen: 'More' } });
  await page.getByRole('tab', { name: 'Home' }).click();
  // `More` was selected before, so this proves that the press arrived.
  await expect.element(page.getByRole('tab', { name: 'Home' })).toHaveAttribute('aria-selected', 'true');
});
