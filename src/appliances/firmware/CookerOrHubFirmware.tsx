/*
 * Lays out the firmware page of a cooker or hub. One hook supplies the texts, button, message and
 * progress, and this component only arranges them: versions and status at the top, the progress
 * area below while an update runs, and the button in the footer.
 */
import { View } from 'react-native';
import { FirmwareProgress } from '@/devices/management/FirmwareProgress';
import { Spinner } from '@/ui/design/controls/Spinner';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { SpokenStatus } from '@/ui/shared/SpokenStatus';
import { Header } from '@/ui/shared/screen/Header';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { FirmwareTexts } from './FirmwareTexts';
import { ProgressArea } from './ProgressArea';
import { type FirmwarePageProps, useFirmwarePage } from './useFirmwarePage';

/**
 * The route may be opened without parameters, so they default to an empty object.
 */
export function CookerOrHubFirmware({ route: { params = {} } }: FirmwarePageProps) {
  const page = useFirmwarePage(params);
  // Undefined when there is nothing to press. The footer is then left out, and the progress area
  // becomes the last element unless an error is shown at the bottom.
  const { button } = page;
  const { colors } = useTheme();
  const styles = useStyles();
  return (
    <ViewWrapper
      navBar={<NavBar title={page.title} leftComponent="backButton" hasBorderBottom={false} />}
      isScrollable={false}
      hasPaddingForChildren={false}
      {...page.message}
      errorPosition="bottom"
      footer={
        button && [
          {
            children: button.label,
            loading: button.isBusy,
            disabled: button.disabled,
            onPress: button.onPress,
          },
        ]
      }
    >
      <View style={[styles.content, page.isOffline && styles.offline]}>
        <Header
          type="secondary"
          title={page.currentVersionTitle}
          actionText={page.currentVersion}
          backColor="bgMain"
        />
        <SpokenStatus text={page.status}>
          <Header
            type="secondary"
            title={page.status}
            actionElement={page.isChecking && <Spinner size="small" color={colors.textSecondary} />}
            backColor="bgMain"
          />
        </SpokenStatus>
        <FirmwareTexts {...page} />
      </View>
      {page.isUpdating && (
        <ProgressArea isLast={!button && !page.message.error}>
          <FirmwareProgress percent={page.progress} />
        </ProgressArea>
      )}
    </ViewWrapper>
  );
}

/**
 * The offline style dims the version and status texts, while the progress area and the footer keep
 * their full opacity.
 */
const useStyles = makeStyles(() => ({ content: { flex: 1 }, offline: { opacity: 0.4 } }));
