import { useState } from 'react';
import { View } from 'react-native';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { DeprecatedModal } from '@/ui/shared/dialogs/DeprecatedModal';
import { Gif } from '@/ui/shared/gif/Gif';

interface Props {
  /** Says how exact it must be. */
  hasWarning?: boolean;
}

/** Leads to how food is measured with the marks on a probe. */
export function ProbeMeasurement({ hasWarning = false }: Props) {
  const styles = useStyles();
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  return (
    <View>
      <Typography variant="h6" color="text" textAlign="center">
        {'Not sure how thick your food is? '}
        <Typography role="button" color="primary" onPress={() => setOpen(true)} style={styles.link}>
          Tap here
        </Typography>
      </Typography>
      <DeprecatedModal
        isOpen={isOpen}
        size="large"
        title="measuring your food"
        buttons={[{ text: 'Got it', onPress: close }]}
        onBackdropPress={close}
      >
        <View style={styles.content}>
          <Gif name="probeMeasurement" size="small" isStaticSize={true} />
          <Typography variant="body2" color="text" textAlign="center">
            Use the lines on your probe, each representing a half an inch, to easily measure the thickness of
            your food.
          </Typography>
          {hasWarning && (
            <Typography variant="caption" color="warning" textAlign="center">
              You'll still get great results if your food is within 1/2 inch of the thickness called for,
              though cooking times may differ from our estimates.
            </Typography>
          )}
        </View>
      </DeprecatedModal>
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  link: { textDecorationLine: 'underline' },
  content: { flex: 1, alignItems: 'center', gap: spacing.sm },
}));
