import type { ModalName } from './dialogProps';
import type { DialogKind, DialogOptions } from './dialogs';

interface Look {
  type: 'modal' | 'drawer' | 'custom';
  /** Override the options of the dialog's type. */
  options?: DialogOptions;
}

export interface RegistryEntry extends Look {
  kind: DialogKind;
}

const modal: Look = { type: 'modal' };
const fadingModal: Look = { type: 'modal', options: { entering: 'fade', exiting: 'fade' } };
const slidingModal: Look = {
  type: 'modal',
  options: { entering: 'slide', exiting: 'slide', swipeDirection: 'down' },
};
const drawer: Look = { type: 'drawer' };
const custom: Look = { type: 'custom' };

const opened = (look: Look): RegistryEntry => ({ ...look, kind: 'opened' });
const kept = (look: Look): RegistryEntry => ({ ...look, kind: 'kept' });
const mustRead = (look: Look): RegistryEntry => ({ ...look, kind: 'mustRead' });
const optional = (look: Look): RegistryEntry => ({ ...look, kind: 'optional' });

/**
 * For each dialog, its type, options and kind. `modalPortal.show` can override the options and the kind, for dialogs
 * with several uses.
 */
export const modalPortalRegistry: Readonly<Record<ModalName, RegistryEntry>> = {
  LeaveCookModal: opened(modal),
  RenameProbeModal: kept(modal),
  CookControlMoreModal: opened(modal),
  CookInstructionsDrawer: opened(drawer),
  ScaleDrawer: opened(drawer),
  ScanProbesDrawer: opened(drawer),
  RemoveDeviceModal: opened(modal),
  ResetDeviceModal: opened(modal),
  EditAccessDrawer: opened(drawer),
  ResendInviteDrawer: opened(drawer),
  ResendRequestDrawer: opened(drawer),
  InviteAccessDrawer: opened(drawer),
  RequestAccessDrawer: opened(drawer),
  RevokeAccessModal: opened(modal),
  RemoveInviteModal: opened(modal),
  // Hide the dialog's backdrop, because its sheet has its own.
  RemoveSharedApplianceDrawer: opened({ type: 'modal', options: { hideBackdrop: true } }),
  InfoDrawer: opened(drawer),
  ApplianceLimitReachedDrawer: opened(drawer),
  RevokeMultipleAccessModal: opened(modal),
  SharedDeviceLimitReachDrawer: opened(drawer),
  SharedUserDrawer: opened(drawer),
  AttendedCookDrawer: mustRead(drawer),
  ProbeActionsDrawer: opened(drawer),
  RemoveProbeModal: opened(modal),
  GlobalErrorDrawer: mustRead(drawer),
  ApplianceDrawer: opened(drawer),
  DonenessDrawer: opened(drawer),
  LinkProbeRequiredDrawer: opened(drawer),
  IngredientDrawer: opened(drawer),
  DeviceSettingsDrawer: opened(drawer),
  DisconnectedDrawer: opened(drawer),
  TimePickerDrawer: opened(drawer),
  TempPickerDrawer: opened(drawer),
  LostProbeConnectionDrawer: mustRead(drawer),
  AccessoryTipsDrawer: kept(drawer),
  SelectDeviceDrawer: opened(drawer),
  DeviceStatusDrawer: opened(drawer),
  SelectDonenessModal: opened(fadingModal),
  CloseDoorWarningDrawer: opened(drawer),
  IdleWarningDrawer: opened(drawer),
  ProbeDisconnectedDrawer: opened(drawer),
  ProbeOverheatDrawer: opened(drawer),
  ProbeRequiredDrawer: opened(drawer),
  CookStepsDrawer: opened(drawer),
  ProgressDrawer: opened(drawer),
  RestTimeModal: opened(modal),
  RemoveFromHeatModal: opened(modal),
  TargetTemperatureModal: opened(modal),
  TroubleshootEmailDrawer: opened(drawer),
  RegisterProbeModal: mustRead(modal),
  ProbeLimitReachedDrawer: opened(drawer),
  AccountDeleteModal: opened(modal),
  BatteryOptimizationModal: mustRead(modal),
  DeviceToggleModal: opened(custom),
  EndCookModal: opened(modal),
  EndCookDrawer: opened(drawer),
  InfoModal: opened(modal),
  AnnouncementModal: optional(modal),
  SetupLaterDrawer: opened(drawer),
  CallUsModal: opened(modal),
  AppUpdateModal: opened(modal),
  AmbientSettingsDrawer: opened(drawer),
  RenameProbeDrawer: opened(drawer),
  PressureReleaseModal: opened(modal),
  CookingMethodModal: opened(modal),
  TimePickerModal: opened(modal),
  TempPickerModal: opened(modal),
  DeleteAccountDrawer: opened(drawer),
  FavoriteNameModal: kept(modal),
  LocalAckRequiredDrawer: opened(drawer),
  SetNameDrawer: kept(drawer),
  IndirectHeatModal: opened(modal),
  IndirectHeatDrawer: opened(drawer),
  CameraPermissionModal: opened(modal),
  NumberSelectorModal: opened(fadingModal),
  RangeSelectorModal: opened(fadingModal),
  TimeSelectorModal: opened(fadingModal),
  TargetTempSelectorModal: opened(fadingModal),
  AmbientAlertsSelectorModal: opened(fadingModal),
  RemoveFromHeatSelectorModal: opened(fadingModal),
  RestTimeSelectorModal: opened(fadingModal),
  LearnMoreDrawer: opened(drawer),
  CookingOverviewModal: opened(slidingModal),
  ProbeWarningDrawer: opened(drawer),
  SelectProbesDrawer: kept(drawer),
  SaveCookingSettingsDrawer: kept(drawer),
  RemoveFavoriteDrawer: opened(drawer),
  TempGuideDrawer: opened(drawer),
  ProbeCardDrawer: opened(drawer),
  ProbesSignalDrawer: opened(drawer),
  HubBatteryDrawer: opened(drawer),
  ProbeInfoDrawer: opened(drawer),
};
