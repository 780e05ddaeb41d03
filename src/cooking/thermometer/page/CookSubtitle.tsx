/*
 * Renders what comes next in a cook together with its time. A running timer is put into the same
 * line as the step, while an estimate gets a smaller line of its own below the status text. The
 * short variant replaces both with a resting text while the food rests, and otherwise hands over
 * to the full subtitle.
 */
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { Typography } from '@/ui/design/theme/Typography';
import { StatusText } from './StatusText';
import { COUNTDOWN_FORMAT, type ThermometerCookPresentation } from './useThermometerActiveCook';

interface Props {
  subtitle: ThermometerCookPresentation['subtitle'];
}

/** Next step of a cook, and when it is due. */
export function CookSubtitle({ subtitle }: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'probeStatusCard' });
  const { value, remainingTime, variant } = subtitle;
  const { value: time, isTimer } = remainingTime;
  if (!value) return null;
  // Compared with undefined, because a timer at 0 must still be shown.
  if (time !== undefined && isTimer) {
    return (
      <Typography variant="title2" textAlign="center">
        <Trans
          t={t}
          i18nKey="notificationCategoryAndTimer"
          values={{ notificationCategory: value, time, ...COUNTDOWN_FORMAT }}
          components={[highlighted]}
        />
      </Typography>
    );
  }
  // An estimate from 0 to 59 seconds reads as less than a minute. From 60 on it is formatted with
  // the minute as its smallest unit, and so are negative times.
  return (
    <>
      <StatusText textProps={subtitle} typographyProps={{ variant: variant ?? 'title2', mode: 'medium' }} />
      {time === undefined ? null : (
        <Typography variant="title3" color="textSecondary" textAlign="center">
          {time >= 0 && time < 60 ? (
            <>
              {t('estimatedTimeShort')}
              <Typography color="textDestructiveSecondary">{t('lessThanMinute')}</Typography>
            </>
          ) : (
            <Trans
              t={t}
              i18nKey="estimatedTime"
              values={{ time, smallestUnit: 'minute', minutesDisplay: 'always', style: 'short' }}
              components={[highlighted]}
            />
          )}
        </Typography>
      )}
    </>
  );
}

/**
 * Wraps the time inside the translated text. It needs a key because it stands in an array, and it
 * can be declared below its user because it is read only during rendering.
 */
const highlighted = <Typography key="time" color="textDestructiveSecondary" />;

/** Subtitle beside a graph or a picture. There it also says that the food is resting, because no title does. */
export function ShortCookStatus({ subtitle, isResting }: Props & { isResting: boolean }) {
  const { t } = useTranslation('components', { keyPrefix: 'probeStatusCard' });
  // Without a value CookSubtitle renders nothing, so the resting text doesn't appear alone. The
  // layout below leaves out the remaining time.
  if (!isResting || !subtitle.value) return <CookSubtitle subtitle={subtitle} />;
  return (
    <>
      <Typography variant="title2" textAlign="center">
        {t('resting')}
      </Typography>
      <Typography variant="title3" color="textSecondary" textAlign="center">
        {subtitle.value.toLowerCase()}
      </Typography>
    </>
  );
}
