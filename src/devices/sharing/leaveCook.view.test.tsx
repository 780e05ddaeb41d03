/*
 * Tests that a guest whose attempt to leave a cook was refused can try again from the same dialog.
 * A replacement Apollo link answers all GraphQL operations: it refuses the first request to leave
 * and accepts later ones. Between the attempts the cook is replaced by another on the same
 * appliance, and the dialog must stay with the first.
 */
import { ApolloLink } from '@apollo/client';
import { of } from 'rxjs';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { graphqlClient } from '@/cloud/graphql/client';
import { processActionCreators } from '@/state/process/actions';
import { createCookHistoryResponse } from '@/testing/cookHistory';
import { renderApp } from '@/testing/renderApp';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/**
 * The counter is compared before it is decreased: 1 > 0 refuses the first request, and 0 > 0 lets
 * the second through.
 */
let refusals = 1;
graphqlClient.setLink(
  new ApolloLink(({ operationName }) => {
    // Other operations get a history in which Ann has joined Bob's cook, which makes her a guest.
    if (operationName !== 'CookLeave') {
      return of({ data: createCookHistoryResponse({ starter: 'Bob', joined: ['Ann'] }) });
    }
    return of(refusals-- > 0 ? { errors: [{ message: 'Nobody leaves' }] } : { data: { cookLeave: null } });
  }),
);

test('a guest can try again to leave a cook, and doesn’t leave another one that has started since', async () => {
  const { actions, dispatch } = await renderApp({
    routes: [{ name: 'Main' }],
    state: {
      Auth: { user: { user_id: 'Ann' } },
      Device: { uniqueDevices: { hub: { role: 'CONTROL', device: { model_number: 'TV12-4D-HUB' } } } },
      Process: { uniqueProcesses: { roast: { deviceId: 'hub' } } },
    },
  });
  const { promise } = modalPortal.show('LeaveCookModal', { deviceId: 'hub' });
  const leave = page.getByRole('button', { name: 'Leave' });
  await leave.click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Nobody leaves');
  dispatch(processActionCreators.removeProcessSuccess({ sessionId: 'roast' }));
  dispatch(processActionCreators.startProcessSuccess({ sessionId: 'next', processObj: { deviceId: 'hub' } }));
  await leave.click();
  await expect.element(leave).not.toBeInTheDocument();
  expect(await promise).toEqual({});
  // The session must be the one for which the dialog was opened, not `next`.
  expect(actions).toContainEqual({ type: 'PROCESS_STOP_LIVE_ACTIVITY', payload: { sessionId: 'roast' } });
});
