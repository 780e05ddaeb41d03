import { useState } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { DeprecatedModal } from '@/ui/shared/dialogs/DeprecatedModal';
import { Gif } from '@/ui/shared/gif/Gif';

interface Props {
  /** Whether to add a warning that the measurement must be exact. */
  hasWarning?: boolean;
}

/** Text with a link to the instructions for measuring food with the marks on a probe. */
export function ProbeMeasurement({ hasWarning = false }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'setupCook' });
  const styles = useStyles();
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  return (
    <View>
      <Typography variant="h6" color="text" textAlign="center">
        {t('probeMeasurementText')}
        <Typography role="button" color="primary" onPress={() => setOpen(true)} style={styles.link}>
          {t('probeMeasurementLink')}
        </Typography>
      </Typography>
      <DeprecatedModal
        isOpen={isOpen}
        size="large"
        title={t('probeMeasurementTitle')}
        buttons={[{ text: t('probeMeasurementButton'), onPress: close }]}
        onBackdropPress={close}
      >
        <View style={styles.content}>
          <Gif name="probeMeasurement" size="small" isStaticSize={true} />
          <Typography variant="body2" color="text" textAlign="center">
            {t('probeMeasurementBody')}
          </Typography>
          {hasWarning && (
            <Typography variant="caption" color="textDestructiveSecondary" textAlign="center">
              {t('probeMeasurementWarning')}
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
