import { expect, test } from 'vitest';
import { isRecord } from '@/base/isRecord';
import { getCurrentRoute } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { recordCrashReports } from '@/testing/crashReports';
import { visitPages } from '@/testing/visitPages';

/** Pages that load the most data. */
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

test("pages still render if all lists in the service's responses contain null", async () => {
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
  const failures: string[] = [];
  const queryingPages: string[] = [];
  await visitPages({
    pages,
    bend,
    checkPage(name) {
      if (lists > 0) queryingPages.push(getCurrentRoute()?.name ?? name);
      lists = 0;
      for (const { error, tags } of crashes.getReports()) {
        if (['ErrorBoundary', 'rootSaga'].includes(tags?.functionName)) failures.push(`${name}: ${error}`);
      }
      crashes.forget();
    },
  });
  // Check that pages were rendered and have received responses.
  expect(queryingPages).toContain('CookControlMain');
  expect(failures).toEqual([]);
});
