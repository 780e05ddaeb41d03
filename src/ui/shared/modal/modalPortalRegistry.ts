import type { ModalName } from './dialogProps';
import type { DialogOptions } from './dialogs';

export interface RegistryEntry {
  type: 'modal' | 'drawer' | 'custom';
  /** Laid over what all dialogs of the type have. */
  options?: DialogOptions;
}

const modal: RegistryEntry = { type: 'modal' };
const fadingModal: RegistryEntry = { type: 'modal', options: { entering: 'fade', exiting: 'fade' } };
const slidingModal: RegistryEntry = {
  type: 'modal',
  options: { entering: 'slide', exiting: 'slide', swipeDirection: 'down' },
};
const drawer: RegistryEntry = { type: 'drawer' };
const custom: RegistryEntry = { type: 'custom' };
const lookedAt = ({ type, options }: RegistryEntry): RegistryEntry => ({
  type,
  options: { ...options, isForLooking: true },
});
const unasked = ({ type, options }: RegistryEntry): RegistryEntry => ({
  type,
  options: { ...options, isUnasked: true },
});

/** How each dialog is shown. */
export const modalPortalRegistry: Readonly<Record<ModalName, RegistryEntry>> = {
  LeaveCookModal: modal,
  RenameProbeModal: modal,
  CookControlMoreModal: lookedAt(modal),
  CookInstructionsDrawer: lookedAt(drawer),
  ScaleDrawer: drawer,
  ScanProbesDrawer: drawer,
  RemoveDeviceModal: modal,
  ResetDeviceModal: modal,
  EditAccessDrawer: drawer,
  ResendInviteDrawer: drawer,
  ResendRequestDrawer: drawer,
  InviteAccessDrawer: drawer,
  RequestAccessDrawer: drawer,
  RevokeAccessModal: modal,
  RemoveInviteModal: modal,
  // Its sheet brings a backdrop of its own.
  RemoveSharedApplianceDrawer: { type: 'modal', options: { hideBackdrop: true } },
  InfoDrawer: drawer,
  ApplianceLimitReachedDrawer: drawer,
  RevokeMultipleAccessModal: modal,
  SharedDeviceLimitReachDrawer: drawer,
  SharedUserDrawer: lookedAt(drawer),
  AttendedCookDrawer: unasked(drawer),
  ProbeActionsDrawer: lookedAt(drawer),
  RemoveProbeModal: modal,
  GlobalErrorDrawer: unasked(drawer),
  ApplianceDrawer: drawer,
  DonenessDrawer: drawer,
  LinkProbeRequiredDrawer: drawer,
  IngredientDrawer: lookedAt(drawer),
  DeviceSettingsDrawer: lookedAt(drawer),
  DisconnectedDrawer: drawer,
  TimePickerDrawer: drawer,
  TempPickerDrawer: drawer,
  LostProbeConnectionDrawer: drawer,
  AccessoryTipsDrawer: drawer,
  SelectDeviceDrawer: drawer,
  DeviceStatusDrawer: drawer,
  SelectDonenessModal: fadingModal,
  CloseDoorWarningDrawer: drawer,
  IdleWarningDrawer: drawer,
  ProbeDisconnectedDrawer: drawer,
  ProbeOverheatDrawer: drawer,
  ProbeRequiredDrawer: drawer,
  CookStepsDrawer: lookedAt(drawer),
  ProgressDrawer: lookedAt(drawer),
  RestTimeModal: modal,
  RemoveFromHeatModal: modal,
  TargetTemperatureModal: modal,
  TroubleshootEmailDrawer: drawer,
  RegisterProbeModal: unasked(modal),
  ProbeLimitReachedDrawer: drawer,
  AccountDeleteModal: modal,
  BatteryOptimizationModal: unasked(modal),
  DeviceToggleModal: lookedAt(custom),
  EndCookModal: modal,
  EndCookDrawer: drawer,
  InfoModal: modal,
  AnnouncementModal: unasked(lookedAt(modal)),
  SetupLaterDrawer: drawer,
  CallUsModal: lookedAt(modal),
  AppUpdateModal: modal,
  AmbientSettingsDrawer: lookedAt(drawer),
  RenameProbeDrawer: drawer,
  PressureReleaseModal: modal,
  CookingMethodModal: modal,
  TimePickerModal: modal,
  TempPickerModal: modal,
  DeleteAccountDrawer: drawer,
  FavoriteNameModal: modal,
  LocalAckRequiredDrawer: drawer,
  SetNameDrawer: drawer,
  IndirectHeatModal: modal,
  IndirectHeatDrawer: drawer,
  CameraPermissionModal: modal,
  NumberSelectorModal: fadingModal,
  RangeSelectorModal: fadingModal,
  TimeSelectorModal: fadingModal,
  TargetTempSelectorModal: fadingModal,
  AmbientAlertsSelectorModal: fadingModal,
  RemoveFromHeatSelectorModal: fadingModal,
  RestTimeSelectorModal: fadingModal,
  LearnMoreDrawer: lookedAt(drawer),
  CookingOverviewModal: lookedAt(slidingModal),
  ProbeWarningDrawer: drawer,
  SelectProbesDrawer: drawer,
  SaveCookingSettingsDrawer: drawer,
  RemoveFavoriteDrawer: drawer,
  TempGuideDrawer: lookedAt(drawer),
  ProbeCardDrawer: lookedAt(drawer),
  ProbesSignalDrawer: drawer,
  HubBatteryDrawer: lookedAt(drawer),
  ProbeInfoDrawer: lookedAt(drawer),
};
