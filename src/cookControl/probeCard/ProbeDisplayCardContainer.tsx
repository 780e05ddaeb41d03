/*
 * Turns the live state of one probe and its cook into the props of a `ProbeDisplayCard`. The
 * container gathers state, texts and handlers from hooks and passes them on as flat props, so that
 * the memoized `CardFace` can compare them one by one. `cardContents`, looked up by display state,
 * decides what each corner shows. Both `useCardTexts` and `CardFace` read it, the first for the
 * words and the second for the components, so a new kind of entry must be handled in both.
 */
import { type ComponentProps, memo } from 'react';
import { View } from 'react-native';
import { ProbeDisplayEnum as State } from '@/base/catalogue/probeDisplay';
import { isSpecialEditionProbe } from '@/base/catalogue/probes';
import { formatTemperature } from '@/i18n/formatTemperature';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { PermissionEnum } from '@/state/app/bluetoothRequirements';
import { useBluetoothRequirements } from '@/state/app/useBluetoothRequirements';
import { useProbeAssets } from '@/state/device/probeHooks';
import { probeAmbientTempSelector } from '@/state/device/probeSelectors';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { TooltipIdEnum } from '@/state/tooltip/actions';
import { Animation } from '@/ui/design/controls/animation/Animation';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { LoadingButton } from '@/ui/shared/progress/LoadingButton';
import { Tooltip } from '@/ui/shared/tooltip/Tooltip';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { BluetoothHint } from './BluetoothHint';
import {
  AmbientLine,
  CookTime,
  FoodTemperature,
  Headline,
  IdleProbeTemperature,
  SmallFoodTemperature,
} from './CardTexts';
import { type AmbientAlert, cardContents, getAmbientAlert, getTimeText } from './cardContent';
import { ProbeCardAppearance, ProbeDisplayCard, type ProbeDisplayCardProps } from './ProbeDisplayCard';
import { useCardPress } from './useCardPress';
import { type ProbeCookState, type ProbeOfHub, useProbeCook } from './useProbeCook';

export interface ProbeDisplayCardContainerProps extends ProbeOfHub {
  variant: NonNullable<ProbeDisplayCardProps['variant']>;
}

/**
 * Takes the place of the temperature in states without a reading, and also when a state expects
 * one but `internalTemp` is undefined.
 */
const NO_READING = '---°';

export const ProbeDisplayCardContainer = memo(function ProbeDisplayCardContainer({
  variant,
  ...ofHub
}: ProbeDisplayCardContainerProps) {
  const { probe, session } = ofHub;
  const { probeImage, batteryIcon } = useProbeAssets(probe.address);
  const state = useProbeCook(ofHub);
  const { displayState, appearance, cook, progress } = state;
  const { permissionRequired, permission } = useBluetoothRequirements();
  const texts = useCardTexts(state);
  // Both conditions are needed. If the state asks for a hint but nothing is missing on the phone,
  // the card keeps the status text from `useCardTexts`, which asks the user to move the probe
  // closer.
  const hasHint = cardContents[displayState].status === 'hint' && permissionRequired;
  // `useStyles`, `useCardPress` and `useConfirm` are hooks called inside this JSX. They must run
  // on every render, so don't move them behind a condition or an early return.
  return (
    <View style={useStyles().card}>
      <CardFace
        {...texts}
        {...progress}
        variant={variant}
        probeImage={probeImage}
        probeName={probe.name}
        address={probe.address}
        batteryIcon={batteryIcon.name}
        displayState={displayState}
        appearance={appearance}
        ambientAlert={getAmbientAlert(session)}
        isTimer={cook.timerInSeconds !== undefined}
        canControlCook={cook.canControlCook}
        loadingPercentage={cook.loadingPercentage}
        isConfirming={cook.isConfirming}
        missingPermission={hasHint ? permission : undefined}
        onPress={useCardPress(ofHub, state)}
        onConfirm={useConfirm(state, texts.headline)}
      />
      {displayState === State.ActionFinished && !state.hasShownConfetti && (
        <Confetti sessionId={state.sessionId} isSpecial={isSpecialEditionProbe(probe.model_variant)} />
      )}
    </View>
  );
});

/**
 * The texts and the progress are spread into the props, so their field names must not clash with
 * each other or with the names below. `CardFace` collects whatever it doesn't destructure in
 * `texts`.
 */
