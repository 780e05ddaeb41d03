/*
 * Provides the common frame of the settings screens and the card that holds one setting.
 * `SettingsPage` adds the navigation bar and ties the screen to the appliance, and its children
 * are stacked with a gap. `SettingRow` puts its control at the right of the title, or below it
 * when large texts leave too little room.
 */
import type { ReactNode } from 'react';
import { View, type ViewProps } from 'react-native';
import { useCloseScreenWithAppliance } from '@/state/hooks/useCloseScreenWhen';
import { ListItem, type ListItemProps } from '@/ui/design/controls/ListItem';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';

export interface SettingsProps {
  /**
   * Names only the parameter that these screens read, so they don't depend on the rest of the
   * navigation's route type.
   */
  route: { params: { deviceId: string } };
}

interface SettingsPageProps extends Pick<ViewProps, 'role'> {
  deviceId: string;
  title: string;
  /** The rows, each a `SettingRow`. */
  children: ReactNode;
}

/**
 * A `role` such as `radiogroup` turns the rows into a group that is named by the title. Without a
 * role, the rows get no label.
 */
export function SettingsPage({ deviceId, title, role, children }: SettingsPageProps) {
  const styles = useStyles();
  useCloseScreenWithAppliance(deviceId);
  return (
    <ViewWrapper navBar={<NavBar title={title} leftComponent="backButton" />}>
      <View role={role} aria-label={role && title} style={styles.rows}>
        {children}
      </View>
    </ViewWrapper>
  );
}

interface SettingRowProps
  extends Pick<ListItemProps, 'title' | 'description' | 'rightText' | 'hasArrow' | 'disabled' | 'onPress'> {
  /** The control that changes the setting. */
  children?: ReactNode;
  /**
   * Whether the control moves to a separate line if texts are large. This always happens in rows with a description.
   */
  isWide?: boolean;
}

export function SettingRow({ children, isWide = false, ...row }: SettingRowProps) {
  const styles = useStyles();
  // The hook must stay at the left of `&&`, so that it runs on every render. With large texts, a
  // row with a description is stacked even if `isWide` is false. With normal texts no row is. The
  // control is rendered in exactly one of the two places.
  const isStacked = useHasLargeTexts() && (isWide || Boolean(row.description));
  return (
    <View style={styles.card}>
      <ListItem
        {...row}
        titleSize="small"
        size="small"
        rightComponent={!isStacked && children}
        hasBorder={false}
        hasPadding={false}
      />
      {isStacked && <View style={styles.below}>{children}</View>}
    </View>
  );
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  rows: { gap: spacing.s, paddingVertical: spacing.sm },
  card: {
    paddingHorizontal: spacing.sm,
    borderRadius: spacing.radiiCornerRadius,
    backgroundColor: colors.surfacePrimaryCard,
  },
  below: { alignItems: 'flex-end', paddingBottom: spacing.s },
}));
