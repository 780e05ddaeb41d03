/*
 * Shows the progress card of a cook on a pressure cooker, either the cooker's own cook or a guided
 * recipe. Both variants read the cooker's state from the store, turn it into texts and hand those
 * to `CookerCard`, which places a status row inside the common frame. An own cook adds the
 * cooker's timer. A guided one adds step chips instead, and shows the recipe's texts while the
 * cooker is idle.
 */
import { memo, type ReactNode } from 'react';
import { shallowEqual } from 'react-redux';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import {
  deviceStateSelector,
  operatingErrorSelector,
  operatingWarningSelector,
} from '@/state/device/selectors';
import type { CookerState } from '@/state/device/types';
import { isCookConnectedSelector } from '@/state/process/cookConnection';
import { isCookingSomethingElse } from '@/state/process/cookOwner';
import type { CookProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { Avatar } from '@/ui/design/legacy/avatar/Avatar';
import { DeprecatedTag } from '@/ui/shared/tag/DeprecatedTag';
import { CommonProgressCard, type ProgressCardProps } from './CommonProgressCard';
import { type CookerProgressTexts, getCookerTexts, getCookerTimerText } from './cookerTexts';
import { useGuidedStepTexts } from './guidedStep';
import { variantProgressIconColorMap } from './progressColors';
import { CookStatusRow, GuidedStepChips } from './progressParts';

/**
 * One shared object, because `shallowEqual` compares `cook` by reference. A new `{}` on each read
 * would count as a change and render the card again after every store update.
 */
const NO_STATE: CookerState = {};

/**
 * Returns the state of the cooker that a cook uses. Empty if the cook belongs to a recipe, but the cooker is running
 * something else.
 */
function readCook(state: RootState, { deviceId, guidedId }: CookProcess): CookerState {
  // A cook without a `guidedId` skips this check and gets the device's state as it is.
  if (guidedId && isCookingSomethingElse(state, { deviceId, guidedId })) return NO_STATE;
  return deviceStateSelector(state, { deviceId }) ?? NO_STATE;
}

/**
 * The selector builds a new object on each run, so it needs `shallowEqual` to compare the fields
 * one by one. Error and warning are looked up by device alone and can be set even when `cook` is
 * empty.
 */
function useCooker(process: CookProcess) {
  const { deviceId } = process;
  return useAppSelector(
    (state) => ({
      cook: readCook(state, process),
      isConnected: isCookConnectedSelector(state, { deviceId }),
      operating_error: operatingErrorSelector(state, { deviceId }),
      operating_warning: operatingWarningSelector(state, { deviceId }),
    }),
    shallowEqual,
  );
}

/**
 * Returns the status texts and, for a cook that is not guided, the timer text. Without a
 * `timestamp` the timer is computed for the moment of rendering and does not advance until the
 * next render.
 */
export function useCookerProgress({ process, timestamp }: Pick<ProgressCardProps, 'process' | 'timestamp'>) {
  const { t } = useTranslation('common', { keyPrefix: 'cookerProgress' });
  const cooker = useCooker(process);
  const isGuided = process.type === COOKING_CATEGORY.GUIDED_COOKING;
  return {
    ...getCookerTexts(cooker, t),
    timer: isGuided ? undefined : getCookerTimerText(cooker, timestamp ?? Date.now(), t),
  };
}

interface CookerCardProps extends Omit<ProgressCardProps, 'timestamp'> {
  texts: CookerProgressTexts;
  children: ReactNode;
}

/**
 * What remains in `card` is the process and its press handler, passed on unchanged. `children` end
 * up in the status row beside the texts.
 */
const CookerCard = ({ texts, children, ...card }: CookerCardProps) => (
  <CommonProgressCard
    {...card}
    bottomComponent={
      <CookStatusRow
        icon={
          <Avatar
            icon={texts.icon}
            size="small"
            rounded={false}
            {...variantProgressIconColorMap[texts.iconVariant]}
          />
        }
        title={texts.status}
        titleColor={texts.statusColor}
        subtitle={texts.subStatus}
      >
        {children}
      </CookStatusRow>
    }
  />
);

/**
 * The choice is made between two components, not inside one, because they call different hooks. If
 * the type changes, React mounts the other component and the order of hooks stays valid.
 */
export const CookerProgress = memo(function CookerProgress(props: ProgressCardProps) {
  const isGuided = props.process.type === COOKING_CATEGORY.GUIDED_COOKING;
  return isGuided ? <CookerGCProgress {...props} /> : <OwnCookerProgress {...props} />;
});

function OwnCookerProgress({ process, timestamp, handleSelectCard }: ProgressCardProps) {
  // Takes the timer out, so that `texts` holds just what the status row needs.
  const { timer, ...texts } = useCookerProgress({ process, timestamp });
  return (
    <CookerCard process={process} handleSelectCard={handleSelectCard} texts={texts}>
      {timer && (
        <DeprecatedTag variant="outlined" color="textDestructionPrimary">
          {timer}
        </DeprecatedTag>
      )}
    </CookerCard>
  );
}

const { DONE, STANDBY, PENDING_COOKING, SLEEP } = OPERATING_STATE;
/**
 * Includes undefined because `NO_STATE` has no `operating_state`. A recipe whose cooker is busy
 * with something else therefore counts as idle here and shows its own texts.
 */
const idleStates: readonly (number | undefined)[] = [undefined, DONE, STANDBY, PENDING_COOKING, SLEEP];

/** Card of a guided recipe that uses a pressure cooker. */
export const CookerGCProgress = memo(function CookerGCProgress(props: ProgressCardProps) {
  const { process, timestamp, handleSelectCard } = props;
  const { t } = useTranslation('common', { keyPrefix: 'guidedCookingProgress' });
  // The raw state is needed besides the texts, since `operating_state` and `gc_link` are not part
  // of what `useCookerProgress` returns.
  const { cook } = useCooker(process);
  const cooker = useCookerProgress({ process, timestamp });
  const { stepNumber, stepTimer } = useGuidedStepTexts({ process, timestamp });
  // While idle, the row shows the recipe's status, or the preview text if `gcStatus` is missing or
  // empty. Once the cooker reports a state outside `idleStates`, its own texts take over.
  const texts: CookerProgressTexts = idleStates.includes(cook.operating_state)
    ? {
        status: t('title'),
        subStatus: process.gcStatus || t('preview'),
        icon: 'guidedCooking',
        iconVariant: cook.gc_link ? 'gcSecondary' : 'gcPrimary',
        statusColor: 'textPrimary',
      }
    : cooker;
  return (
    <CookerCard process={process} handleSelectCard={handleSelectCard} texts={texts}>
      {(stepNumber || stepTimer) && (
        <GuidedStepChips stepNumber={stepNumber} stepTimer={stepTimer} timerColor="textDestructionPrimary" />
      )}
    </CookerCard>
  );
});