type CardFaceProps = ReturnType<typeof useCardTexts> &
  ProbeCookState['progress'] &
  Pick<ProbeCookState['cook'], 'canControlCook' | 'loadingPercentage' | 'isConfirming'> &
  Pick<ProbeCookState, 'displayState' | 'appearance'> &
  Pick<ProbeDisplayCardProps, 'variant' | 'probeImage' | 'batteryIcon' | 'onPress'> & {
    probeName: string | undefined;
    address: string | undefined;
    ambientAlert: AmbientAlert;
    isTimer: boolean;
    /**
     * What is missing before the app can show the temperature: Bluetooth itself, or a permission. Undefined if nothing
     * is missing.
     */
    missingPermission: PermissionEnum | undefined;
    onConfirm: () => void;
  };

/** Renders the card. Its props only change if something visible changes, so `memo` can skip the other renders. */
const CardFace = memo(function CardFace({
  variant,
  probeImage,
  probeName,
  address,
  batteryIcon,
  displayState,
  appearance,
  ambientAlert,
  isTimer,
  canControlCook,
  loadingPercentage,
  isConfirming,
  missingPermission,
  onPress,
  onConfirm,
  segments,
  currentIndex,
  currentProgress,
  isProbeActive,
  ...texts
}: CardFaceProps) {
  const isCompact = variant === 'compact';
  const isNarrow = useHasLargeTexts() || isCompact;
  const content = cardContents[displayState];
  const { headline } = content;
  const hasHint = missingPermission !== undefined;
  // A compact card has no room for an action, so it never offers the button. Without
  // `canControlCook`, a "done" state shows neither button nor time.
  const canConfirm = !isCompact && content.action === 'done' && canControlCook;
  // Includes only what the card shows. The time is left out on a compact card, and the status is
  // left out when `BluetoothHint` replaces it. `filter(Boolean)` then drops false, undefined and
  // empty parts: a cook named "Brisket" at 120° of 145° without a time gives "120°/145°, Brisket,
  // Probe 1".
  const sentence = [texts.headline, !isCompact && texts.time, !hasHint && texts.status, probeName];
  const accessibleName = sentence.filter(Boolean).join(', ');

  // The object check comes first because the other kinds of headline are strings. A state without
  // a headline falls through to the last return and renders nothing.
  function getHeadline() {
    if (typeof headline === 'object')
      return <Headline headline={headline} text={texts.headline} isNarrow={isNarrow} />;
    if (headline === 'progress')
      return <FoodTemperature internal={texts.internal} target={texts.target} isNarrow={isNarrow} />;
    if (headline === 'noReading') return <IdleProbeTemperature text={texts.headline} isMissing={true} />;
    return (
      headline && (
        // Show the hint below the temperature, where it doesn't cover the cooks above.
        <Tooltip id={TooltipIdEnum.InternalTemperatureFunction} placement="outside-bottom">
          <IdleProbeTemperature text={texts.headline} isMissing={false} />
        </Tooltip>
      )
    );
  }

  function getAction() {
    if (canConfirm) {
      // The label starts with the visible word and adds the card's sentence, so that a screen
      // reader can tell the buttons of several cards apart.
      return (
        <LoadingButton
          variant="primary"
          size="mini"
          isLoading={isConfirming}
          aria-label={`${texts.done}, ${accessibleName}`}
          loadingPercentage={loadingPercentage}
          onPress={onConfirm}
        >
          {texts.done}
        </LoadingButton>
      );
    }
    if (!texts.time || content.action === 'done') return undefined;
    return <CookTime text={texts.time} isPill={content.action === 'timePill'} isTimer={isTimer} />;
  }

  function getFooter() {
    if (content.footer === 'progress')
      return <SmallFoodTemperature internal={texts.internal} target={texts.target} />;
    // Any footer other than "progress" shows the air temperature. The explicit colour for
    // overheating takes precedence over the one `AmbientLine` would derive from the alert.
    return (
      content.footer && (
        <AmbientTemperature
          address={address}
          alert={ambientAlert}
          color={displayState === State.ErrorOverheat ? 'textPrimary' : undefined}
        />
      )
    );
  }

  // Fallback for states without their own `statusColor`: the secondary colour on the default
  // background, the primary one on the coloured backgrounds, such as that of a completed cook.
  const cookColor = appearance === ProbeCardAppearance.Default ? 'textSecondary' : 'textPrimary';
  return (
    <ProbeDisplayCard
      variant={variant}
      probeImage={probeImage}
      batteryIcon={batteryIcon}
      displayState={displayState}
      appearance={appearance}
      displayComponent={getHeadline()}
      actionComponent={getAction()}
      progressBarProps={{ segments, currentIndex, currentProgress, isProbeActive }}
      statusText={hasHint ? <BluetoothHint permission={missingPermission} /> : texts.status}
      statusColor={content.statusColor ?? cookColor}
      footerComponent={getFooter()}
      onPress={onPress}
      accessibleName={accessibleName}
      hasControls={hasHint || canConfirm}
    />
  );
});

