/*
 * Renders a controlled text field and a button, and hands both the edited id and the wish for a
 * new one to its parent without keeping either.
 */
import { View } from 'react-native';
import { Button } from '@/ui/design/controls/Button';
import { TextInput } from '@/ui/design/controls/TextInput';
import { useRecipeAgentStyles } from './useRecipeAgentStyles';

interface Props {
  sessionId: string;
  /**
   * Called at each change of the text, not at the end of editing. The parent has to pass the new
   * value back as `sessionId`, or the field returns to the old one.
   */
  onSessionIdChange: (sessionId: string) => void;
  onRegenerateSession: () => void;
}

/** Shows the id of the conversation and lets a developer change it. */
export function ConfigPanel({ sessionId, onSessionIdChange, onRegenerateSession }: Props) {
  const styles = useRecipeAgentStyles();
  return (
    <View style={styles.panel}>
      <View style={styles.fill}>
        <TextInput
          caption="Session ID"
          value={sessionId}
          onChangeText={onSessionIdChange}
          autoCapitalize="none"
          autoCorrect={false}
        />
      </View>
      <Button variant="tertiary" onPress={onRegenerateSession}>
        New
      </Button>
    </View>
  );
}
