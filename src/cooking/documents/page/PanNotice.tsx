import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { Alert } from '@/ui/design/controls/Alert';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { SpokenStatus } from '@/ui/shared/SpokenStatus';
import { isPanHeatingSelector } from '../status/recipeCook';

/** Keeps food out of a cold pan: a person may have gone on to the step that says what to put in. */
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
