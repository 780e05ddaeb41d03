/*
 * Shows a cook's state in one of three layouts. With the graph open, Content returns early with a
 * short status; with the sensors open, it shows the probe's picture and a short status; otherwise
 * CookTexts writes everything out. ProbeStatusCard stays mounted around these layouts, so it holds
 * what must outlive a switch between them. Texts, buttons and progress come prepared in the page's
 * presentation, while errors and Wi-Fi trouble are looked up in Content by device, session and
 * probe.
 */
import { View } from 'react-native';
import { ERROR_OPACITY, type GraphKey, type SensorReadings } from '@/cooking/thermometer/state/sensorKeys';
import { headings } from '@/platform/headings';
import { Icon } from '@/ui/design/controls/Icon';
import { SpokenText } from '@/ui/design/controls/SpokenText';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Fade } from '@/ui/shared/Fade';
import { LoadingButton } from '@/ui/shared/progress/LoadingButton';
import { ProgressBar } from '@/ui/shared/progress/ProgressBar';
import { SpokenChange } from '@/ui/shared/SpokenChange';
import { useFinished } from '@/ui/shared/useFinished';
import { CookingStatus } from './CookingStatus';
import { CookSubtitle, ShortCookStatus } from './CookSubtitle';
import { CookTitle } from './CookTitle';
import { MultiSensorProbeDisplay } from './MultiSensorProbeDisplay';
import { StatusText } from './StatusText';
import { useProbeErrorState } from './useProbeErrorState';
import type { ThermometerCookPresentation } from './useThermometerActiveCook';
import { useWifiDisconnectionWarning } from './useWifiDisconnectionWarning';

interface Props {
  page: ThermometerCookPresentation;
  /**
   * Has no effect while hasGraphOpen is true, because the graph's layout is returned first.
   */
  hasMultiSensorOpen: boolean;
  /** Also true for a finished cook, whose page always shows the graph. */
  hasGraphOpen: boolean;
  /** In °F. */
  sensorData: SensorReadings;
  /** Colour into which the probe's picture fades. */
  gradientBaseColor?: string;
  hasOtherActiveSessions?: boolean;
  deviceId?: string;
  sessionId?: string;
  probeAddress?: string;
  /** The tip sensor that measures the internal temperature. */
  internalSensorKey?: GraphKey;
}

/** Main part of a cook's page: the temperature, the next step, and when it is due. */
export function ProbeStatusCard(props: Props) {
  // The focus was on the pressed button, which disappears.
  useFinished(Boolean(props.page.buttons?.length), headings.resetFocus);
  return (
    <View>
      {/*
       * Outside of the content, which is replaced when the cook ends or a graph opens. Screen readers only announce
       * changes inside a view that stays.
       */}
      <SpokenChange text={getTask(props.page)} />
      <Content {...props} />
    </View>
  );
}

/** Returns what the user must do next, or undefined while only the temperature is shown. */
const getTask = ({ title }: ThermometerCookPresentation) => (title.isTemperature ? undefined : title.value);

function Content(props: Props) {
  const { page, hasMultiSensorOpen, hasGraphOpen, hasOtherActiveSessions = false } = props;
  const { deviceId = '', sessionId = '', probeAddress = '' } = props;
  const ids = { deviceId, sessionId, probeAddress };
  const { isFinished, isResting, isDisconnected } = page.cook;
  const { hasWifiDisconnectionWarning } = useWifiDisconnectionWarning(ids);
  const { hasError } = useProbeErrorState(ids);
  // Needed even when the graph is open and no style is used: hooks must run in the same order on
  // each render, so they all come before the early return below.
  const styles = useStyles({ hasOtherActiveSessions });

  // An error or a lost connection is enough. This hides the short status and the large icon and
  // dims the picture. The headline depends on hasError alone, so a cook that is merely
  // disconnected keeps it.
  const isDimmed = hasError || isDisconnected;
  // The title isn't drawn in this layout, so the task goes into SpokenText. The layout with the
  // sensors does the same, whereas the one with words has CookTitle.
  if (hasGraphOpen) {
    return (
      <View>
        <SpokenText>{getTask(page)}</SpokenText>
        {!isDimmed && <ShortCookStatus subtitle={page.subtitle} isResting={isResting} />}
      </View>
    );
  }
  const { progress } = page;
  // A different key makes React replace the Fade with all its content when the sensors open or
  // close, so state held inside is lost on that switch. With the sensors open, an error, a lost
  // connection or the Wi-Fi warning removes the whole status block, buttons included. In the
  // layout with words the block stays. The progress bar is left out once the cook has finished or
  // ended unexpectedly.
  return (
    <Fade key={hasMultiSensorOpen ? 'sensors' : 'words'} style={styles.card}>
      <CookingStatus />
      {hasMultiSensorOpen && <SpokenText>{getTask(page)}</SpokenText>}
      {hasMultiSensorOpen && (
        <View style={[styles.picture, isDimmed && styles.dimmed]}>
          <MultiSensorProbeDisplay
            probeAddress={probeAddress}
            gradientBaseColor={props.gradientBaseColor}
            sensorData={props.sensorData}
            isConnected={!isDisconnected}
            internalSensorKey={props.internalSensorKey}
          />
        </View>
      )}
      {hasMultiSensorOpen && (isDimmed || hasWifiDisconnectionWarning) ? null : (
        <View style={styles.status}>
          <View style={styles.words}>
            {hasMultiSensorOpen ? (
              <ShortCookStatus subtitle={page.subtitle} isResting={isResting} />
            ) : (
              <CookTexts page={page} hasError={hasError} isDimmed={isDimmed} />
            )}
          </View>
          {!isFinished && <CookButtons buttons={page.buttons} />}
        </View>
      )}
      {isFinished || page.isCookEndedUnexpectedly ? null : (
        <View style={styles.progress}>
          <ProgressBar
            segments={progress.segments}
            currentIndex={progress.currentIndex}
            currentProgress={progress.currentProgress}
            isProbeActive={progress.isProbeActive}
            segmentColor="surfacePrimaryBackground"
            isTransparent={true}
          />
        </View>
      )}
    </Fade>
  );
}

