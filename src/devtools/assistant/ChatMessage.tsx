/*
 * Renders one entry of the chat and picks the view by its type: a box with progress steps, a card
 * with a recipe, or a plain text bubble for everything else. The component keeps no state. It is
 * memoized, so a list that renders again can skip the entries whose props are the same.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { Spinner } from '@/ui/design/controls/Spinner';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { RecipeCard } from './RecipeCard';
import { ThinkingBox } from './ThinkingBox';
import type { AgentChatMessage } from './types';
import { useRecipeAgentStyles } from './useRecipeAgentStyles';

/**
 * The id is left out, because the list uses it as the key and passes on the rest.
 */
interface Props extends Omit<AgentChatMessage, 'id'> {
  onSaveRecipe?: (recipe: object) => void;
  isSavingRecipe?: boolean;
}

export const ChatMessage = memo(function ChatMessage(props: Props) {
  const { role, type, content, transcriptContent, isStreaming, onSaveRecipe, isSavingRecipe } = props;
  const { progressSteps = [], progressStartedAt = Date.now(), progressCompletedAt } = props;
  const { colors } = useTheme();
  const styles = useRecipeAgentStyles();
  if (type === 'progress') {
    // A progress message without steps still shows one: its own text serves as the label.
    const onlyStep = { label: content, startedAt: progressStartedAt };
    return (
      <ThinkingBox
        steps={progressSteps.length > 0 ? progressSteps : [onlyStep]}
        startedAt={progressStartedAt}
        completedAt={progressCompletedAt}
      />
    );
  }
  if (type === 'recipe') {
    return (
      <View style={styles.recipeBubble}>
        <RecipeCard rawJson={content} {...{ transcriptContent, onSaveRecipe, isSavingRecipe }} />
      </View>
    );
  }
  const isOwn = role === 'user';
  // The spinner shows only until the first text arrives. A streaming message with some content is
  // shown as text.
  return (
    <View style={isOwn ? styles.userBubble : styles.agentBubble}>
      {isStreaming && !content ? (
        <Spinner size="small" color={colors.textSecondary} label="Waiting for an answer" />
      ) : (
        <Typography variant="body" color={isOwn ? 'textTertiary' : 'textPrimary'}>
          {content}
        </Typography>
      )}
    </View>
  );
});
