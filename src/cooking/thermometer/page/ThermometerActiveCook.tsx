/*
 * Shows the screen of one cook, whether it runs or is over. If usePageRecipe finds a recipe for
 * the route, the screen is a card that links to it. Otherwise useShownProbe has to turn the route
 * into a probe address; until it does, a spinner fills the screen, or a closing message if the
 * cook is over. ProbePages then keeps the address in its state, so that a change of probe can
 * slide the old page out while the new one slides in.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { GuidedCookingInProgress } from '@/cooking/oven/cards/GuidedCookingInProgress';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useKeepAwake } from '@/navigation/useKeepAwake';
import { createKeepAwake } from '@/platform/keepAwake';
import { useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { probeNumberSelector } from '@/state/device/probeSelectors';
import { deviceNameSelector } from '@/state/device/selectors';
import { useCloseScreenWithAppliance } from '@/state/hooks/useCloseScreenWhen';
import { getProbeSession } from '@/state/process/probeCooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import { Button } from '@/ui/design/controls/Button';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { useDimensions } from '@/ui/design/tokens/useScreen';
import { PageSpinner } from '@/ui/shared/progress/PageSpinner';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { MultipleActiveCookRow } from './otherCooks/MultipleActiveCookRow';
import { useOtherActiveSessions } from './otherCooks/useOtherActiveSessions';
import type { CookRoute } from './pageSession';
import { SlidingPage } from './SlidingPage';
import { ThermometerProbeContent } from './ThermometerProbeContent';
import { type PageRecipe, usePageRecipe } from './usePageRecipe';
import { useShownProbe } from './useShownProbe';

export function ThermometerActiveCook({ route: { params } }: { route: { params: CookRoute } }) {
  // Called before the choice below, so that both kinds of page close with the appliance.
  useCloseScreenWithAppliance(params.deviceId);
  const recipe = usePageRecipe(params);
  return recipe ? <CookOfRecipe deviceId={params.deviceId} {...recipe} /> : <CookOfProbe {...params} />;
}

/**
 * Shown if the cook belongs to a recipe that the user follows on this phone. Links to the recipe, because only the
 * recipe knows the next step.
 */
function CookOfRecipe({ deviceId, ...recipe }: PageRecipe & { deviceId: string }) {
  const name = useAppSelector((state) => deviceNameSelector(state, { deviceId }));
  const navBar = <NavBar title={name} leftComponent="backButton" hasBorderBottom={false} />;
  return (
    <ViewWrapper navBar={navBar} isScrollable={false}>
      <GuidedCookingInProgress {...recipe} />
    </ViewWrapper>
  );
}

function CookOfProbe(route: CookRoute) {
  // An address takes precedence over isOver: a finished cook whose probe is known still gets its
  // full page. isOver just decides what fills the screen while there is no address.
  const { probeAddress, isOver } = useShownProbe(route);
  const styles = useStyles();
  if (probeAddress) return <ProbePages {...route} probeAddress={probeAddress} />;
  return (
    <View style={styles.screen}>
      <NavBar leftComponent="backButton" hasBorderBottom={false} isTransparent={true} />
      <View style={styles.waiting}>{isOver ? <PastCook /> : <PageSpinner />}</View>
    </View>
  );
}

/** Shown if the user opens an old notification of a cook that was dismissed. */
function PastCook() {
  const { t } = useTranslation('components', { keyPrefix: 'thermometerActiveCook' });
  const { goBack } = useAppNavigation();
  return (
    <View style={useStyles().past}>
      <Typography role="heading" aria-level={1} variant="largeTitle" color="textSecondary" textAlign="center">
        {t('cookSessionEndedTitle')}
      </Typography>
      <Button variant="secondary" onPress={goBack}>
        {t('gotIt')}
      </Button>
    </View>
  );
}

const keepAwake = createKeepAwake('cook');

/** Keeps the phone's screen on until the cook is over. */
function useAwakeWhileCooking(probeAddress: string): void {
  // The selector returns a boolean, so a report that merely changes a temperature doesn't render
  // the pages again.
  const isCooking = useAppSelector(
    (state) => !!getProbeSession(uniqueProcessesSelector(state), probeAddress),
  );
  useKeepAwake(keepAwake, isCooking);
}

/**
 * Reads the store without subscribing, because the number matters just at the moment the probe
 * changes. A probe without a number counts as 0.
 */
const getNumber = (probeAddress: string) => probeNumberSelector(getStore().getState(), { probeAddress }) ?? 0;

interface Pages {
  shown: string;
  leaving?: string;
  /** 1 if the shown page comes from the right, -1 if it comes from the left. */
  direction: number;
}

function ProbePages({ deviceId, probeAddress, sessionId }: CookRoute & { probeAddress: string }) {
  const styles = useStyles();
  const { safeAreaInsets } = useTheme();
  const { deviceWidth } = useDimensions();
  const { hasOtherActiveSessions } = useOtherActiveSessions({ currentProbeAddress: probeAddress, deviceId });
  useAwakeWhileCooking(probeAddress);

  // With direction 0 both ends of the slide are 0, so the first page appears in place.
  const [pages, setPages] = useState<Pages>({ shown: probeAddress, direction: 0 });
  const { shown, leaving, direction } = pages;
  // Setting state during render makes React repeat the render at once, and then the addresses
  // match, so this can't loop. Going from probe 1 to probe 3 gives direction 1: on a screen 400
  // wide, the new page moves from 400 to 0 and the old one from 0 to -400. If the probe changes
  // again during a slide, the page that was arriving becomes the leaving one.
  if (probeAddress !== shown) {
    const isForward = getNumber(probeAddress) > getNumber(shown);
    setPages({ shown: probeAddress, leaving: shown, direction: isForward ? 1 : -1 });
  }
  return (
    <View style={styles.screen}>
      <View style={styles.pages}>
        {[leaving, shown].map((address) => {
          if (!address) return null;
          // The key is the address, so a page keeps its state when it turns from the shown page
          // into the leaving one. The two addresses always differ, which keeps the keys unique.
          // When the shown page arrives, clearing `leaving` unmounts the old page.
          const isShown = address === shown;
          return (
            <SlidingPage
              key={address}
              from={direction * deviceWidth}
              to={isShown ? 0 : -direction * deviceWidth}
              onArrived={() => isShown && leaving && setPages({ shown, direction: 0 })}
            >
              <ThermometerProbeContent
                deviceId={deviceId}
                probeAddress={address}
                deepLinkSessionId={isShown ? sessionId : undefined}
                hasOtherActiveSessions={hasOtherActiveSessions}
                topInset={safeAreaInsets.top}
                isActiveContent={isShown}
              />
            </SlidingPage>
          );
        })}
      </View>
      <MultipleActiveCookRow currentProbeAddress={probeAddress} deviceId={deviceId} />
    </View>
  );
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  screen: { flex: 1, backgroundColor: colors.surfacePrimaryCard },
  pages: { flex: 1, overflow: 'hidden' },
  waiting: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  past: { alignItems: 'center', gap: spacing.m, padding: spacing.sm },
}));
