/*
 * Lists the settings and results of a past cook under a heading, as pairs of a description and a
 * value. The rows arrive finished and filtered from the caller. Only the probe's row is made here,
 * because it needs the app state, where the probe is looked up by its address. Row then draws each
 * entry as a subheading or as a list item, depending on its shape.
 */
import { View } from 'react-native';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { probeSelector } from '@/state/device/probeSelectors';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import type { DetailRow } from './detailRows';

interface Props {
  rows: readonly DetailRow[];
  probeAddress: string | undefined;
}

/** Settings and results of a past cook. */
export function SessionInfo({ rows, probeAddress }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'cookingHistory' });
  const styles = useStyles();
  const probe = useAppSelector((state) => probeSelector(state, { probeAddress }));
  // Both the number and the name are required. If the state has no such probe, the list starts
  // with the rows of the record.
  const probeRows: DetailRow[] =
    probe?.number && probe.name
      ? [{ description: t('probeNumber', { number: probe.number }), actionTitle: probe.name }]
      : [];
  return (
    <View style={styles.section}>
      <Typography role="heading" aria-level={2} variant="overline" color="lowEmphasis">
        {t('cookSessionInfo')}
      </Typography>
      {[...probeRows, ...rows].map((row, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: both methods of an oven may have the same settings
        <Row key={index} row={row} />
      ))}
    </View>
  );
}

function Row({ row }: { row: DetailRow }) {
  const { t } = useTranslation('portal', { keyPrefix: 'removeHeatCookingHistoryModal' });
  const getAccessibleName = useAccessibilityNames();
  const styles = useStyles();
  // The check also narrows the union type, so description and actionTitle can be used below.
  // Headers separate the methods of an oven cook.
  if ('header' in row) {
    return (
      <Typography variant="overline" color="primary" style={styles.method}>
        {row.header.toUpperCase()}
      </Typography>
    );
  }
  // The dialog's text is fixed and explains removal from the heat. A different row that gets an
  // iconName would open this same explanation, so it would first need texts of its own.
  const explain = () => modalPortal.show('InfoModal', { title: t('title'), description: t('description') });
  // The label includes the description, so that a screen reader says which setting the button
  // explains. The hitSlop adds 12 on each side of the icon of 24, which makes a touch area of 48.
  return (
    <DeprecatedListItem
      description={row.description}
      actionTitle={row.actionTitle}
      isRightPriority={true}
      actionElement={
        row.iconName && (
          <PressableOpacity
            aria-label={`${getAccessibleName('moreInformation')}: ${row.description}`}
            hitSlop={12}
            onPress={explain}
          >
            <DeprecatedIcon name={row.iconName} size={24} color="text" />
          </PressableOpacity>
        )
      }
    />
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  section: { paddingHorizontal: spacing.sm, paddingTop: spacing.sm },
  method: { paddingTop: spacing.sm },
}));
