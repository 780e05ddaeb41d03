import { expect, test } from 'vitest';
import { isRecord } from '@/base/isRecord';
import { getCurrentRoute } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { recordCrashReports } from '@/testing/crashReports';
import { visitPages } from '@/testing/visitPages';

/** Those that ask for most. */
const pages = [
  SCREENS.RECIPE_OVERVIEW,
  SCREENS.PROFILE_PAGE,
  SCREENS.COMMENTS,
  SCREENS.BASKET,
  SCREENS.FAVORITES,
  SCREENS.APPLIANCE_DETAILS,
  SCREENS.COOKING_HISTORY,
  SCREENS.COOKING_HISTORY_DETAIL,
  SCREENS.TROUBLESHOOTING,
  SCREENS.FAQ,
];

test('no page is lost by a null in any list of its answers', async () => {
  let lists = 0;
  function bend(value: unknown) {
    if (Array.isArray(value)) {
      for (const item of value) bend(item);
      value.unshift(null);
      lists += 1;
    } else if (isRecord(value)) {
      for (const member of Object.values(value)) bend(member);
    }
  }
  const crashes = await recordCrashReports();
  const lost: string[] = [];
  const asking: string[] = [];
  await visitPages({
    pages,
    bend,
    look(name) {
      if (lists > 0) asking.push(getCurrentRoute()?.name ?? name);
      lists = 0;
      for (const { error, tags } of crashes.getReports()) {
        if (['ErrorBoundary', 'rootSaga'].includes(tags?.functionName)) lost.push(`${name}: ${error}`);
      }
      crashes.forget();
    },
  });
  // Else the cloud wasn't heard, or the pages weren't drawn.
  expect(asking).toContain('CookControlMain');
  expect(lost).toEqual([]);
});
