/*
 * Leads a user from a drawer of actions to a report form and then to a dialog with the outcome.
 * `useDrawerModalStack` ties the drawer and the form to `isOpen`, whereas the outcome has its own
 * state, because it appears after both have closed. The parent must therefore keep this component
 * mounted while `isOpen` is false. The chosen reason and the message also live here, so that they
 * survive a failed attempt.
 */
import { useState } from 'react';
import { ScrollView } from 'react-native';
import { useGetReportTypesQuery, useReportCommentMutation } from '@/cloud/graphql/documents/comments';
import type { Comment } from '@/cloud/graphql/documents/commentTypes';
import { SignedOutError } from '@/cloud/graphql/links/userLinks';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { CommentActions } from '@/comments/card/CommentActions';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { DeprecatedTextInput } from '@/ui/design/legacy/DeprecatedTextInput';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import { toasts } from '@/ui/design/toast/toasts';
import { DeprecatedModal } from '@/ui/shared/dialogs/DeprecatedModal';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { COMMENT_REPORT_RESPONSES, isDuplicateReport } from './responses';
import { useDrawerModalStack } from './useDrawerModalStack';

const ICON_SIZE = 24;

interface Props {
  isOpen: boolean;
  onClose: () => void;
  comment: Pick<Comment, 'comment_id' | 'user_profile' | 'recipe'>;
  handleShare: () => void;
}

/** Actions for another user's comment: share or report it. */
export function CommentReportModal({ isOpen, onClose, comment, handleShare }: Props) {
  const { openModal, isDrawerOpen, isModalOpen } = useDrawerModalStack(isOpen);
  const [reportComment] = useReportCommentMutation();
  // ID of the chosen reason. The REPORT button stays disabled until one is chosen, whereas the
  // message may be left out.
  const [typeId, setTypeId] = useState('');
  const [message, setMessage] = useState('');
  // Outcome to tell the user about. While it is undefined, the response dialog is closed.
  const [response, setResponse] = useState<keyof typeof COMMENT_REPORT_RESPONSES>();

  function clear() {
    setTypeId('');
    setMessage('');
  }
  // Cancelling discards the form. The failure path in `report` doesn't call `clear`, which is what
  // lets the user try again with the same text.
  function cancel() {
    clear();
    onClose();
  }
  // For outcomes that settle the report. A duplicate counts as settled too, since sending the same
  // form again would be refused again.
  function end(outcome: keyof typeof COMMENT_REPORT_RESPONSES) {
    clear();
    setResponse(outcome);
  }

  /** Sends the report. The form keeps its content until the service has accepted the report. */
  async function report() {
    const { comment_id } = comment;
    // Close the drawer and the form before waiting for the service. The response dialog or the
    // toast then appears without the form beneath it.
    onClose();
    try {
      await reportComment({ variables: { report: { comment_id, message, report_type_id: typeId } } });
      end('SUCCESS');
    } catch (error) {
      // End without a message if the user is signed out. The form isn't cleared in this case
      // either.
      if (error instanceof SignedOutError) return;
      // This check must come before the toast, because a duplicate arrives as an ordinary error
      // and can be told apart by its message alone.
      if (isDuplicateReport((error as Error).message)) return end('DUPLICATE');
      toasts.show({
        type: 'custom',
        text1: getServiceErrorText(error as Error),
        props: { type: 'error', icon: 'caution' },
      });
    }
  }

  const forget = () => setResponse(undefined);
  // Close the response dialog first, so that it doesn't stay open over the screen that is being
  // opened.
  function contact() {
    forget();
    navigate(SCREENS.WRITE_US);
  }

  const rows = [
    { title: 'Share', icon: 'share', color: 'text', onPress: handleShare },
    { title: 'Report', icon: 'warning', color: 'danger', onPress: openModal },
  ] as const;
  // Gives "emil_grills COMMENT ON Beef Stew". If the username is missing, `filter(Boolean)` drops
  // it and "COMMENT ON Beef Stew" remains, without a stray space.
  const title = [comment.user_profile?.username, 'COMMENT ON', comment.recipe?.name];
  return (
    <>
      <DeprecatedDrawer
        isOpen={isDrawerOpen}
        onClosed={onClose}
        size="small"
        title={title.filter(Boolean).join(' ')}
      >
        <CommentActions actions={rows} />
      </DeprecatedDrawer>
      <DeprecatedModal
        isOpen={isModalOpen}
        size="large"
        title="Report"
        onBackdropPress={cancel}
        buttons={[
          { text: 'CANCEL', onPress: cancel },
          { text: 'REPORT', color: 'primary', disabled: !typeId, onPress: report },
        ]}
      >
        <ScrollView role="radiogroup" keyboardShouldPersistTaps="handled">
          <ReportTypes chosenId={typeId} onChoose={setTypeId} />
          <DeprecatedTextInput
            placeholder="Tell us more (optional)"
            autoCapitalize="sentences"
            value={message}
            onChangeText={setMessage}
          />
        </ScrollView>
      </DeprecatedModal>
      <ReportResponse response={response} onClose={forget} onContact={contact} />
    </>
  );
}

interface TypesProps {
  chosenId: string;
  onChoose: (id: string) => void;
}

/** Reasons for a report. One of them must be chosen before the report can be sent. */
function ReportTypes({ chosenId, onChoose }: TypesProps) {
  const query = useGetReportTypesQuery({ freshness: 'stored' });
  const failure = useQueryFailure(query);
  // The failure replaces just the list of reasons. The text field below it stays, and so does
  // anything typed there.
  if (failure) return <LoadFailure {...failure} hasPicture={false} />;
  // Until the reasons have arrived, the list is empty and nothing can be chosen.
  return (query.data?.reportTypes ?? []).map(({ report_type_id, name }) => {
    const isChosen = report_type_id === chosenId;
    return (
      <DeprecatedListItem
        key={report_type_id}
        role="radio"
        aria-checked={isChosen}
        title={name ?? ''}
        titleVariant="subhead1"
        titleTextTransform="none"
        actionElement={
          <DeprecatedIcon
            name={isChosen ? 'radioOn' : 'radioOff'}
            size={ICON_SIZE}
            color={isChosen ? 'primary' : 'text'}
          />
        }
        onPress={() => onChoose(report_type_id)}
      />
    );
  });
}

interface ResponseProps {
  response: keyof typeof COMMENT_REPORT_RESPONSES | undefined;
  onClose: () => void;
  onContact: () => void;
}

function ReportResponse({ response, onClose, onContact }: ResponseProps) {
  // Keep showing the texts while the dialog closes.
  const [shown, setShown] = useState(response);
  // Setting state while rendering makes React render again at once, before anything is painted.
  // The comparison stops this from looping. When `response` becomes undefined, `shown` keeps the
  // last outcome, so the dialog closes with its texts in place.
  if (response && response !== shown) setShown(response);
  // Only a duplicate offers the way to support. `shown` is used here as well, so that the button
  // doesn't vanish while the dialog closes.
  const contact = shown === 'DUPLICATE' ? [{ text: 'Contact', onPress: onContact }] : [];
  return (
    <DeprecatedModal
      {...(shown && COMMENT_REPORT_RESPONSES[shown])}
      isOpen={Boolean(response)}
      onBackdropPress={onClose}
      buttons={[...contact, { text: 'Got it', color: 'primary', onPress: onClose }]}
    />
  );
}
