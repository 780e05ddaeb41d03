/*
 * Explains that a probe has to be linked and offers to select one. Users who have no probes also
 * get a paragraph with two links, one about compatible probes and one to the feedback page. The
 * feedback link closes the drawer first and navigates after a delay.
 */
import { memo } from 'react';
import { HelpText, openProbeCompatibility, textLink } from '@/cooking/setup/probeHelp';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppSelector } from '@/state/access/hooks';
import { hasProbesSelector } from '@/state/device/probeSelectors';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { InfoDrawer } from '@/ui/shared/dialogs/InfoDrawer';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';

/** Time to wait for the drawer to close before the feedback page opens, in ms. */
const FEEDBACK_DELAY_MS = 300;

/** Asks for a probe if a preset needs one and none is linked. */
export const LinkProbeRequiredDrawer = memo(function LinkProbeRequiredDrawer({
  selectedNodesNames,
  onSelectProbe,
}: DialogProps['LinkProbeRequiredDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'linkProbeRequiredDrawer' });
  // Decides only about the extra help text. The title, the description and both buttons are the
  // same with or without probes.
  const hasProbes = useAppSelector(hasProbesSelector);
  const hide = useDialogHide();

  function giveFeedback() {
    hide();
    // The prefix tells the reader of the feedback which preset it is about. For the names "Beef,
    // Roast", its second line is "[Beef, Roast]", followed by an empty line.
    const params = {
      pageContext: 'presetTempOnly',
      descriptionPrefix: `[TV11 temp only preset feedback]\n[${selectedNodesNames}]\n\n`,
    };
    // The timer isn't tied to this component, so the page still opens after the drawer has
    // unmounted.
    setTimeout(() => navigate(SCREENS.FEEDBACK, params), FEEDBACK_DELAY_MS);
  }

  return (
    <InfoDrawer
      heroIcon="caution"
      heroIconColor="surfaceDestructiveSecondary"
      iconSize="medium"
      title={t('title')}
      titleColor="surfaceDestructiveSecondary"
      bodyText={t('description1')}
      bodyComponent={
        !hasProbes && (
          <HelpText>
            <Trans
              t={t}
              i18nKey="description2"
              components={[textLink(openProbeCompatibility), textLink(giveFeedback)]}
            />
          </HelpText>
        )
      }
      buttons={[
        {
          children: t('button1'),
          variant: 'primary',
          textTransform: 'none',
          closeOnPress: true,
          onPress: onSelectProbe,
        },
        { children: t('button2'), variant: 'transparent', closeOnPress: true },
      ]}
    />
  );
});
