/*
 * Shows the progress of a cook with a thermometer probe, in one card for plain cooks and another
 * for guided recipes. Both take their status, colours, time and temperatures from the same hook,
 * which joins the cook with the probe's live reading and connection. They differ in the rest: the
 * plain card is titled with the probe's name, while the recipe's card adds the step and its timer
 * and can do without a probe.
 */
import { memo, type ReactNode } from 'react';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { formatProbeTemperature } from '@/i18n/formatTemperature';
import { toTitle } from '@/i18n/toTitle';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { useProbeAssets } from '@/state/device/probeHooks';
import { probeInternalTempSelector, probeNameSelector } from '@/state/device/probeSelectors';
import { isLinkedToGuidedCookingSelector } from '@/state/guidedCooking/selectors';
import { cookConnectionSelector } from '@/state/process/cookConnection';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { Icon } from '@/ui/design/controls/Icon';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { DeprecatedTag } from '@/ui/shared/tag/DeprecatedTag';
import { CommonProgressCard, type ProgressCardProps } from './CommonProgressCard';
import { useGuidedStepTexts } from './guidedStep';
import { CookStatusRow, GuidedStepChips, IconBox } from './progressParts';
import { getThermometerCookTexts } from './thermometerTexts';

/**
 * Texts and colours that both cards share. The timestamp is passed on as it is, so it may be
 * undefined while no clock runs.
 */
export function useThermometerProgress({
  process,
  timestamp,
}: Pick<ProgressCardProps, 'process' | 'timestamp'>) {
  const { t } = useTranslation('common', { keyPrefix: 'thermometerProgress' });
  const { deviceId, probe_address: probeAddress, target_temp: secondTemp } = process;
  // Looked up by appliance and probe together, because the state of the link depends on both.
  const link = useAppSelector((state) => cookConnectionSelector(state, { deviceId, probeAddress }));
  const firstTemp = useAppSelector((state) => probeInternalTempSelector(state, { probeAddress }));
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const { isMeasuring, ...texts } = getThermometerCookTexts({ process, link, now: timestamp }, t);
  // The reading is left out unless the cook is measuring, so a stale value isn't shown as current.
  // With a reading of 121 and a target of 135 the text is 121/135°F, and without the reading
  // --/135°F.
  const temperatures = { firstTemp: isMeasuring ? firstTemp : undefined, secondTemp, tempUnit };
  // A cook without a target, or with a target of 0, gets no temperature text at all, even if the
  // probe has a reading.
  return { ...texts, subStatus: secondTemp ? formatProbeTemperature(temperatures) : undefined };
}

export const ThermometerProgress = memo(function ThermometerProgress(props: ProgressCardProps) {
  const isGuided = props.process.type === COOKING_CATEGORY.GUIDED_COOKING;
  // Two components and not one with conditions, because the recipe's card calls further hooks for
  // its steps.
  return isGuided ? <ThermometerGCProgress {...props} /> : <OwnThermometerProgress {...props} />;
});

/**
 * A component of its own, so that the hook for the probe's icon runs just for cooks that have a
 * probe address.
 */
function ProbeBox({ probeAddress, color }: { probeAddress: string; color: ColorName }) {
  const { probeIcon } = useProbeAssets(probeAddress);
  return (
    <IconBox borderColor={color}>
      <Icon {...probeIcon} />
    </IconBox>
  );
}

const SmallText = ({ color = 'textPrimary', children }: { color?: ColorName; children: ReactNode }) => (
  <Typography variant="footnote" color={color} textAlign="right">
    {children}
  </Typography>
);

/** Text with the remaining time of the food. */
const Estimate = ({ children }: { children: string | undefined }) =>
  children ? (
    <Typography
      variant="caption1"
      color="textPrimary"
      textAlign="right"
      style={{ textTransform: 'uppercase' }}
    >
      {children}
    </Typography>
  ) : null;

/**
 * Card of a cook without a recipe. A running timer takes the place of the estimate, so the two
 * aren't shown together, while the temperatures go below either one.
 */
function OwnThermometerProgress({ process, timestamp, handleSelectCard }: ProgressCardProps) {
  const { probe_address: probeAddress } = process;
  const cook = useThermometerProgress({ process, timestamp });
  // Selected separately from the cook, so the title follows the probe's name in the store.
  const probeName = useAppSelector((state) => probeNameSelector(state, { probeAddress }));
  return (
    <CommonProgressCard
      process={process}
      handleSelectCard={handleSelectCard}
      bottomComponent={
        <CookStatusRow
          icon={probeAddress && <ProbeBox probeAddress={probeAddress} color={cook.borderColor} />}
          title={probeName}
          subtitle={cook.status && toTitle(cook.status)}
          subtitleColor={cook.statusColor}
        >
          {cook.timer ? (
            <DeprecatedTag variant="outlined" color={cook.timerColor} capitalize={false}>
              {cook.timer}
            </DeprecatedTag>
          ) : (
            <Estimate>{cook.timerText}</Estimate>
          )}
          {cook.subStatus && <SmallText color={cook.subStatusColor}>{cook.subStatus}</SmallText>}
        </CookStatusRow>
      }
    />
  );
}

/** Card of a guided recipe that cooks with a probe. */
export const ThermometerGCProgress = memo(function ThermometerGCProgress(props: ProgressCardProps) {
  const { process, timestamp, handleSelectCard } = props;
  const { probe_address: probeAddress, guidedId, inSession, gcStatus } = process;
  const { t } = useTranslation('common', { keyPrefix: 'guidedCookingProgress' });
  const cook = useThermometerProgress({ process, timestamp });
  // These texts belong to the current step of the recipe, whereas the timer text from the hook
  // above belongs to the food.
  const { stepNumber, stepTimer } = useGuidedStepTexts({ process, timestamp });
  const isLinked = useAppSelector((state) => isLinkedToGuidedCookingSelector(state, { guidedId }));
  // A recipe that is linked but not in session gets the accent colour. Once inSession is set, the
  // colour of the cook's own status takes over.
  const color = isLinked && !inSession ? 'borderAccent' : cook.borderColor;
  // Outside a session the subtitle is the recipe's status, or the preview text if that is empty.
  // The right side, temperatures included, stays empty until there is a step number or a step
  // timer.
  return (
    <CommonProgressCard
      process={process}
      handleSelectCard={handleSelectCard}
      bottomComponent={
        <CookStatusRow
          icon={
            probeAddress ? (
              <ProbeBox probeAddress={probeAddress} color={color} />
            ) : (
              <IconBox borderColor={color}>
                <DeprecatedIcon name="guidedCooking" size={24} color={color} />
              </IconBox>
            )
          }
          title={t('title')}
          subtitle={inSession ? cook.status : gcStatus || t('preview')}
          subtitleColor={cook.statusColor}
        >
          {(stepNumber || stepTimer) && (
            <>
              <GuidedStepChips stepNumber={stepNumber} stepTimer={stepTimer} timerColor={cook.timerColor}>
                <Estimate>{cook.timerText}</Estimate>
              </GuidedStepChips>
              {cook.subStatus && <SmallText color={cook.subStatusColor}>{cook.subStatus}</SmallText>}
            </>
          )}
        </CookStatusRow>
      }
    />
  );
});