interface AmbientTemperatureProps extends Omit<ComponentProps<typeof AmbientLine>, 'temperature'> {
  address: string | undefined;
}

/** A separate component, because almost every reading changes the air temperature, but nothing else on the card. */
const AmbientTemperature = memo(function AmbientTemperature({ address, ...line }: AmbientTemperatureProps) {
  const format = useFormat();
  const temp = useAppSelector((state) => probeAmbientTempSelector(state, { probeAddress: address }));
  return <AmbientLine {...line} temperature={format(temp)} />;
});

function useFormat() {
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  // Passes undefined through, so that each caller chooses its own substitute; a temperature of 0
  // is still formatted. The function is new on each render, so give memoized components its
  // result, not the function itself.
  return (temp: number | undefined) =>
    temp === undefined ? undefined : `${formatTemperature({ temp, tempUnit, shouldShowUnit: false })}°`;
}

function useCardTexts(state: ProbeCookState) {
  const { t } = useTranslation('components', { keyPrefix: 'probeDisplayCard' });
  const { screenType } = useTheme().deviceInfo;
  const format = useFormat();
  const { cook, displayState } = state;
  const { headline, status, action } = cardContents[displayState];

  const internal = format(cook.internalTemp) ?? NO_READING;
  const target = format(state.target);

  function getHeadline(): string {
    if (typeof headline === 'object') {
      return t(headline.text, { notificationCategory: cook.actionNotificationCategory });
    }
    // Without a target this is empty, in step with `FoodTemperature`, which then renders nothing.
    // Otherwise the screen reader would announce a temperature that isn't on the card.
    if (headline === 'progress') return target ? `${internal}/${target}` : '';
    if (headline === 'reading') return internal;
    return headline ? NO_READING : '';
  }

  function getStatus(): string | undefined {
    // `||` instead of `??`, so that an empty name also falls back to the text for a manual cook.
    if (status === 'cookName') return state.name || t('manual');
    if (status === 'hint') return t('moveProbeCloser', { screenType });
    return status && t(status);
  }

  // A "done" state gets no time, because its button takes that place. In the merged argument,
  // fields of `state` win over fields of `cook` with the same name.
  const time = action && action !== 'done' ? getTimeText({ ...cook, ...state }) : undefined;
  return {
    headline: getHeadline(),
    status: getStatus(),
    time: time && t(time.key, { notificationCategory: cook.stateNotificationCategory, ...time.values }),
    done: t('done'),
    internal,
    target,
  };
}

/** Returns a function that confirms to the hub that the user has done what the card asks for. */
function useConfirm({ cook, displayState, sessionId = '' }: ProbeCookState, task: string) {
  // Only `ActionStart` starts something; every other state continues the cook. The click is logged
  // without waiting for the outcome, and `task` is the translated headline, so the logged content
  // depends on the user's language. A plain inline function here would change on each render and
  // defeat the `memo` of `CardFace`.
  return useStableCallback(() => {
    if (displayState === State.ActionStart) cook.handleStart();
    else cook.handleTapToContinue();
    logClick(SCREENS.COOK_CONTROL_MAIN, {
      component_name: ComponentNames.probe_card_action_button,
      feature_code: 'cook_control',
      component_content_id: sessionId,
      component_content: task,
    });
  });
}

/** Confetti for a finished cook. Shown only once per cook. */
function Confetti({ sessionId, isSpecial }: { sessionId: string | undefined; isSpecial: boolean }) {
  const { updateSessionDetail } = useSliceActions('Process');
  const styles = useStyles();
  // Runs when the animation finishes. The flag is stored with the session, not in this component,
  // so the container stops rendering the confetti and a card mounted later doesn't repeat it.
  const end = () => {
    if (sessionId) updateSessionDetail({ sessionId, session: { hasShownConfetti: true } });
  };
  return (
    <View style={styles.overlay}>
      <Animation
        name={isSpecial ? 'cookComplete250Confetti' : 'cookComplete'}
        loop={false}
        resizeMode="cover"
        style={styles.confetti}
        onAnimationFinish={end}
      />
    </View>
  );
}

const overlay = { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 } as const;

/**
 * `overflow: 'hidden'` clips the confetti to the card's rounded corners, so the radius must equal
 * that of `ProbeDisplayCard`. With `pointerEvents: 'none'`, taps reach the card while the confetti
 * covers it.
 */
const useStyles = makeStyles(({ spacing }) => ({
  card: { flexGrow: 1, overflow: 'hidden', borderRadius: spacing.radiiCornerRadius },
  overlay: { ...overlay, pointerEvents: 'none' },
  confetti: overlay,
}));
