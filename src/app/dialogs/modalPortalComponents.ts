/*
 * Maps dialog names to functions that import a module and return one component from it. `Root`
 * hands the table to `ModalHost`, and other code opens an entry by passing its key to
 * `modalPortal.show`, so it needs no import of the dialog itself. `Root` imports this table
 * statically, so a static import of a dialog here would pull its code into the start of the app.
 * Callers depend on the keys, which needn't match the component's name: renaming a key means
 * changing the calls that use it too.
 */
import type { DialogComponents } from '@/ui/shared/modal/dialogComponents';

/** Component of each dialog that can be opened by name. Its code is loaded when the dialog first opens. */
export const modalPortalComponents: DialogComponents = {
  // The parentheses around `await import(...)` matter in every entry. Without them, the component
  // would be read from the promise instead of the module, and the result would be undefined.
  InfoDrawer: async () => (await import('@/ui/shared/dialogs/InfoDrawer')).InfoDrawer,
  ApplianceLimitReachedDrawer: async () =>
    (await import('@/ui/shared/dialogs/ApplianceLimitReachedDrawer')).ApplianceLimitReachedDrawer,
  SetupLaterDrawer: async () => (await import('@/onboarding/skip/SetupLaterDrawer')).SetupLaterDrawer,
  // The key says `Delete`, but the file and the component say `Deleted`. Callers must use the key:
  // `AccountDeletedModal` is no name in this table.
  AccountDeleteModal: async () =>
    (await import('@/ui/shared/dialogs/AccountDeletedModal')).AccountDeletedModal,
  BatteryOptimizationModal: async () =>
    (await import('@/ui/shared/dialogs/BatteryOptimizationModal')).BatteryOptimizationModal,
  // This key leads to `DeprecatedInfoModal`. `InfoDrawer` above is a separate entry with its own
  // component, so changing one doesn't affect callers of the other.
  InfoModal: async () => (await import('@/ui/shared/dialogs/DeprecatedInfoModal')).DeprecatedInfoModal,
  AnnouncementModal: async () =>
    (await import('@/ui/shared/announcement/AnnouncementModal')).AnnouncementModal,
  AppUpdateModal: async () => (await import('@/ui/shared/dialogs/AppUpdateModal')).AppUpdateModal,
  CallUsModal: async () => (await import('@/help/callUs/CallUsModal')).CallUsModal,
  // Easily mixed up with `AccountDeleteModal` above. The two keys load different components from
  // different modules.
  DeleteAccountDrawer: async () =>
    (await import('@/ui/shared/dialogs/DeleteAccountDrawer')).DeleteAccountDrawer,
  CameraPermissionModal: async () =>
    (await import('@/ui/shared/dialogs/CameraPermissionModal')).CameraPermissionModal,
  TroubleshootEmailDrawer: async () =>
    (await import('@/account/dialogs/TroubleshootEmailDrawer')).TroubleshootEmailDrawer,
  SetNameDrawer: async () => (await import('@/account/dialogs/SetNameDrawer')).SetNameDrawer,
  // This entry and the next take different exports of the same module. Whichever dialog opens
  // first loads the code of both, and the other then gets the module that is already loaded.
  RemoveDeviceModal: async () => (await import('@/devices/management/LeaveModals')).RemoveDeviceModal,
  ResetDeviceModal: async () => (await import('@/devices/management/LeaveModals')).ResetDeviceModal,
  GlobalErrorDrawer: async () =>
    (await import('@/devices/alerts/drawers/GlobalErrorDrawer')).GlobalErrorDrawer,
  CloseDoorWarningDrawer: async () =>
    (await import('@/devices/alerts/drawers/CloseDoorWarningDrawer')).CloseDoorWarningDrawer,
  IdleWarningDrawer: async () =>
    (await import('@/devices/alerts/drawers/IdleWarningDrawer')).IdleWarningDrawer,
  LocalAckRequiredDrawer: async () =>
    (await import('@/devices/alerts/drawers/LocalAckRequiredDrawer')).LocalAckRequiredDrawer,
  ProbeDisconnectedDrawer: async () =>
    (await import('@/devices/alerts/drawers/ProbeDisconnectedDrawer')).ProbeDisconnectedDrawer,
  ProbeOverheatDrawer: async () =>
    (await import('@/devices/alerts/drawers/ProbeOverheatDrawer')).ProbeOverheatDrawer,
  ProbesSignalDrawer: async () =>
    (await import('@/devices/alerts/drawers/ProbesSignalDrawer')).ProbesSignalDrawer,
  ProbeWarningDrawer: async () =>
    (await import('@/devices/alerts/drawers/ProbeWarningDrawer')).ProbeWarningDrawer,
  SelectDeviceDrawer: async () =>
    (await import('@/devices/alerts/drawers/SelectDeviceDrawer')).SelectDeviceDrawer,
  DeviceStatusDrawer: async () =>
    (await import('@/devices/alerts/drawers/DeviceStatusDrawer')).DeviceStatusDrawer,
  DeviceSettingsDrawer: async () =>
    (await import('@/devices/settings/DeviceSettingsDrawer')).DeviceSettingsDrawer,
  AmbientSettingsDrawer: async () =>
    (await import('@/devices/settings/AmbientSettingsDrawer')).AmbientSettingsDrawer,
  CookControlMoreModal: async () =>
    (await import('@/cooking/more/CookControlMoreModal')).CookControlMoreModal,
  NumberSelectorModal: async () =>
    (await import('@/ui/shared/selectors/NumberSelectorModal')).NumberSelectorModal,
  RangeSelectorModal: async () =>
    (await import('@/ui/shared/selectors/RangeSelectorModal')).RangeSelectorModal,
  TimeSelectorModal: async () => (await import('@/ui/shared/selectors/TimeSelectorModal')).TimeSelectorModal,
  // This entry and the next three share `ThermometerSelectors`. Its top-level code runs once,
  // however many of these dialogs open, and a heavy import added there would delay the first
  // opening of any of them.
  TargetTempSelectorModal: async () =>
    (await import('@/ui/shared/selectors/ThermometerSelectors')).TargetTempSelectorModal,
  AmbientAlertsSelectorModal: async () =>
    (await import('@/ui/shared/selectors/ThermometerSelectors')).AmbientAlertsSelectorModal,
  RemoveFromHeatSelectorModal: async () =>
    (await import('@/ui/shared/selectors/ThermometerSelectors')).RemoveFromHeatSelectorModal,
  RestTimeSelectorModal: async () =>
    (await import('@/ui/shared/selectors/ThermometerSelectors')).RestTimeSelectorModal,
  LearnMoreDrawer: async () => (await import('@/ui/shared/selectors/LearnMoreDrawer')).LearnMoreDrawer,
  SharedUserDrawer: async () => (await import('@/devices/sharing/SharedUserDrawer')).SharedUserDrawer,
  EditAccessDrawer: async () => (await import('@/devices/sharing/drawers/EditAccessDrawer')).EditAccessDrawer,
  ResendInviteDrawer: async () =>
    (await import('@/devices/sharing/drawers/ResendInviteDrawer')).ResendInviteDrawer,
  RequestAccessDrawer: async () =>
    (await import('@/devices/sharing/drawers/RequestAccessDrawer')).RequestAccessDrawer,
  InviteAccessDrawer: async () =>
    (await import('@/devices/sharing/drawers/InviteAccessDrawer')).InviteAccessDrawer,
  ResendRequestDrawer: async () =>
    (await import('@/devices/sharing/drawers/ResendRequestDrawer')).ResendRequestDrawer,
  RemoveSharedApplianceDrawer: async () =>
    (await import('@/devices/sharing/drawers/RemoveSharedApplianceDrawer')).RemoveSharedApplianceDrawer,
  // Key, file and export all end in `Reach` here, whereas `ApplianceLimitReachedDrawer` and
  // `ProbeLimitReachedDrawer` end in `Reached`. Correcting the spelling means changing all three
  // and the callers.
  SharedDeviceLimitReachDrawer: async () =>
    (await import('@/devices/sharing/drawers/SharedDeviceLimitReachDrawer')).SharedDeviceLimitReachDrawer,
  RemoveInviteModal: async () =>
    (await import('@/devices/sharing/modals/RemoveInviteModal')).RemoveInviteModal,
  RevokeAccessModal: async () =>
    (await import('@/devices/sharing/modals/RevokeAccessModal')).RevokeAccessModal,
  RevokeMultipleAccessModal: async () =>
    (await import('@/devices/sharing/modals/RevokeMultipleAccessModal')).RevokeMultipleAccessModal,
  // A different component from `ProbeDisconnectedDrawer` above, although both modules are in the
  // same folder.
  DisconnectedDrawer: async () =>
    (await import('@/devices/alerts/drawers/DisconnectedDrawer')).DisconnectedDrawer,
  HubBatteryDrawer: async () => (await import('@/devices/alerts/drawers/HubBatteryDrawer')).HubBatteryDrawer,
  CookingOverviewModal: async () =>
    (await import('@/cooking/thermometer/page/CookingOverviewModal')).CookingOverviewModal,
  // Opened with a `deviceId` and, if the cook belongs to a probe, also a `probeAddress`: the
  // dialog gallery passes `hub` and `p1` for the cook on its hub. `EndCookDrawer` below is a
  // separate component, not another form of this entry.
  EndCookModal: async () => (await import('@/cooking/setup/EndCookModal')).EndCookModal,
  // The module is in the folder for sharing devices, not beside `EndCookModal` in the one for
  // cooking setup.
  LeaveCookModal: async () => (await import('@/devices/sharing/LeaveCookModal')).LeaveCookModal,
  // Opened with a `sessionId`, unlike the neighbouring dialogs for ending, leaving or attending a
  // cook, which get a `deviceId`. The two kinds of id aren't interchangeable: in the gallery,
  // session `bake` runs on device `oven`.
  ProgressDrawer: async () => (await import('@/cookControl/progress/ProgressDrawer')).ProgressDrawer,
  EndCookDrawer: async () => (await import('@/cooking/setup/EndCookDrawer')).EndCookDrawer,
  // Besides the `deviceId`, the gallery passes `shouldPostHistory`, which it sets to false.
  AttendedCookDrawer: async () => (await import('@/cooking/oven/AttendedCookDrawer')).AttendedCookDrawer,
  CookStepsDrawer: async () => (await import('@/cooking/oven/steps/CookStepsDrawer')).CookStepsDrawer,
  ProbeActionsDrawer: async () => (await import('@/devices/probes/ProbeActionsDrawer')).ProbeActionsDrawer,
  ProbeCardDrawer: async () => (await import('@/devices/probes/ProbeCardDrawer')).ProbeCardDrawer,
  RemoveProbeModal: async () => (await import('@/devices/probes/RemoveProbeModal')).RemoveProbeModal,
  // Renaming a probe has two entries, this modal and the drawer below. Each has its own module, so
  // a change to one must be repeated in the other if both should behave alike.
  RenameProbeModal: async () => (await import('@/devices/probes/RenameProbeModal')).RenameProbeModal,
  RenameProbeDrawer: async () => (await import('@/devices/probes/RenameProbeDrawer')).RenameProbeDrawer,
  // `RootOverlays` opens this dialog by its key with a `deviceId` and hands the promise from
  // `show` to `GlobalModal`. Renaming the key would break that call.
  RegisterProbeModal: async () => (await import('@/devices/nests/RegisterProbeModal')).RegisterProbeModal,
  ScanProbesDrawer: async () => (await import('@/cooking/setup/ScanProbesDrawer')).ScanProbesDrawer,
  SelectProbesDrawer: async () => (await import('@/cooking/setup/SelectProbesDrawer')).SelectProbesDrawer,
  SelectDonenessModal: async () => (await import('@/cooking/setup/SelectDonenessModal')).SelectDonenessModal,
  TempGuideDrawer: async () => (await import('@/cooking/setup/TempGuideDrawer')).TempGuideDrawer,
  ApplianceDrawer: async () => (await import('@/cooking/guided/drawers/ApplianceDrawer')).ApplianceDrawer,
  DonenessDrawer: async () => (await import('@/cooking/guided/drawers/DonenessDrawer')).DonenessDrawer,
  IngredientDrawer: async () => (await import('@/cooking/guided/drawers/IngredientDrawer')).IngredientDrawer,
  ProbeInfoDrawer: async () => (await import('@/cooking/guided/drawers/ProbeInfoDrawer')).ProbeInfoDrawer,
  FavoriteNameModal: async () => (await import('@/favorites/saving/FavoriteNameModal')).FavoriteNameModal,
  SaveCookingSettingsDrawer: async () =>
    (await import('@/favorites/saving/SaveCookingSettingsDrawer')).SaveCookingSettingsDrawer,
  RemoveFavoriteDrawer: async () =>
    (await import('@/favorites/saving/RemoveFavoriteDrawer')).RemoveFavoriteDrawer,
  // Not the same as `ProbeRequiredDrawer` below: both modules are in the oven's drawer folder, and
  // the keys differ by one word.
  LinkProbeRequiredDrawer: async () =>
    (await import('@/cooking/oven/drawers/LinkProbeRequiredDrawer')).LinkProbeRequiredDrawer,
  LostProbeConnectionDrawer: async () =>
    (await import('@/cooking/oven/drawers/LostProbeConnectionDrawer')).LostProbeConnectionDrawer,
  ProbeRequiredDrawer: async () =>
    (await import('@/cooking/oven/drawers/ProbeRequiredDrawer')).ProbeRequiredDrawer,
  AccessoryTipsDrawer: async () =>
    (await import('@/cooking/oven/drawers/AccessoryTipsDrawer')).AccessoryTipsDrawer,
  // This drawer and the next belong to the oven. The cooker has its own `TempPickerModal` and
  // `TimePickerModal` further down, so the ending of the key decides which appliance's picker
  // opens.
  TempPickerDrawer: async () => (await import('@/cooking/oven/drawers/TempPickerDrawer')).TempPickerDrawer,
  TimePickerDrawer: async () => (await import('@/cooking/oven/drawers/TimePickerDrawer')).TimePickerDrawer,
  CookInstructionsDrawer: async () =>
    (await import('@/cooking/instructions/CookInstructionsDrawer')).CookInstructionsDrawer,
  IndirectHeatDrawer: async () =>
    (await import('@/cooking/instructions/IndirectHeatDrawer')).IndirectHeatDrawer,
  // Loads its own module rather than the drawer's, so the two can be opened and changed
  // independently.
  IndirectHeatModal: async () => (await import('@/cooking/instructions/IndirectHeatModal')).IndirectHeatModal,
  ScaleDrawer: async () => (await import('@/cooking/scale/ScaleDrawer')).ScaleDrawer,
  CookingMethodModal: async () =>
    (await import('@/cooking/cooker/modals/CookingMethodModal')).CookingMethodModal,
  PressureReleaseModal: async () =>
    (await import('@/cooking/cooker/modals/PressureReleaseModal')).PressureReleaseModal,
  // One of three similar keys: `TimeSelectorModal` comes from the shared selectors,
  // `TimePickerDrawer` from the oven and this one from the cooker.
  TimePickerModal: async () => (await import('@/cooking/cooker/modals/TimePickerModal')).TimePickerModal,
  TempPickerModal: async () => (await import('@/cooking/cooker/modals/TempPickerModal')).TempPickerModal,
  // This entry and the next two are the dialogs of the manual thermometer. Each has a near
  // namesake in `ThermometerSelectors`: `RemoveFromHeatSelectorModal`, `RestTimeSelectorModal` and
  // `TargetTempSelectorModal`. Check the key before editing, because the components are separate.
  RemoveFromHeatModal: async () =>
    (await import('@/cooking/thermometer/manual/modals/RemoveFromHeatModal')).RemoveFromHeatModal,
  RestTimeModal: async () =>
    (await import('@/cooking/thermometer/manual/modals/RestTimeModal')).RestTimeModal,
  TargetTemperatureModal: async () =>
    (await import('@/cooking/thermometer/manual/modals/TargetTemperatureModal')).TargetTemperatureModal,
  ProbeLimitReachedDrawer: async () =>
    (await import('@/devices/nests/ProbeLimitReachedDrawer')).ProbeLimitReachedDrawer,
  DeviceToggleModal: async () => (await import('@/recipes/home/DeviceToggleModal')).DeviceToggleModal,
};
