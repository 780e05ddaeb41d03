import { type ComponentRef, Suspense, useEffect, useEffectEvent, useRef, useState } from 'react';
import { ScrollView, type TextInput, View } from 'react-native';
import type { PromiseError } from '@/base/errors';
import type { CommentType } from '@/cloud/graphql/documents/commentTypes';
import { blurAfterSubmit, hideKeyboard } from '@/platform/keyboard/hideKeyboard';
import { AlertText } from '@/ui/design/controls/AlertText';
import { lazyView } from '@/ui/design/controls/lazyView';
import { animateNextLayout } from '@/ui/design/controls/motion';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { Spinner } from '@/ui/design/controls/Spinner';
import { SpokenText } from '@/ui/design/controls/SpokenText';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedTextInput } from '@/ui/design/legacy/DeprecatedTextInput';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { getHitSlop } from '@/ui/design/tokens/touch';
import { SpokenStatus } from '@/ui/shared/SpokenStatus';
import { DeprecatedTag } from '@/ui/shared/tag/DeprecatedTag';
import { ThumbnailList } from '../photos/ThumbnailList';
import { InputFooter, InputFrame } from './parts';
import { useFocusWithin } from './useFocusWithin';
import { useVisibility } from './useVisibility';

const PhotoModal = lazyView(() => import('./PhotoModal'));

export interface WrittenComment {
  /** Type of the comment, for example a question. */
  tag?: CommentType;
  message: string;
}

export interface SubmittedComment {
  /** Resolves with true if the service has accepted the comment, otherwise with false. */
  hasArrived: Promise<boolean>;
}

interface AttachedPhoto {
  path: string;
  loading: boolean;
  error: PromiseError | null;
}

export interface CommentInputProps {
  placeholder?: string;
  initialMessage?: string;
  tags?: readonly CommentType[];
  defaultTag?: CommentType;
  /** Type that was chosen when the user last left the field. */
  initialTag?: CommentType;
  images: readonly AttachedPhoto[];
  /** The field gets the focus when this turns true. */
  focusKeyboard?: boolean;
  onFocus?: () => void;
  onBlur?: () => void;
  onSharePhotos: (localPaths: string[]) => void;
  onRemovePhoto: (path: string) => void;
  /** Resolves once the comment is being sent, or with undefined if it can't be sent now. */
  onSubmit: (written: WrittenComment) => Promise<SubmittedComment | undefined>;
  /** Called when the user has deleted the whole text. */
  onClear?: () => void;
  /** Called when the field is no longer visible. `tag` is only set if the user has chosen a type. */
  onLeave?: (written: WrittenComment) => void;
  /**
   * Called when the field is visible again. Returns the text to show, or undefined if the text hasn't changed
   * meanwhile.
   */
  onReturn?: () => WrittenComment | undefined;
  /**
   * Stored text for the same recipe or comment that wasn't sent. It can also come from another field, if sending fails
   * after the user has left that field. This field then shows the text if it is empty.
   */
  stored?: WrittenComment;
}

const SENDING = 'Sending';
const SENT = 'Comment sent';
const NOT_SENT = 'Your comment could not be sent. Please check your connection and try again.';
const SEND_SIZE = 48;
const NO_TAGS: readonly CommentType[] = [];

