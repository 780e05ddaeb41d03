import type { RackAccessory, RackPosition } from '@/base/catalogue/ovenCodes';
import type { GuideIcon } from '@/base/catalogue/temperatureGuide';
import type { TempUnit } from '@/base/temperatureUnit';
import type { CalculatorAppTree } from '@/state/calculator/types';
import type { DeviceRecord, ProbeRecord } from '@/state/device/types';
import type { UpcomingCook } from '@/state/device/upcomingCook';
import type { AlertProps } from '@/ui/design/controls/Alert';
import type { ButtonVariant } from '@/ui/design/controls/buttonStyles';
import type { AnnouncementModalProps } from '@/ui/shared/announcement/AnnouncementModal';
import type { AppUpdateModalProps } from '@/ui/shared/dialogs/AppUpdateModal';
import type { DeprecatedInfoModalProps } from '@/ui/shared/dialogs/DeprecatedInfoModal';
import type { InfoDrawerProps } from '@/ui/shared/dialogs/InfoDrawer';
import type { LearnMoreDrawerProps } from '@/ui/shared/selectors/LearnMoreDrawer';
import type { NumberSelectorModalProps } from '@/ui/shared/selectors/NumberSelectorModal';
import type { RangeSelectorModalProps } from '@/ui/shared/selectors/RangeSelectorModal';
import type { TimeSelectorModalProps } from '@/ui/shared/selectors/TimeSelectorModal';

type NoProps = Record<never, never>;

interface OfDevice {
  deviceId: string;
}

interface OfShare extends OfDevice {
  sharedDeviceId?: string;
}

interface ShareRemoval {
  sharedDeviceId: string;
  email: string;
  deviceName: string;
  onSuccess?: () => void;
}

interface EndCook {
  deviceId?: string;
  /** Address of the thermometer probe whose cook the dialog ends. */
  probeAddress?: string;
  onEnd?: () => void;
}

/** Limits of a temperature, in °F. */
interface Bounds {
  min: number;
  max: number;
}

interface ProbeChoice {
  address: string;
  nickname?: string;
  name?: string;
}

/** A tip or a warning of a preset. */
interface Reminder {
  text?: string;
  image?: AlertProps['image'];
}

/**
 * Something that the user must prepare before cooking with a preset. `image` is a web address, or a template for one.
 */
export interface PreCookInstruction {
  title: string;
  description: string;
  image?: string;
}

/** A step of a thermometer's cook; `time` is in seconds. */
export interface CookOverviewStep {
  title: string;
  description?: string;
  status: 'past' | 'current' | 'future';
  time?: number;
}

/**
 * Properties of every dialog that can be opened by name. They are passed once: to show other values, close the dialog
 * and open it again.
 */
