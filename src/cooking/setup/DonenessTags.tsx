/*
 * Renders up to two tags in a centred row, one for each flag that is set, with translated titles.
 */
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { Tag } from '@/ui/design/controls/Tag';
import { makeStyles } from '@/ui/design/theme/makeStyles';

interface Props {
  isUsdaApproved?: boolean;
  isChefsPick?: boolean;
}

/** Tags that recommend a level of doneness. The row keeps its height without tags. */
export function DonenessTags({ isUsdaApproved, isChefsPick }: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'donenessPicker' });
  const styles = useStyles();
  // Look shared by both tags. `as const` keeps the colour's literal type, which would otherwise
  // widen to a string.
  const tagProps = { hasBorder: true, color: 'surfacePrimaryCard' } as const;
  return (
    <View style={styles.tags}>
      {isUsdaApproved && (
        <Tag {...tagProps} title={t('usda')} leftIcon={{ name: 'checkMark', color: 'surfaceAccent' }} />
      )}
      {isChefsPick && (
        <Tag {...tagProps} title={t('chefsPick')} leftIcon={{ name: 'chef' }} contentColor="textAccent" />
      )}
    </View>
  );
}

/**
 * The height is a minimum and not fixed, so the row can grow when the tags wrap onto a second
 * line.
 */
const useStyles = makeStyles(({ spacing }) => ({
  tags: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    gap: spacing.s,
    minHeight: spacing.ml,
  },
}));
