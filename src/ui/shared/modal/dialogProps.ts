import type { RackAccessory, RackPosition } from '@/base/catalogue/ovenCodes';
import type { GuideIcon } from '@/base/catalogue/temperatureGuide';
import type { TempUnit } from '@/base/temperatureUnit';
import type { CalculatorAppTree } from '@/state/calculator/types';
import type { ComingCook } from '@/state/device/comingCook';
import type { DeviceRecord, ProbeRecord } from '@/state/device/types';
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
  /** The thermometer probe whose cook is meant. */
  probeAddress?: string;
  onEnd?: () => void;
}

/** In °F. */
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

/** What a preset asks for before the cook; the picture is an address, or a pattern of one. */
export interface PreCookInstruction {
  title: string;
  description: string;
  image?: string;
}

/** A step of a thermometer's cook; `time` is in seconds. */
export interface OverviewStep {
  title: string;
  description?: string;
  status: 'past' | 'current' | 'future';
  time?: number;
}

/**
 * Every dialog that is shown by name, with the properties it is given. They are handed over once: a dialog that is to
 * show other values is closed and shown again.
 */
export interface DialogProps {
  LeaveCookModal: OfDevice & { sessionId?: string };
  RenameProbeModal: OfDevice & {
    probe: ProbeRecord;
    onRenameSuccess?: () => void;
    onError?: (error: string) => void;
  };
  /** Named by the row of the "more" list that opens it. */
  CookControlMoreModal: OfDevice & {
    variant: `cookControlMoreList.${'rename' | 'thermometerRename' | 'volume' | 'firmwareUpdate' | 'shareAppliance'}`;
  };
  CookInstructionsDrawer: OfDevice & { probeAddress?: string };
  /** Weights are in grams. */
  ScaleDrawer: OfDevice & {
    /** 100 without it. */
    target?: number;
    /** What stands under the reading; a function is asked again with each weight. */
    scaleText?: string | ((weight: number) => string | undefined);
    ingredients?: { ingredientId: string; name: string; target: number }[];
    /** Weighs the ingredients one after the other. */
    hasMutiplyScale?: boolean;
    /** There is no target. */
    isWeightScale?: boolean;
    /** For a guided recipe, whose weights are in grams. */
    isGC?: boolean;
    /** For analytics. */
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
    /** Called when the drawer leads to a screen: closes the one that has opened it, which would lie over that. */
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
  /** All values are in the unit that it is told. */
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
    /** Any model of the wanted category. */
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
    /** What begins with the chosen target, if anything. */
    getComingCook?: (fahrenheit: number) => ComingCook;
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
  /** Closes before it answers. */
  PressureReleaseModal: {
    deviceId?: string;
    initialPressureRelease?: number;
    onSuccess: (mode: number) => void;
  };
  CookingMethodModal: OfDevice;
  /** Starts at seconds and answers minutes. */
  TimePickerModal: {
    deviceId?: string;
    variant: 'delayTime' | 'cookingTime' | 'restTime';
    initialTime?: number;
    /** Whose limits hold for the cooking time; without it, those of the method that the appliance is set to. */
    cookingMethod?: number;
    onSet: (minutes: number) => void;
  };
  TempPickerModal: {
    deviceId?: string;
    /** A thermometer has the same limits for all cooks. */
    modelNumber?: string;
    initialTemperature?: number;
    maxTemperature?: number;
    cookingMethod?: number;
    onSet: (fahrenheit: number) => void;
  };
  DeleteAccountDrawer: NoProps;
  FavoriteNameModal: {
    /** Stands in the empty field. */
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
    steps: OverviewStep[];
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