export interface DialogProps {
  LeaveCookModal: OfDevice & { sessionId?: string };
  RenameProbeModal: OfDevice & {
    probe: ProbeRecord;
    onRenameSuccess?: () => void;
    onError?: (error: string) => void;
  };
  /** `variant` names the row of the appliance's "more" list that opens this dialog. */
  CookControlMoreModal: OfDevice & {
    variant: `cookControlMoreList.${'rename' | 'thermometerRename' | 'volume' | 'firmwareUpdate' | 'shareAppliance'}`;
  };
  CookInstructionsDrawer: OfDevice & { probeAddress?: string };
  /** Weights are in grams. */
  ScaleDrawer: OfDevice & {
    /** Weight that the user should reach. Default: 100. */
    target?: number;
    /** Text below the weight. A function is called for each new weight. */
    scaleText?: string | ((weight: number) => string | undefined);
    ingredients?: { ingredientId: string; name: string; target: number }[];
    /** Whether the ingredients are weighed one after the other. */
    hasMutiplyScale?: boolean;
    /** Whether the weight is shown without a target. */
    isWeightScale?: boolean;
    /** Whether a guided recipe opens the drawer. The recipe's weights are in grams. */
    isGC?: boolean;
    /** Name of the place that opens the drawer, for analytics. */
    context?: string;
    onDone?: (weight: number) => void;
    onWeightChange?: (weight: number) => void;
  };
  ScanProbesDrawer: OfDevice & {
    initialSelectedProbe?: ProbeRecord;
    /** In seconds. */
    estimatedCookingTime?: number;
    analyticsComponentContent?: string;
    onProbeSelected: (probe: ProbeRecord) => void;
    onProbeRemoved?: () => void;
  };
  RemoveDeviceModal: OfDevice & { onSuccess?: () => void };
  ResetDeviceModal: OfDevice & { onSuccess?: () => void };
  EditAccessDrawer: OfShare;
  ResendInviteDrawer: OfShare;
  ResendRequestDrawer: OfShare;
  InviteAccessDrawer: OfShare;
  RequestAccessDrawer: OfShare;
  RevokeAccessModal: ShareRemoval;
  RemoveInviteModal: ShareRemoval;
  RemoveSharedApplianceDrawer: OfShare & { onSuccess?: () => void };
  InfoDrawer: InfoDrawerProps;
  ApplianceLimitReachedDrawer: NoProps;
  RevokeMultipleAccessModal: Omit<ShareRemoval, 'sharedDeviceId'> & { sharedDeviceIds: string[] };
  SharedDeviceLimitReachDrawer: OfDevice;
  SharedUserDrawer: OfDevice & {
    sessionId: string;
    cookingUsers: readonly {
      userId?: string;
      name?: string;
      picture?: string;
      initials?: string;
      isInitiator?: boolean;
    }[];
  };
  AttendedCookDrawer: OfDevice & { shouldPostHistory: boolean; onSuccess?: () => void };
  ProbeActionsDrawer: OfDevice & {
    probeAddress: string;
    initialView?: 'SelectProbeAction' | 'ProbeInformation' | 'ProbeConnectivity';
    isTroubleShootOpen?: boolean;
    isFromGlobalError?: boolean;
    /**
     * Called when the drawer navigates to a screen. If another drawer has opened this one, close it, because it would
     * cover the screen.
     */
    onLeave?: () => void;
  };
  RemoveProbeModal: OfDevice & { probe: ProbeRecord; onRemoveSuccess?: () => void };
  GlobalErrorDrawer: NoProps;
  ApplianceDrawer: OfDevice;
  DonenessDrawer: OfDevice & { recipeId: string; guidedId: string };
  LinkProbeRequiredDrawer: { selectedNodesNames: string; onSelectProbe: () => void };
  IngredientDrawer: { recipeId: string };
  DeviceSettingsDrawer: OfDevice;
  DisconnectedDrawer: OfDevice & { type: 'app' | 'hub' };
  /** Times are in seconds. */
  TimePickerDrawer: {
    title: string;
    min?: number;
    max?: number;
    increment?: number;
    selectedTime?: number;
    hasClearButton?: boolean;
    adjustInSeconds?: boolean;
    onLeftButtonPress?: () => void;
    onSet?: (seconds: number) => void;
  };
  /** All temperatures are in `tempUnit`. */
  TempPickerDrawer: {
    title: string;
    min?: number;
    max?: number;
    increment?: number;
    selectedTemp: number;
    tempUnit?: TempUnit;
    onSet?: (temperature: number) => void;
  };
  LostProbeConnectionDrawer: OfDevice & {
    probe: ProbeRecord;
    onContinueWithoutProbe: () => void;
    onSelectDifferentProbe: () => void;
    onContinueWithProbe: () => void;
  };
  AccessoryTipsDrawer: {
    rackAccessories?: readonly RackAccessory[];
    rackPosition?: RackPosition;
    closeAutomatically?: boolean;
    hasDontShowAgainButton?: boolean;
    reminder?: Reminder;
    safetyAlert?: Reminder;
    singleButtonVariant?: ButtonVariant;
  };
  SelectDeviceDrawer: {
    /** Model number of any appliance of the required category. */
    modelNumber: string;
    selectedDeviceId?: string;
    allowSelectingDisconnected?: boolean;
    showProbeLimitWarning?: boolean;
    onDeviceSelected: (device: DeviceRecord) => void;
  };
  DeviceStatusDrawer: { device: DeviceRecord; onReconnect: () => void; onEndCook?: () => void };
  SelectDonenessModal: {
    donenessOptions: CalculatorAppTree[];
    initialSelectedIndex?: number;
    subtitle?: string;
    hasRemoveOption?: boolean;
    applyAllText?: string;
    onSelectDoneness: (index: number, isForAll: boolean) => void;
    onRemoveSession?: () => void;
  };
  CloseDoorWarningDrawer: { sessionId: string };
  IdleWarningDrawer: OfDevice & { sessionId: string };
  ProbeDisconnectedDrawer: { sessionId: string; deviceId?: string; probeAddress?: string };
  ProbeOverheatDrawer: { sessionId: string };
  ProbeRequiredDrawer: { onContinue: () => void; onChecked: () => void };
  CookStepsDrawer: OfDevice;
  ProgressDrawer: { sessionId: string };
  /** Rest times are in minutes. */
  RestTimeModal: {
    deviceId?: string;
    sessionId?: string;
    initialRestTime?: number;
    notificationId?: string;
    onPress?: (minutes?: number) => void;
  };
  RemoveFromHeatModal: {
    deviceId?: string;
    sessionId?: string;
    initialTemperature?: number;
    targetTemperature?: number;
    notificationId?: string;
    onPress?: (fahrenheit?: number) => void;
  };
  TargetTemperatureModal: {
    deviceId?: string;
    probeAddress?: string;
    initialTemperature?: number;
    /** Returns the cook that will start if the user chooses this target temperature. Undefined if none will. */
    getUpcomingCook?: (fahrenheit: number) => UpcomingCook;
    onPress?: (fahrenheit: number) => void;
  };
  TroubleshootEmailDrawer: NoProps;
  RegisterProbeModal: OfDevice;
  ProbeLimitReachedDrawer: OfDevice & { onLeave?: () => void };
  AccountDeleteModal: NoProps;
  BatteryOptimizationModal: NoProps;
  DeviceToggleModal: NoProps;
  EndCookModal: EndCook;
  EndCookDrawer: EndCook;
  InfoModal: DeprecatedInfoModalProps;
  AnnouncementModal: AnnouncementModalProps;
  SetupLaterDrawer: Partial<OfDevice>;
  CallUsModal: NoProps;
  AppUpdateModal: AppUpdateModalProps;
  AmbientSettingsDrawer: OfDevice & { sectionName: string };
  RenameProbeDrawer: OfDevice;
  /** The dialog is closed before `onSuccess` is called. */
  PressureReleaseModal: {
    deviceId?: string;
    initialPressureRelease?: number;
    onSuccess: (mode: number) => void;
  };
  CookingMethodModal: OfDevice;
  /** `initialTime` is in seconds, but `onSet` receives minutes. */
  TimePickerModal: {
    deviceId?: string;
    variant: 'delayTime' | 'cookingTime' | 'restTime';
    initialTime?: number;
    /** Cooking method that determines the limits of the time. Default: the method that is set on the appliance. */
    cookingMethod?: number;
    onSet: (minutes: number) => void;
  };
  TempPickerModal: {
    deviceId?: string;
    /** Pass it only for a thermometer, whose limits are the same for all cooks. */
    modelNumber?: string;
    initialTemperature?: number;
    maxTemperature?: number;
    cookingMethod?: number;
    onSet: (fahrenheit: number) => void;
  };
  DeleteAccountDrawer: NoProps;
  FavoriteNameModal: {
    /** Placeholder of the empty field. */
    initialName?: string;
    writtenName?: string;
    onSet: (name: string) => void;
  };
  LocalAckRequiredDrawer: OfDevice & { sessionId: string };
  SetNameDrawer: NoProps;
  IndirectHeatModal: { onProceed: () => void; onClosed: (isChecked: boolean) => void };
  IndirectHeatDrawer: { onContinue: () => void; setDontShow: (isChecked: boolean) => void };
  CameraPermissionModal: NoProps;
  NumberSelectorModal: NumberSelectorModalProps;
  RangeSelectorModal: RangeSelectorModalProps;
  TimeSelectorModal: TimeSelectorModalProps;
  TargetTempSelectorModal: NumberSelectorModalProps & Bounds;
  AmbientAlertsSelectorModal: Omit<RangeSelectorModalProps, 'minValue' | 'maxValue'> &
    Partial<Pick<RangeSelectorModalProps, 'minValue' | 'maxValue'>>;
  RemoveFromHeatSelectorModal: NumberSelectorModalProps & Bounds & { targetTemp: number };
  RestTimeSelectorModal: TimeSelectorModalProps;
  LearnMoreDrawer: LearnMoreDrawerProps;
  CookingOverviewModal: {
    steps: CookOverviewStep[];
    preCookInstructions?: PreCookInstruction[];
    probeAddress: string;
  };
  ProbeWarningDrawer: { probeAddress: string; type: 'insertion' | 'overheat' };
  SelectProbesDrawer: OfDevice & {
    initialSelectedProbes?: ProbeChoice[];
    singleSelect?: boolean;
    title?: string;
    subtitle?: string;
    /** In seconds. */
    cookingTime?: number;
    assignedProbes?: ProbeChoice[];
    onSelectProbes?: (probes: ProbeChoice[]) => void;
    removeAssignedProbe?: (address: string) => void;
  };
  SaveCookingSettingsDrawer: OfDevice & {
    defaultName: string;
    defaultIcon?: string;
    favoriteData: object;
    onSaveSuccess: (favoriteId: string) => void;
  };
  RemoveFavoriteDrawer: { favoriteId: string; onRemoveSuccess: () => void };
  /** Temperatures are in Fahrenheit. */
  TempGuideDrawer: {
    onSelect: (choice: {
      targetTemp: number;
      removeTemp?: number;
      icon: GuideIcon;
      name: string;
      description?: string;
    }) => void;
  };
  ProbeCardDrawer: OfDevice & { probeAddress: string };
  ProbesSignalDrawer: { probeAddresses: string[] };
  HubBatteryDrawer: OfDevice;
  ProbeInfoDrawer: { probeAddress: string };
}

export type ModalName = keyof DialogProps;
