import type { PropsWithChildren } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/design/controls/Button';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { getCardFrame } from '@/ui/shared/cards/cardFrame';
import { RetryingErrorBoundary } from '@/ui/shared/fetch/RetryingErrorBoundary';

/** Shows an error instead of a card that fails to render. The other cards aren't affected. */
export const CardErrorBoundary = ({ children }: PropsWithChildren) => (
  <RetryingErrorBoundary renderFailure={(tryAgain) => <BrokenCard onTryAgain={tryAgain} />}>
    {children}
  </RetryingErrorBoundary>
);

function BrokenCard({ onTryAgain: onRetry }: { onTryAgain: () => void }) {
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  const { t: tStatus } = useTranslation('components', { keyPrefix: 'applianceStatus' });
  return (
    <View style={useStyles().card}>
      <Typography variant="subheadline" color="textSecondary">
        {t('somethingWentWrong')}
      </Typography>
      <Button variant="tertiaryOnSurface" onPress={onRetry}>
        {tStatus('actions.retryUpdate')}
      </Button>
    </View>
  );
}

const useStyles = makeStyles((theme) => ({ card: getCardFrame(theme) }));
