import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { Alert } from '@/ui/design/controls/Alert';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { SpokenStatus } from '@/ui/shared/SpokenStatus';
import { isPanHeatingSelector } from '../status/recipeCook';

/** Warns that the pan isn't hot yet. The user may already be at the step that adds the food. */
export function PanNotice() {
  const styles = useStyles();
  const { t } = useTranslation('components', { keyPrefix: 'smartCookerStatus' });
  const isHeating = useAppSelector(isPanHeatingSelector);
  const text = isHeating ? t('sautePreheatDescription') : undefined;
  return (
    <SpokenStatus text={text} style={text && styles.notice}>
      {text && <Alert variant="warning" title={t('preheating')} body={text} bodyVariant="footnote" />}
    </SpokenStatus>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ notice: { marginBottom: spacing.sm } }));
