/*
 * Draws the oven's design of the firmware page. `useFirmwarePage` makes the decisions: it turns
 * the route's params into texts, flags and at most one button, and this component only places
 * them. The version, status and notes share the upper part, the progress display sits below them,
 * and the button goes into the footer. Errors reach the wrapper through the spread of
 * `page.message`.
 */
import { View } from 'react-native';
import { OvenFirmwareProgress } from '@/devices/management/FirmwareProgress';
import { Button } from '@/ui/design/controls/Button';
import { Spinner } from '@/ui/design/controls/Spinner';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { SpokenStatus } from '@/ui/shared/SpokenStatus';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { FirmwareTexts } from './FirmwareTexts';
import { ProgressArea } from './ProgressArea';
import { type FirmwarePageProps, useFirmwarePage } from './useFirmwarePage';

/**
 * The default for `params` covers a route that was opened without any.
 */
export function OvenFirmware({ route: { params = {} } }: FirmwarePageProps) {
  const page = useFirmwarePage(params);
  // Undefined when there is nothing to press, for example once the firmware is up to date. The
  // footer is then left out, and without an error `ProgressArea` becomes the lowest element and
  // has to add the safe area itself.
  const { button } = page;
  const { colors } = useTheme();
  const styles = useStyles();
  return (
    <ViewWrapper
      navBar={<NavBar title={page.title} leftComponent="backButton" />}
      isScrollable={false}
      hasPaddingForChildren={false}
      {...page.message}
      errorPosition="bottom"
      footer={
        button && [
          <Button
            key="update"
            variant="primary"
            textTransform="none"
            disabled={button.disabled}
            aria-busy={button.isBusy}
            leftComponent={button.isBusy && <Spinner size="small" color={colors.textTertiary} />}
            onPress={button.onPress}
          >
            {button.label}
          </Button>,
        ]
      }
    >
      <View style={[styles.content, page.isOffline && styles.offline]}>
        <View style={styles.row}>
          <Typography variant="headline" color="textPrimary" style={styles.text}>
            {page.currentVersionTitle}
          </Typography>
          <Typography variant="body" color="textSecondary">
            {page.currentVersion}
          </Typography>
        </View>
        <SpokenStatus text={page.status} style={styles.row}>
          <Typography variant="headline" color="textPrimary" style={styles.text}>
            {page.status}
          </Typography>
          {page.isChecking && <Spinner size="small" color={colors.textSecondary} />}
        </SpokenStatus>
        <FirmwareTexts {...page} />
      </View>
      <ProgressArea isLast={!button && !page.message.error}>
        <OvenFirmwareProgress
          percent={page.progress}
          isUpdating={page.isUpdating}
          isRebooting={page.isRebooting}
          isDone={page.isFinished}
        />
      </ProgressArea>
    </ViewWrapper>
  );
}

/**
 * `offline` dims only the upper part, so the button that offers a connection keeps its full
 * strength. `flexShrink` on `text` lets a long title wrap instead of pushing the version or the
 * spinner out of the row.
 */
const useStyles = makeStyles(({ spacing }) => ({
  content: { flex: 1 },
  offline: { opacity: 0.5 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing.sm,
    paddingVertical: spacing.sm,
    paddingHorizontal: spacing.sm,
  },
  text: { flexShrink: 1 },
}));
