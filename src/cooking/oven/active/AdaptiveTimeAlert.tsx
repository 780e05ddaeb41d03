/*
 * Tells the user by how much the oven has changed the cook's time, with a success look if the cook
 * became shorter and a neutral one otherwise. The parent owns the visibility: the close icon only
 * calls `onClose`.
 */
import { memo } from 'react';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { Alert } from '@/ui/design/controls/Alert';
import { Typography } from '@/ui/design/theme/Typography';

interface Props {
  /** Planned duration of the cook, and its duration after the oven has changed it, in seconds. */
  originalTime: number;
  adaptedTime: number;
  onClose: () => void;
}

/** Explains why the oven has changed the cook's time. */
export const AdaptiveTimeAlert = memo(function AdaptiveTimeAlert({
  originalTime,
  adaptedTime,
  onClose,
}: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'adaptiveCookAlert' });
  // Equal times count as adjusted, not shortened. The text gets the size of the difference without
  // its sign, so 1200 s changed to 900 s and 900 s changed to 1200 s both pass 300, and only the
  // choice of text tells the direction.
  const isShorter = originalTime > adaptedTime;
  return (
    <Alert
      variant={isShorter ? 'success' : 'info'}
      icon="infoSquare"
      title={t(isShorter ? 'timeShortenedTitle' : 'timeAdjustedTitle')}
      body={
        <Typography variant="subheadline" color={isShorter ? 'textPrimary' : 'textSecondary'}>
          <Trans
            t={t}
            i18nKey={isShorter ? 'timeShortenedBody' : 'timeAdjustedBody'}
            values={{ time: Math.abs(originalTime - adaptedTime) }}
            components={[
              <Typography
                key="time"
                variant="subheadline"
                mode="bold"
                color={isShorter ? 'textAccent' : 'textPrimary'}
              />,
            ]}
          />
        </Typography>
      }
      rightIcon={{ name: 'closeX', size: 16 }}
      rightIconLabel={t('components:ovenActiveCook.close')}
      onRightIconPress={onClose}
    />
  );
});
