/*
 * Runs the report flow in a browser against a faked service, from the drawer to the response
 * dialog. A link on the real GraphQL client answers the requests, and variables at module level
 * decide whether it fails. It reads them at each request, so a test can let a report fail and then
 * have the next one succeed. Navigation is mocked too, which lets a test check the action that was
 * dispatched.
 */
import { ApolloLink } from '@apollo/client';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { Provider } from 'react-redux';
import { of, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { graphqlClient } from '@/cloud/graphql/client';
import type { Comment } from '@/cloud/graphql/documents/commentTypes';
import { i18n } from '@/i18n/i18n';
import { navigateAction } from '@/navigation/navigateAction';
import { navigationRef } from '@/navigation/navigationService';
import { testGallery } from '@/testing/gallery';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { OverlayHost } from '@/ui/design/controls/drawer/Overlay';
import { toasts } from '@/ui/design/toast/toasts';
import { CommentInputButton } from '../composer/CommentInputButton';
import { CommentReportModal } from './CommentReportModal';

vi.spyOn(navigationRef, 'isReady').mockReturnValue(true);
const dispatch = vi.spyOn(navigationRef, 'dispatch').mockReturnValue();

/**
 * The IDs are the positions in the list, as text: "Unsafe cooking advice" gets "2".
 */
const reportTypes = ['Spam', 'Harassment or hate speech', 'Unsafe cooking advice', 'Something else'].map(
  (name, index) => ({ __typename: 'ReportType', report_type_id: String(index), name }),
);
const comment = {
  comment_id: 'C1',
  user_profile: { username: 'emil_grills' },
  recipe: { name: 'Beef Stew' },
} as Comment;

/**
 * Reports in the order in which they were sent, including those that the service then refused.
 */
const sent: unknown[] = [];
let reportError: string | undefined;
let areTypesFailing = false;

beforeEach(async () => {
  sent.length = 0;
  reportError = undefined;
  areTypesFailing = false;
  // Empty the cache, so that reasons loaded by one test don't answer the query of the next. The
  // test of a failed load depends on this.
  await graphqlClient.clearStore();
  graphqlClient.setLink(
    new ApolloLink(({ operationName, variables }) => {
      if (operationName === 'GetReportTypes') {
        return areTypesFailing ? throwError(() => new Error('No connection')) : of({ data: { reportTypes } });
      }
      // Any operation other than the query for the reasons is taken for a report. It is recorded
      // before the failure is thrown.
      sent.push(variables.report);
      if (reportError) return throwError(() => new Error(reportError));
      return of({ data: { commentReportCreate: { comment_id: 'C1', status: 'OPEN' } } });
    }),
  );
});

/**
 * Plays the parent that owns the open state. The modal stays mounted after closing, as the
 * response dialog and the kept form require.
 */
function Card({ isOpenFirst = false }) {
  const [isOpen, setOpen] = useState(isOpenFirst);
  return (
    <View style={{ flex: 1 }}>
      <Text role="button" onPress={() => setOpen(true)}>
        More
      </Text>
      <CommentReportModal
        isOpen={isOpen}
        onClose={() => setOpen(false)}
        comment={comment}
        handleShare={vi.fn()}
      />
    </View>
  );
}

const openReport = (isOpenFirst = false) =>
  renderView(
    <Provider store={startTestStore().store}>
      <OverlayHost>
        <Card isOpenFirst={isOpenFirst} />
      </OverlayHost>
    </Provider>,
  );

/**
 * The exact match also respects case, which is needed to tell "Report" in the drawer from "REPORT"
 * in the form.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });

async function report() {
  await button('More').click();
  await button('Report').click();
  // Also proves that the form starts without a chosen reason, so this helper can't be used while
  // the form still holds an earlier choice.
  await expect.element(button('REPORT')).toBeDisabled();
  await page.getByRole('radio', { name: 'Unsafe cooking advice' }).click();
  await page.getByRole('textbox').fill('Raw chicken');
  await button('REPORT').click();
}

test('a comment can be reported once, and a second report offers to contact support', async () => {
  openReport();
  await report();
  expect(sent).toEqual([{ comment_id: 'C1', message: 'Raw chicken', report_type_id: '2' }]);
  await expect.element(page.getByText('Report has been received')).toBeVisible();
  await button('Got it').click();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();

  // Must equal the text that `isDuplicateReport` compares with. Any other message would end in a
  // toast.
  reportError = 'Unique constraint failed on the constraint: `comment_id_user_id_UNIQUE`';
  // Runs through the whole form again, which works because the first success has cleared it.
  await report();
  await button('Contact').click();
  expect(dispatch).toHaveBeenCalledWith(navigateAction('WriteUs'));
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
});

test('a report that fails to send isn’t confirmed, and the form keeps its content', async () => {
  reportError = 'No connection';
  openReport();
  await report();
  // The toast is read from its store instead of the page, and has to be awaited because the report
  // fails asynchronously.
  await vi.waitFor(() => expect(toasts.getShown()).toMatchObject({ props: { type: 'error' } }));
  await expect.element(page.getByText('Report has been received')).not.toBeInTheDocument();
  toasts.hide();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();

  reportError = undefined;
  // Open the form by hand here. `report` would stop at its check for a disabled button, since the
  // reason is still chosen.
  await button('More').click();
  await button('Report').click();
  await expect.element(page.getByRole('textbox')).toHaveValue('Raw chicken');
  await button('REPORT').click();
  await expect.element(page.getByText('Report has been received')).toBeVisible();
  // The second attempt sends the same reason and message, though neither was entered again.
  expect(sent[1]).toEqual(sent[0]);
});

test('the reasons for a report can be loaded again after a failure', async () => {
  areTypesFailing = true;
  openReport(true);
  await button('Report').click();
  await expect.element(page.getByRole('alert')).toBeVisible();
  // Let the service recover before the retry, since the link looks at this flag when the new
  // request comes in.
  areTypesFailing = false;
  await button(i18n.t('common:error.tryAgain')).click();
  await expect.element(page.getByRole('radio', { name: 'Spam' })).toBeVisible();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
});

testGallery({
  name: 'comment-report',
  minTexts: 1,
  views: {
    // Starts with the drawer open, so the "More" button needn't be pressed.
    drawer: async () => {
      openReport(true);
      await expect.element(button('Report')).toBeVisible();
    },
    dialog: async () => {
      openReport(true);
      await button('Report').click();
      await page.getByRole('radio', { name: 'Spam' }).click();
    },
    profile: <CommentInputButton onPress={vi.fn()} />,
  },
});
