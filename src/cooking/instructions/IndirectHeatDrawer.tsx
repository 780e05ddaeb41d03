/*
 * Presents a video, a description and a checkbox for not showing the explanation again, with one
 * button to continue and one to turn back. The tick lives in local state until a button is
 * pressed, and then goes to the caller through `setDontShow`. Each button closes the drawer
 * through `closeOnPress`, so the handlers only have to report the choice.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { config } from '@/base/config';
import { getVideoUrl } from '@/cloud/graphql/media/videos';
import { useTranslation } from '@/i18n/useTranslation';
import { useNetworkInfo } from '@/state/network/useNetworkInfo';
import { TooltipIdEnum } from '@/state/tooltip/actions';
import { DrawerBase } from '@/ui/design/controls/drawer/DrawerBase';
import { DrawerFooter } from '@/ui/design/controls/drawer/DrawerFooter';
import { DrawerHeader } from '@/ui/design/controls/drawer/DrawerHeader';
import { useBoolean } from '@/ui/design/controls/useBoolean';
import { DrawerScrollView } from '@/ui/design/legacy/drawer/drawerScrollViews';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useBreakpointValue } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { DontShowAgain } from '@/ui/shared/dialogs/DontShowAgain';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { Tooltip } from '@/ui/shared/tooltip/Tooltip';

/**
 * Address of the original video. It is not played directly: `getVideoUrl` turns it into the
 * address for a resolution, 480 on a cellular connection and 720 otherwise.
 */
const VIDEO = `${config.ASSET_ENDPOINT}/videos/calculator/indirect_heat.mp4`;

/** Explains indirect heat before the user chooses a preset that needs it. */
export const IndirectHeatDrawer = memo(function IndirectHeatDrawer({
  onContinue,
  setDontShow,
}: DialogProps['IndirectHeatDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'presetIndirectHeatInfoModal' });
  const { isCellular } = useNetworkInfo();
  // The share of the screen shrinks as the screen grows. It is the sheet's single snap point, and
  // with dynamic sizing off the content's height doesn't change it, so longer content has to
  // scroll.
  const height = useBreakpointValue({ base: '90%', md: '80%', lg: '70%' });
  // Closing the drawer without either button drops the tick, since nothing else here passes it on.
  const { value: isChecked, toggle } = useBoolean();
  const styles = useStyles();
  return (
    <DrawerBase
      backgroundStyle={styles.background}
      snapPoints={[height]}
      enableDynamicSizing={false}
      disableBottomSheetView={true}
    >
      <View style={styles.page}>
        <DrawerScrollView>
          {/* The hint covers the video, so that the text below stays readable. */}
          <Tooltip id={TooltipIdEnum.IndirectHeat} isShownAtOnce={true} placement="inside-top">
            <DrawerHeader
              title={t('title')}
              heroVideo={getVideoUrl({ url: VIDEO, resolution: isCellular ? 480 : 720 })}
            />
          </Tooltip>
          <View style={styles.content}>
            <Typography variant="headline" color="surfaceSecondary" textAlign="center">
              {t('description')}
            </Typography>
            <DontShowAgain isChecked={isChecked} onPress={toggle} />
          </View>
        </DrawerScrollView>
        <DrawerFooter
          buttons={[
            {
              children: t('button2'),
              variant: 'primary',
              closeOnPress: true,
              // The tick is handed over before continuing, so the caller already has it when
              // `onContinue` runs.
              onPress() {
                setDontShow(isChecked);
                onContinue();
              },
            },
            {
              children: t('button1'),
              variant: 'transparent',
              closeOnPress: true,
              // Turning back also keeps the tick, but `onContinue` is not called, so the caller
              // must not take `setDontShow` as consent to go on.
              onPress: () => setDontShow(isChecked),
            },
          ]}
        />
      </View>
    </DrawerBase>
  );
});

/**
 * The safe area's bottom inset is added to the padding, so that the footer's buttons stay above
 * the system's controls at the screen's edge.
 */
const useStyles = makeStyles(({ colors, safeAreaInsets, spacing }) => ({
  background: { backgroundColor: colors.surfacePrimaryCard },
  page: {
    flex: 1,
    paddingBottom: safeAreaInsets.bottom + spacing.xs,
    paddingHorizontal: spacing.sm,
  },
  content: { gap: spacing.s, paddingBottom: spacing.xs },
}));