/** Text field for a comment, with its photos and the choice of its type. */
export function CommentInput(props: CommentInputProps) {
  const { placeholder = 'Add a comment', initialMessage = '', tags = NO_TAGS, images } = props;
  const { defaultTag, initialTag } = props;
  const { focusKeyboard = false, onFocus, onBlur, onSharePhotos, onRemovePhoto } = props;
  const { onSubmit, onClear, onLeave, onReturn, stored } = props;
  const styles = useStyles();
  const { colors } = useTheme();
  const field = useRef<ComponentRef<typeof TextInput>>(null);
  const [message, setMessage] = useState(initialMessage);
  const [chosenTag, setTag] = useState(initialTag);
  const tag = chosenTag ?? defaultTag;
  const [outcome, setOutcome] = useState<'waiting' | 'sent' | 'failed'>();
  /** State of the camera. Undefined until it is opened for the first time. */
  const [camera, setCamera] = useState<'open' | 'closed'>();
  const isSending = useRef(false);
  const focus = useFocusWithin({
    onFocus() {
      animateNextLayout();
      onFocus?.();
    },
    onBlur() {
      animateNextLayout();
      onBlur?.();
    },
  });
  const { isFocused } = focus;

  useEffect(() => {
    if (focusKeyboard) field.current?.focus();
  }, [focusKeyboard]);

  const isEmpty = message.trim() === '';
  const isSeen = useVisibility({
    onLeave() {
      // Don't store a text as unfinished while it is being sent.
      if (!isSending.current) onLeave?.({ tag: chosenTag, message });
    },
    onReturn: restoreStoredText,
  });
  function restoreStoredText() {
    const other = isSending.current ? undefined : onReturn?.();
    if (!other) return;
    setTag(other.tag);
    setMessage((now) => (now === message ? other.message : now));
    if (other.message !== message) setOutcome(undefined);
  }
  const fill = useEffectEvent(() => {
    if (isSeen() && message === '') restoreStoredText();
  });
  useEffect(() => {
    if (stored) fill();
  }, [stored]);
  const isWaiting = outcome === 'waiting';
  function write(text: string) {
    setMessage(text);
    if (outcome === 'sent') setOutcome(undefined);
    if (text === '') onClear?.();
  }
  async function send() {
    // Ignore the second press of a double press.
    if (isSending.current || isEmpty) return;
    isSending.current = true;
    setOutcome('waiting');
    // Leave the field now, not after the response: the user may be on another screen by then.
    if (blurAfterSubmit(field.current)) focus.leave();
    const sent = await onSubmit({ tag, message: message.trim() });
    isSending.current = false;
    setOutcome(sent ? undefined : 'failed');
    if (!sent) return restoreStoredText();
    setTag(undefined);
    // Keep a text that was changed while waiting: it belongs to the next comment.
    setMessage((now) => (now === message ? '' : now));
    if (await sent.hasArrived) setOutcome((next) => next ?? 'sent');
  }

  function openCamera() {
    field.current?.focus();
    setCamera('open');
  }
  function closeCamera() {
    setCamera('closed');
    field.current?.focus();
  }

  const shownTags = isFocused ? tags : tags.filter((one) => one.comment_type_id === tag?.comment_type_id);
  const hasTags = shownTags.length > 0 && (isFocused || images.length > 0 || !isEmpty);
  return (
    <InputFooter {...focus.area}>
      {hasTags && (
        <ScrollView
          role="radiogroup"
          horizontal={true}
          showsHorizontalScrollIndicator={false}
          keyboardShouldPersistTaps="handled"
          style={styles.tags}
          contentContainerStyle={styles.tagRow}
        >
          {shownTags.map((one) => {
            const isChosen = one.comment_type_id === tag?.comment_type_id;
            return (
              <DeprecatedTag
                key={one.comment_type_id}
                capitalize={false}
                color={isChosen ? 'primary' : 'lowEmphasis'}
                isChosen={isChosen}
                isSingleChoice={true}
                onPress={() => setTag(one)}
              >
                {one.name ?? ''}
              </DeprecatedTag>
            );
          })}
        </ScrollView>
      )}
      <AlertText variant="caption" color="danger">
        {outcome === 'failed' ? NOT_SENT : undefined}
      </AlertText>
      <View style={styles.row}>
        <InputFrame>
          <DeprecatedTextInput
            {...focus.field}
            ref={field}
            value={message}
            onChangeText={write}
            onSubmitEditing={hideKeyboard}
            placeholder={placeholder}
            autoCapitalize="sentences"
            borderless={true}
            canGrow={true}
            icon="snapCamera"
            iconSize={24}
            iconColor="text"
            iconLabel="Add photos"
            onPressIcon={openCamera}
          />
          <ThumbnailList
            images={images.map(({ path, loading, error }) => ({ urlSource: { uri: path }, loading, error }))}
            max={isFocused ? undefined : 4}
            imageSize={isFocused ? 80 : 60}
            moreText="+"
            onRemove={({ urlSource }) => onRemovePhoto(urlSource.uri)}
            style={styles.photos}
          />
          <SpokenStatus text={outcome === 'sent' ? SENT : undefined}>
            {outcome === 'sent' && <SpokenText>{SENT}</SpokenText>}
          </SpokenStatus>
        </InputFrame>
        <PressableOpacity
          accessibilityLabel="Send"
          aria-busy={isWaiting}
          disabled={isEmpty}
          onPress={send}
          hitSlop={getHitSlop(SEND_SIZE)}
          style={[styles.send, isEmpty && styles.disabled]}
        >
          {isWaiting ? (
            <Spinner label={SENDING} color={colors.text} />
          ) : (
            <DeprecatedIcon name="send" size={24} color="text" />
          )}
        </PressableOpacity>
      </View>
      {camera && (
        <Suspense>
          <PhotoModal isOpen={camera === 'open'} onClose={closeCamera} onShare={onSharePhotos} />
        </Suspense>
      )}
    </InputFooter>
  );
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  tags: { flexGrow: 0 },
  tagRow: { gap: spacing.s },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: spacing.s },
  photos: { marginHorizontal: spacing.sm, marginBottom: spacing.s },
  send: {
    width: SEND_SIZE,
    height: SEND_SIZE,
    borderRadius: SEND_SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.bgMain,
  },
  disabled: { opacity: 0.4 },
}));
