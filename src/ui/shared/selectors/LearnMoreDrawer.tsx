import { View } from 'react-native';
import { formatTemperature } from '@/i18n/formatTemperature';
import { useTranslation } from '@/i18n/useTranslation';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { Button } from '@/ui/design/controls/Button';
import { DrawerBase } from '@/ui/design/controls/drawer/DrawerBase';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { DrawerScrollView } from '@/ui/design/legacy/drawer/drawerScrollViews';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useBreakpointValue } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';

const DRAWER_ICONS = {
  removeFromHeatTemp: ['steak', 'ham', 'chickenWhole'],
  ambientAlerts: ['smoker', 'grill', 'roast'],
  restingTimer: ['steak', 'ham', 'chickenWhole'],
} as const satisfies Record<string, readonly IconName[]>;

/** Recommended range for each food or cooking method, in °F. */
const ADVICE: Readonly<Partial<Record<keyof typeof DRAWER_ICONS, readonly (readonly [number, number])[]>>> = {
  removeFromHeatTemp: [
    [5, 10],
    [10, 15],
  ],
  ambientAlerts: [
    [225, 275],
    [375, 450],
    [325, 375],
  ],
};

export interface LearnMoreDrawerProps {
  type: keyof typeof DRAWER_ICONS;
}

/** Explains a setting of a cook with a thermometer, and recommends values. */
export function LearnMoreDrawer({ type }: LearnMoreDrawerProps) {
  const { t } = useTranslation('portal', { keyPrefix: 'LearnMoreDrawer' });
  const hide = useDialogHide();
  const styles = useStyles();
  const height = useBreakpointValue({ base: '85%', md: '75%', lg: '65%' });
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  // Show the ranges for removing food from the heat as differences: they are degrees below the target temperature.
  // Round the ambient temperatures.
  const formatOptions = type === 'removeFromHeatTemp' ? { isDifference: true } : { roundBy: 5 };
  const items = DRAWER_ICONS[type].map((icon, index) => {
    const [low = 0, high = 0] = ADVICE[type]?.[index] ?? [];
    return {
      icon,
      title: t(`${type}.howToSet.item${index + 1}.title`),
      body: t(`${type}.howToSet.item${index + 1}.body`, {
        low: formatTemperature({ temp: low, tempUnit, shouldShowUnit: false, ...formatOptions }),
        high: formatTemperature({ temp: high, tempUnit, ...formatOptions }),
      }),
    };
  });
  return (
    <DrawerBase snapPoints={[height]} enableDynamicSizing={false} disableBottomSheetView={true}>
      <DrawerScrollView contentContainerStyle={styles.content} showsVerticalScrollIndicator={false}>
        <Typography role="heading" variant="title1" textAlign="center">
          {t(`${type}.title`)}
        </Typography>
        <InformationCard
          title={t(`${type}.whatItIs.title`)}
          description={t(`${type}.whatItIs.description`)}
        />
        <InformationCard
          title={t(`${type}.whyItMatters.title`)}
          description={t(`${type}.whyItMatters.description`)}
        />
        <InformationCard title={t(`${type}.howToSet.title`)} items={items} />
        <TipCard icon="chef" text={t(`${type}.tip`)} />
      </DrawerScrollView>
      <View style={styles.footer}>
        <Button variant="tertiary" size="large" onPress={hide}>
          {t('close')}
        </Button>
      </View>
    </DrawerBase>
  );
}

interface Item {
  icon: IconName;
  title: string;
  body: string;
}

interface InformationCardProps {
  title: string;
  description?: string;
  items?: readonly Item[];
}

function InformationCard({ title, description, items = [] }: InformationCardProps) {
  const styles = useStyles();
  return (
    <View style={styles.card}>
      <Typography variant="title2" color="textSecondary">
        {title}
      </Typography>
      {description ? <Typography variant="headline">{description}</Typography> : null}
      {items.map((item) => (
        <InformationCardItem key={item.title} {...item} />
      ))}
    </View>
  );
}

function InformationCardItem({ icon, title, body }: Item) {
  const styles = useStyles();
  return (
    <View style={styles.row}>
      <Icon name={icon} size={32} color="textPrimary" />
      <View style={styles.text}>
        <Typography variant="headline" style={styles.capitals}>
          {title}
        </Typography>
        <Typography variant="headline" color="textSecondary">
          {body}
        </Typography>
      </View>
    </View>
  );
}

function TipCard({ text, icon }: { text: string; icon: IconName }) {
  const styles = useStyles();
  return (
    <View style={[styles.card, styles.row]}>
      <Icon name={icon} size={32} color="textSecondary" />
      <Typography variant="headline" color="textAccent" style={styles.text}>
        {text}
      </Typography>
    </View>
  );
}

const useStyles = makeStyles(({ colors, spacing, safeAreaInsets }) => ({
  content: { gap: spacing.sm, padding: spacing.sm },
  card: {
    gap: spacing.s,
    padding: spacing.sm,
    borderRadius: spacing.radiiCornerRadius,
    borderWidth: 0.5,
    borderColor: colors.borderPrimary,
    backgroundColor: colors.surfaceSecondaryCard,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  text: { flex: 1 },
  capitals: { textTransform: 'capitalize' },
  footer: { padding: spacing.sm, paddingBottom: spacing.sm + safeAreaInsets.bottom },
}));
