/*
 * Lays out up to two paragraphs in a scrolling area, leaving out each one whose text is missing or
 * empty, so callers can pass the whole result of the page hook.
 */
import { ScrollView } from 'react-native';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { Fade } from '@/ui/shared/Fade';
import type { FirmwarePage } from './useFirmwarePage';

/** Release notes of a firmware, and advice for its installation. */
export function FirmwareTexts({ notes, caution }: Pick<FirmwarePage, 'notes' | 'caution'>) {
  const styles = useStyles();
  return (
    <ScrollView style={styles.area} contentContainerStyle={styles.content}>
      {notes ? (
        <Fade key="notes">
          <Typography variant="body" color="textPrimary">
            {notes}
          </Typography>
        </Fade>
      ) : null}
      {caution ? (
        <Fade key="caution">
          <Typography variant="body" color="textPrimary">
            {caution}
          </Typography>
        </Fade>
      ) : null}
    </ScrollView>
  );
}

/**
 * `flex: 1` limits the area to the space left in its column, so long notes scroll instead of
 * pushing away what follows.
 */
const useStyles = makeStyles(({ spacing }) => ({
  area: { flex: 1 },
  content: { paddingHorizontal: spacing.sm, paddingBottom: spacing.sm },
}));