interface CookTextsProps {
  page: ThermometerCookPresentation;
  /**
   * Implies isDimmed, which Content derives from it. The reverse doesn't hold: a disconnected
   * probe without an error is dimmed only.
   */
  hasError: boolean;
  isDimmed: boolean;
}

/**
 * Headline and warning are objects that exist even when there is nothing to say, so their value is
 * tested and not the object itself.
 */
function CookTexts({ page, hasError, isDimmed }: CookTextsProps) {
  const { icon, headline, title, subtitle, warning } = page;
  return (
    <>
      {icon && !isDimmed && <Icon name={icon.name} color={icon.color} size={40} />}
      {headline.value && !hasError ? (
        <StatusText textProps={headline} typographyProps={{ variant: 'title3', mode: 'medium' }} />
      ) : null}
      <CookTitle title={title} />
      <CookSubtitle subtitle={subtitle} />
      {warning.value ? (
        <StatusText textProps={warning} typographyProps={{ variant: 'body', mode: 'medium' }} />
      ) : null}
    </>
  );
}

/**
 * The label serves as the key, so two buttons of the same cook must not have the same text.
 */
function CookButtons({ buttons = [] }: Pick<ThermometerCookPresentation, 'buttons'>) {
  // A single mini button makes the whole row small, which keeps buttons side by side equally wide.
  // On a tablet each is then 212 wide instead of 412. The size isn't passed on: `size="default"`
  // comes after the spread and overrides it.
  const isSmall = buttons.some(({ size }) => size === 'mini');
  const styles = useButtonStyles({ isSmall });
  // An empty row would still take up the gap below the words.
  if (buttons.length === 0) return null;
  return (
    <View style={styles.row}>
      {buttons.map((button) => (
        <LoadingButton key={button.children} {...button} size="default" style={styles.button} />
      ))}
    </View>
  );
}

/**
 * Phones get no fixed width, only the limit that keeps a long label inside the card. Buttons that
 * don't fit next to each other wrap onto the next line.
 */
const useButtonStyles = makeStyles(({ spacing, deviceInfo }, { isSmall }: { isSmall: boolean }) => ({
  row: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: spacing.sm },
  button: { maxWidth: '100%', ...(deviceInfo.isTablet && { width: isSmall ? 212 : 412 }) },
}));

const useStyles = makeStyles(
  ({ spacing, dimensions, deviceInfo }, { hasOtherActiveSessions }: { hasOtherActiveSessions: boolean }) => {
    // Minimum heights before scaling. On a phone, a cook without other active sessions gets
    // scaledWidth(456) and one with them scaledWidth(352). Where the content is lower than that,
    // space-between pushes the progress bar to the bottom edge.
    const [withOthers, alone] = deviceInfo.isTablet ? [330, 370] : [352, 456];
    return {
      card: {
        // Only a minimum, because large texts need more height.
        minHeight: dimensions.scaledWidth(hasOtherActiveSessions ? withOthers : alone),
        justifyContent: 'space-between',
        gap: spacing.sm,
      },
      picture: { width: '100%' },
      dimmed: { opacity: ERROR_OPACITY },
      status: { gap: spacing.m, paddingHorizontal: spacing.sm },
      words: { alignItems: 'center' },
      progress: { paddingHorizontal: spacing.sm },
    };
  },
);
