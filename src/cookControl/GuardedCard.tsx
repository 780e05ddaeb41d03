import type { PropsWithChildren } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/design/controls/Button';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { getCardFrame } from '@/ui/shared/cards/cardFrame';
import { Guarded } from '@/ui/shared/fetch/Guarded';

/** A card that can't be drawn says so in its place, and leaves the others alone. */
export const GuardedCard = ({ children }: PropsWithChildren) => (
  <Guarded drawFailure={(tryAgain) => <BrokenCard onTryAgain={tryAgain} />}>{children}</Guarded>
);

function BrokenCard({ onTryAgain }: { onTryAgain: () => void }) {
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  const { t: tStatus } = useTranslation('components', { keyPrefix: 'applianceStatus' });
  return (
    <View style={useStyles().card}>
      <Typography variant="subheadline" color="textSecondary">
        {t('somethingWentWrong')}
      </Typography>
      <Button variant="tertiaryOnSurface" onPress={onTryAgain}>
        {tStatus('actions.retryUpdate')}
      </Button>
    </View>
  );
}

const useStyles = makeStyles((theme) => ({ card: getCardFrame(theme) }));
