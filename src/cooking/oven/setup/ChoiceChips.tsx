import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { Tag, type TagProps } from '@/ui/design/controls/Tag';
import { makeStyles } from '@/ui/design/theme/makeStyles';

interface Choice extends Pick<TagProps, 'title' | 'leftIcon' | 'leftImage'> {
  id: string;
}

interface Props {
  choices: readonly Choice[];
  chosenId: string | undefined;
  onPress: (id: string) => void;
  /** Content after the last choice. */
  children?: ReactNode;
}

/** Row of choices that scrolls horizontally. */
export function ChoiceChips({ choices, chosenId, onPress, children }: Props) {
  const styles = useStyles();
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.strip}
      contentContainerStyle={styles.chips}
    >
      {choices.map(({ id, ...look }) => {
        const isChosen = id === chosenId;
        return (
          <Tag
            key={id}
            {...look}
            size="large"
            color={isChosen ? 'surfaceAccentSecondary' : 'surfacePrimaryCard'}
            contentColor={isChosen ? 'surfaceAccent' : 'textPrimary'}
            hasBorder={true}
            borderColor={isChosen ? 'borderAccent' : 'borderPrimary'}
            isChosen={isChosen}
            onPress={() => onPress(id)}
          />
        );
      })}
      {children}
    </ScrollView>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  strip: { flexGrow: 0, flexShrink: 0 },
  chips: { gap: spacing.s, paddingHorizontal: spacing.sm },
}));
