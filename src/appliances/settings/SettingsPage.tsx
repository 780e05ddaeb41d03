import type { ReactNode } from 'react';
import { View, type ViewProps } from 'react-native';
import { ListItem, type ListItemProps } from '@/ui/design/controls/ListItem';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';

export interface SettingsProps {
  route: { params: { deviceId: string } };
}

interface SettingsPageProps extends Pick<ViewProps, 'role'> {
  title: string;
  /** `SettingRow`s. */
  children: ReactNode;
}

/** Some settings of one appliance, below each other. */
export function SettingsPage({ title, role, children }: SettingsPageProps) {
  const styles = useStyles();
  return (
    <ViewWrapper navBar={<NavBar title={title} leftComponent="backButton" hasBorderBottom={false} />}>
      <View role={role} aria-label={role && title} style={styles.rows}>
        {children}
      </View>
    </ViewWrapper>
  );
}

type SettingRowProps = Pick<
  ListItemProps,
  'title' | 'description' | 'rightText' | 'rightComponent' | 'hasArrow' | 'disabled' | 'onPress'
>;

/** A setting, with what changes it at its right. */
export function SettingRow(props: SettingRowProps) {
  const styles = useStyles();
  return (
    <View style={styles.card}>
      <ListItem {...props} titleSize="small" size="small" hasBorder={false} hasPadding={false} />
    </View>
  );
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  rows: { gap: spacing.s, paddingBottom: spacing.sm },
  card: {
    paddingHorizontal: spacing.sm,
    borderRadius: spacing.radiiCornerRadius,
    backgroundColor: colors.surfacePrimaryCard,
  },
}));
