/*
 * Connects the list of messages, the input field and the session panel to one conversation.
 * `useConversation` supplies the messages and the functions that send, clear and change the
 * session; it receives `scrollToEnd` so that it can move the list. A recipe in the list gets a
 * `save` callback, which dispatches to the `GuidedCookingV2` slice, and an effect opens the recipe
 * list once the slice holds the result. The text being typed and the state of the panel stay local
 * to the screen.
 */
import { type ComponentRef, useCallback, useEffect, useRef, useState } from 'react';
import { ScrollView, TextInput, View } from 'react-native';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { blurAfterSubmit } from '@/platform/keyboard/hideKeyboard';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { userIdSelector } from '@/state/auth/selectors';
import { selectAddCustomRecipeState } from '@/state/guidedCookingV2/selectors';
import { usePromise } from '@/state/hooks/usePromise';
import { Button } from '@/ui/design/controls/Button';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useKeyboardHeight } from '@/ui/design/controls/useKeyboardHeight';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { NavBarButton } from '@/ui/design/navBar/NavBarButton';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { MAX_TEXT_SCALE, Typography } from '@/ui/design/theme/Typography';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { ChatMessage } from './ChatMessage';
import { ConfigPanel } from './ConfigPanel';
import { useConversation } from './useConversation';
import { useRecipeAgentStyles } from './useRecipeAgentStyles';

/** Returns a function that saves a recipe to the user's own recipes. The list of these recipes opens afterwards. */
function useSaveRecipe() {
  const { popTo } = useAppNavigation();
  const actions = useSliceActions('GuidedCookingV2');
  const { addCustomRecipe, addCustomRecipeSuccess, resetAddCustomRecipeState } = actions;
  const { data, loading } = usePromise(useAppSelector(selectAddCustomRecipeState));
  // Leaves the screen only when there is data and nothing is loading. The reset comes first: data
  // left in the shared state would trigger this effect again the next time the screen opens.
  useEffect(() => {
    if (!data || loading) return;
    resetAddCustomRecipeState();
    popTo(SCREENS.GUIDED_COOKING_V2_RECIPE_LIST);
  }, [data, loading, popTo, resetAddCustomRecipeState]);

  // `save` keeps its identity as long as the actions do. A new function at each render would make
  // the memoized recipe messages render again with each typed letter.
  const save = useCallback(
    (recipe: object) => {
      // Both actions are dispatched in a row with the same recipe, so nothing is awaited between
      // them.
      addCustomRecipe({ recipe });
      addCustomRecipeSuccess({ recipe });
    },
    [addCustomRecipe, addCustomRecipeSuccess],
  );
  return { save, isSaving: loading };
}

/** Scrolling has to wait until the new message is rendered. Before that, the list is too short. */
const SCROLL_DELAY_MS = 50;

/**
 * Calls in quick succession share one timer. With calls at 0 ms and 30 ms, the first timer is
 * cancelled and the list scrolls once, at 80 ms.
 */
function useScrollToEnd() {
  const list = useRef<ComponentRef<typeof ScrollView>>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Cancels a pending scroll when the screen closes. The timer is read at that moment, so the
  // latest one is cancelled.
  useEffect(() => () => clearTimeout(timer.current), []);
  function scrollToEnd() {
    clearTimeout(timer.current);
    timer.current = setTimeout(() => list.current?.scrollToEnd({ animated: true }), SCROLL_DELAY_MS);
  }
  return { list, scrollToEnd };
}

/**
 * Empty content together with `isStreaming` makes `ChatMessage` show its spinner.
 */
const placeholder = { role: 'agent', type: 'text', content: '', isStreaming: true } as const;

function Chat({ userId }: { userId: string }) {
  const { colors } = useTheme();
  const styles = useRecipeAgentStyles();
  const { list, scrollToEnd } = useScrollToEnd();
  const conversation = useConversation(userId, scrollToEnd);
  const { messages, isSending, progressId } = conversation;
  // All recipe cards share this flag, so saving one recipe disables the Save button of the others
  // too.
  const { save, isSaving } = useSaveRecipe();
  const [isPanelOpen, setPanelOpen] = useState(false);
  const field = useRef<ComponentRef<typeof TextInput>>(null);
  const [input, setInput] = useState('');
  // Spaces alone don't count as a prompt, and spaces around it aren't sent.
  const prompt = input.trim();
  const canSend = Boolean(prompt) && !isSending;
  const hasKeyboard = useKeyboardHeight() > 0;

  // The field can be cleared before sending, because `prompt` was computed in this render and
  // still holds the text.
  function send() {
    if (!canSend) return;
    setInput('');
    conversation.send(prompt);
    blurAfterSubmit(field.current);
  }
  // Drops the unsent text along with the conversation.
  function clear() {
    setInput('');
    conversation.clear();
  }

  return (
    <ViewWrapper
      isScrollable={false}
      hasPaddingForChildren={false}
      keyboardVerticalOffset={0}
      navBar={
        <NavBar
          title="Recipe Agent"
          leftComponent="backButton"
          rightComponent={
            <NavBarButton icon="refresh" accessibilityLabel="Clear the conversation" onPress={clear} />
          }
        />
      }
    >
      <PressableOpacity
        aria-expanded={isPanelOpen}
        onPress={() => setPanelOpen(!isPanelOpen)}
        style={styles.toggle}
      >
        <Typography variant="subheadline" color="textSecondary">
          {isPanelOpen ? '▲ Session' : '▼ Session'}
        </Typography>
      </PressableOpacity>
      {isPanelOpen && (
        <ConfigPanel
          sessionId={conversation.sessionId}
          onSessionIdChange={conversation.setSessionId}
          onRegenerateSession={conversation.renewSession}
        />
      )}
      <ScrollView
        ref={list}
        style={styles.fill}
        contentContainerStyle={styles.messages}
        keyboardDismissMode="interactive"
        keyboardShouldPersistTaps="handled"
      >
        {messages.map(({ id, ...message }) => (
          <ChatMessage
            key={id}
            {...message}
            {...(message.type === 'recipe' && { onSaveRecipe: save, isSavingRecipe: isSaving })}
          />
        ))}
        {isSending && !progressId && <ChatMessage key="streaming-placeholder" {...placeholder} />}
      </ScrollView>
      <View style={[styles.inputRow, !hasKeyboard && styles.aboveEdge]}>
        <TextInput
          ref={field}
          accessibilityLabel="Ask the agent..."
          placeholder="Ask the agent..."
          placeholderTextColor={colors.textSecondary}
          selectionColor={colors.textAccent}
          maxFontSizeMultiplier={MAX_TEXT_SCALE}
          multiline={true}
          editable={!isSending}
          value={input}
          onChangeText={setInput}
          style={styles.input}
        />
        <Button variant="primary" disabled={!canSend} onPress={send} style={!canSend && styles.unready}>
          Send
        </Button>
      </View>
    </ViewWrapper>
  );
}

/** A chat with the assistant that writes recipes. */
export function RecipeAgentScreen() {
  // Without a signed-in user, the id is empty, and the chat still opens.
  const userId = useAppSelector(userIdSelector) ?? '';
  // The key starts a new conversation when another user signs in.
  return <Chat key={userId} userId={userId} />;
}
